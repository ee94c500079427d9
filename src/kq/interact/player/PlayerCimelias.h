#pragma once

#include "kq/dm/Found.h"
#include "kq/interact/player/CurrentPlayer.h"

#include <vector>

using CimeliaPtr = Found<class LevelCimeliaDM>;

// The player's treasures: those in the bag, those that the lord wears, and those that melting has left in two pools.
class PlayerCimelias : public virtual CurrentPlayer {
public:
	std::vector<CimeliaPtr> getCimelias() const;
	std::vector<CimeliaPtr> getUsedCimelias() const;
	std::vector<CimeliaPtr> getCoinPoolCimelias() const;
	std::vector<CimeliaPtr> getMoneyPoolCimelias() const;

	// The number of places in use.
	int getCimeliasCount() const;
	int getCoinPoolCount() const;
	int getMoneyPoolCount() const;

	// Whether the bag or the coin pool holds treasures that others can devour. Those from PURPLE on are spared.
	bool getCimeliasCanDevour() const;
	bool coinPoolCimeliasCanEat() const;
};
