#pragma once

#include <memory>

class LevelDM;

// A campaign stage that the player has played.
struct LevelInfoDM {
	std::shared_ptr<LevelDM> levelDM;
	int starCount;
};
