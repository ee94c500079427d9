#pragma once

#include "kq/dm/LevelProtossDM.h"
#include "kq/interact/player/CurrentPlayer.h"

#include <map>

// The star spirits that accompany the lord.
class PlayerProtoss : public virtual CurrentPlayer {
public:
	// By their ids.
	std::map<int, LevelProtossDM> getProtossInfo() const { return getProtossInfoByData(record().starSpirits); }
	static std::map<int, LevelProtossDM> getProtossInfoByData(const engine::Value& starSpirits);
};
