#pragma once

#include "kq/Start.h"
#include "practice/Server.h"
#include "tour/GameVisitor.h"

#include <algorithm>
#include <chrono>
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

	// In milliseconds. The function runs at the beginning of each frame.
	double longestFrame(
	    int count, const std::function<void()>& before = [] {})
	{
		double longest = 0;
		for (int i = 0; i < count; ++i) {
			const auto start = std::chrono::steady_clock::now();
			before();
			frames();
			const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
			longest = std::max(longest, passed.count());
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
};
