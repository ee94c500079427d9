#pragma once

#include "practice/Answers.h"

// The shop of the arena, which sells for honour. The item shop answers the requests of both.
namespace practice {

constexpr int honourShop = 1;

Reply loadHonourShop(Player& player);
Reply buyForHonour(Player& player, int shopItemId);

} // namespace practice
