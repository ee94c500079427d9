#pragma once

#include "kq/Start.h"
#include "practice/Server.h"
#include "tour/GameVisitor.h"

#include <algorithm>
#include <chrono>
#include <functional>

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

	practice::Server server;
};
