#pragma once

#include <cstdint>

// The clock of the game server, and the once-a-second look at what deserves a red dot.
class TimeManager {
public:
	static TimeManager& getInstance();

	// Server time minus device time at the server's last word on it.
	std::int64_t timeOffset = 0;

	// The look at red dots stops before another scene comes, and goes on after a pushed one.
	void startWork() { works = true; }
	void EndWork() { works = false; }
	bool isWorking() const { return works; }

private:
	bool works = false;
};
