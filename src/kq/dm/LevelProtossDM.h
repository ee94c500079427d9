#pragma once

#include "kq/dm/Found.h"

class ProtossDM;
class zkLevelCreatureVO;

// A star spirit of a player.
struct LevelProtossDM {
	Found<ProtossDM> protossDM;
	// 0 until the star spirit is awakened.
	int level;

	// Adds the bonuses of all levels that it has reached.
	void addPropertiesTo(zkLevelCreatureVO& sum) const;
};
