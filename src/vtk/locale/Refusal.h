#pragma once

#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleEMError.h"

// The result code of a server's reply. Some replies call it em_error, some error; those that only load have none.
// A code that this client doesn't know is a failure like any other.
inline int resultCode(const engine::Value& reply)
{
	const engine::Value& code = reply["em_error"].isNone() ? reply["error"] : reply["em_error"];
	if (code.isNone()) {
		return EMError::SUCCESS;
	}
	return EMError::constains(code.number(-1)) ? static_cast<int>(code.number()) : EMError::FAILED;
}

// Why the server refused, also for codes that have no text of their own.
inline std::string refusalText(int code)
{
	const std::string text = LocaleEMError::label(code);
	return text.empty() ? LocaleEMError::label(EMError::FAILED) : text;
}
