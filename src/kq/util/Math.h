#pragma once

#include <cmath>

namespace Math {

// Halves go up, also below zero.
inline double round(double number)
{
	return std::floor(number + 0.5);
}

} // namespace Math
