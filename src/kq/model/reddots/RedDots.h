#pragma once

#include "kq/model/reddots/Dots.h"

#include "engine/Life.h"
#include "engine/Node.h"

#include <functional>
#include <list>

// Keeps the red dots up to date. A screen tells once which rule each of its controls follows:
//
//	RedDots::mark(control("T_Btn_Inlay"), dots::equipInlay);
//
// The rules are judged after every change of the player's record, and once a second because some depend on the time.
class RedDots {
public:
	RedDots();

	// Shows the red dot on the control whenever the rule holds, as long as the control exists.
	static void mark(engine::Node& control, Dot dot);
	// Calls the function whenever the rule begins or ceases to hold.
	static void follow(Dot dot, std::function<void(bool holds)> changed, engine::Life owner);

private:
	void judge();

	struct Follower {
		Dot dot;
		bool holds;
		std::function<void(bool)> changed;
		engine::Life owner;
	};
	// A list, because functions that are called may add followers.
	std::list<Follower> followers;
};
