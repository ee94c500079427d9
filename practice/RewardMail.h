#pragma once

#include "practice/Item.h"

#include <string>

namespace practice {

class Player;

// Sends a reward to the player's mailbox. Its kind (EMReward) is the title, unless there is a description.
void sendReward(Player& player, int em_reward, Goods goods, std::string description = "");

} // namespace practice
