#pragma once

#include "engine/Node.h"

#include <deque>
#include <string>

// Shows large words, such as the names of skills, one after the other.
class Announcer : public engine::Node {
public:
	void say(std::string words, engine::Color color);

private:
	void next();

	struct Words {
		std::string text;
		engine::Color color;
	};
	std::deque<Words> waiting;
	bool speaks = false;
};
