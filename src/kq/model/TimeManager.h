#pragma once

#include <cstdint>

// The clock of the game server, and the check for red dots that runs once a second.
class TimeManager {
public:
	static TimeManager& getInstance();

	// Both are set when the server tells its time: that time, in seconds, and its distance from the device's clock.
	// 0 before that.
	std::int64_t timeServer = 0;
	std::int64_t timeOffset = 0;

	// The check is off while another scene loads.
	void startWork() { works = true; }
	void EndWork() { works = false; }
	bool isWorking() const { return works; }

private:
	bool works = false;
};
