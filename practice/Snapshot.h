#pragma once

#include "practice/PlayerRecord.h"

class RolePropertiesVO;

namespace practice {

// A player as others see them in rankings and fights: the fields that PVPRank and the like have in common.
engine::Value snapshotOf(const PlayerRecord& player);

// A player as others see him in the city and in the squares, a MainSceneUserVO.
engine::Value walkerRecord(const PlayerRecord& player);

class Player;
// Somebody of this level whom the player doesn't know, as an opponent.
engine::Value strangerFor(Player& player, int level);

RolePropertiesVO propertiesOf(const PlayerRecord& player);
int fightValueOf(const PlayerRecord& player);

} // namespace practice
