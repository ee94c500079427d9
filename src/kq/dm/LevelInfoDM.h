#pragma once

#include "kq/dm/Found.h"

class LevelDM;

// A campaign stage that the player has played.
struct LevelInfoDM {
	Found<LevelDM> levelDM;
	int starCount;
};
