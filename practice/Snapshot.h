#pragma once

#include "practice/PlayerRecord.h"

namespace practice {

// A player as others see them in rankings and fights: the fields that PVPRank and the like have in common.
engine::Value snapshotOf(const PlayerRecord& player);

int fightValueOf(const PlayerRecord& player);

} // namespace practice
