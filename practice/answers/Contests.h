#pragma once

#include "practice/Item.h"

#include "engine/Value.h"

#include <optional>
#include <string>

namespace practice {

class Player;

// The contests in which players get something back for the yuanbao that they buy or spend.

// The tiers of a contest as its activity holds them. None if the kind (EMActivity) is no contest.
std::optional<std::string> tiersOf(int em_activity);

// Counts a purchase with real money, and what a player spends. Rewards for new tiers come by mail.
void countPurchase(Player& player, int yuanbao);
void countSpending(Player& player, int yuanbao);

} // namespace practice
