#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

namespace engine {

// Sums and differences of numbers from outside are computed in 64 bits, so that they can't overflow, and then brought
// back into the range of int.
constexpr int nearestInt(std::int64_t number)
{
	using Limits = std::numeric_limits<int>;
	return static_cast<int>(std::clamp<std::int64_t>(number, Limits::min(), Limits::max()));
}

// Adds to a number that others can make as large as they like.
constexpr void increase(int& number, std::int64_t by)
{
	number = nearestInt(number + by);
}

} // namespace engine
