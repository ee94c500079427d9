#pragma once

#include "engine/Log.h"

#include <exception>
#include <string>

namespace engine {

// Calls a function. An exception is logged as a mistake and doesn't end the program. Returns whether there was none.
template <class Function>
bool safely(Function&& function)
{
	try {
		function();
		return true;
	} catch (const std::exception& exception) {
		logMistake(std::string("exception: ") + exception.what());
		return false;
	}
}

} // namespace engine
