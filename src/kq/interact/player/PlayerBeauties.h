#pragma once

#include "kq/dm/Found.h"
#include "kq/interact/player/Derived.h"

#include <map>
#include <vector>

struct LevelBeautySlimDM;
using BeautyPtr = Found<class LevelBeautyDM>;

// The player's beauties, and the rooms where they work.
class PlayerBeauties : public virtual CurrentPlayer {
public:
	PlayerBeauties();

	// All beauties of the player, in the order of the beauty screen.
	const std::vector<BeautyPtr>& getAllLevelBeautyDMs() const;
	// By the number in the player's collection. Null if there is no such beauty.
	BeautyPtr getLevelBeautyDM(int beautyIndex) const;
	BeautyPtr getLevelBeautyDMById(int beautyId) const;

	// By their ids.
	const std::map<int, LevelBeautySlimDM>& getAllLevelBeautySlimDMs() const;
	// The id of the room where a beauty works; 0 if she is idle.
	int getBeautyRoomId(int beautyIndex) const;

private:
	Derived<std::vector<BeautyPtr>> beauties;
	Derived<std::map<int, LevelBeautySlimDM>> rooms;
};
