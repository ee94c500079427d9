#pragma once

#include "kq/dm/Found.h"

class ProtossDM;
class zkLevelCreatureVO;

// A star spirit of a player.
struct LevelProtossDM {
	// The id of the only star spirit, who follows the player.
	static constexpr int companion = 1;

	Found<ProtossDM> protossDM;
	// 0 until the star spirit is awakened.
	int level;

	// Adds the bonuses of all levels that it has reached.
	void addPropertiesTo(zkLevelCreatureVO& sum) const;
};
