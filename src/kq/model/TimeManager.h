#pragma once

#include <cstdint>

// The clock of the game server.
class TimeManager {
public:
	static TimeManager& getInstance();

	// Both are set when the server tells its time: that time, in seconds, and its distance from the device's clock.
	// 0 before that.
	std::int64_t timeServer = 0;
	std::int64_t timeOffset = 0;
};
