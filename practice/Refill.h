#pragma once

#include <cstdint>

namespace practice {

// An amount that grows by one at regular intervals until it is full, such as stamina.
struct Refill {
	int amount = 0;
	// When it grows next; 0 while it is full.
	std::int64_t next = 0;

	void update(std::int64_t now, int full, int interval);
	std::int64_t secondsLeft(std::int64_t now) const { return next > now ? next - now : 0; }
	bool operator==(const Refill&) const = default;
};

} // namespace practice
