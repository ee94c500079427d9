#pragma once

#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleEMError.h"

// The result code of a reply, which is named em_error or error. Replies without a code count as successful, and unknown
// codes become FAILED.
inline int resultCode(const engine::Value& reply)
{
	const engine::Value& code = reply["em_error"].isNone() ? reply["error"] : reply["em_error"];
	if (code.isNone()) {
		return EMError::SUCCESS;
	}
	return EMError::constains(code.number(-1)) ? static_cast<int>(code.number()) : EMError::FAILED;
}

// The message for a result code. Codes without a text of their own use that of FAILED.
inline std::string refusalText(int code)
{
	const std::string text = LocaleEMError::label(code);
	return text.empty() ? LocaleEMError::label(EMError::FAILED) : text;
}
