#pragma once

#include <cstdlib>

// A number that can be set in the environment, for example to play for longer than in a usual run of the tests.
inline int setting(const char* name, int otherwise)
{
	const char* const value = std::getenv(name);
	return value ? std::atoi(value) : otherwise;
}
