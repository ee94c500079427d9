#pragma once

#include "kq/Start.h"
#include "practice/Server.h"
#include "tour/GameVisitor.h"

#include <algorithm>
#include <ctime>
#include <functional>
#include <string>

// Other players in a street, records MainSceneUserVO.
inline engine::Value crowd(int count)
{
	constexpr int beauties = 8;
	engine::Value players = engine::Value::list();
	for (int id = 1; id <= count; ++id) {
		players.append(engine::Value::record({{"user_id", id},
		                                      {"user_name", "诸葛" + std::to_string(id)},
		                                      {"user_em_roleType", 1 + id % 2},
		                                      {"user_beautyFollowerId", 1 + id % beauties},
		                                      {"user_starSpiritId", id % 2}}));
	}
	return players;
}

// Plays the client with a practice server in the same process, and measures its frames.
class Visitor : public GameVisitor {
public:
	void start() override { startGame({.loginHost = server.address, .loginPort = server.port()}); }

	// In milliseconds. The function runs at the beginning of each frame. Counts the processor time of this thread only:
	// without real time, frames wait for work in the background, which doesn't hold up the game.
	double longestFrame(
	    int count, const std::function<void()>& before = [] {})
	{
		double longest = 0;
		for (int i = 0; i < count; ++i) {
			const double start = processorTime();
			before();
			frames();
			longest = std::max(longest, processorTime() - start);
		}
		return longest;
	}

	// Lets the lord run up and down a street. Called before each frame.
	void keepRunning(int frame)
	{
		constexpr int change = 180;
		constexpr double ends[] = {300, 800};
		if (frame % change == 0) {
			tapAt({ends[frame / change % 2], 150});
		}
	}

	practice::Server server;

private:
	static double processorTime()
	{
		std::timespec time{};
		clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
		return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
	}
};
