#pragma once

#include <cstdint>
#include <vector>

namespace practice {

// The attacks on a player's caravans of which he hasn't read yet.
struct TourNews {
	// When they happen.
	std::vector<std::int64_t> attacks;
	// How many the client knows of.
	int told = 0;
};

} // namespace practice
