#pragma once

#include "kq/interact/player/CurrentPlayer.h"

#include <map>

struct LevelProtossDM;

// The star spirits that accompany the lord.
class PlayerProtoss : public virtual CurrentPlayer {
public:
	// The spirits by their ids.
	std::map<int, LevelProtossDM> getProtossInfo() const;
};
