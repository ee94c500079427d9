#pragma once

#include "kq/dm/LevelCimeliaDM.h"
#include "vtk/interact/Request.h"

#include <string>
#include <vector>

namespace engine {
class Node;
}

// What becomes of a treasure that devours others. Without others, it is the state of the treasure.
struct Growth {
	// The experience that the others give.
	int expGet = 0;
	int level = 0;
	int nextLevel = 0;
	// The experience within the next level, and how much the level needs.
	int exp = 0;
	int neededExp = 0;
	// The property that it raises, with its values before and after, such as "+24" or "+1.5%". Empty if there is none.
	std::string property;
	std::string value;
	std::string nextValue;

	// Such as "50/100".
	std::string expText() const { return std::to_string(exp) + "/" + std::to_string(neededExp); }
};

Growth growthOf(const LevelCimeliaDM& cimelia, const std::vector<CimeliaPtr>& eaten);

// Asks the server to let the best treasure devour the others. If there is nothing to devour, the player is told so.
// `canDevour` is false if the client knows that without asking.
void devourAll(engine::Node& screen, bool canDevour, Request request);
