#pragma once

#include <cmath>

namespace Math {

// Rounds halves up, also for negative numbers: -2.5 becomes -2.
inline double round(double number)
{
	return std::floor(number + 0.5);
}

} // namespace Math
