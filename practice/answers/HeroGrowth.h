#pragma once

#include "practice/Item.h"

#include <cstdint>

namespace practice {

class Player;

// What one of the player's heroes needs for his next breakthroughs. Each number stands for a hero.
packed::Item breakthroughPills(const Player& player, std::int64_t number, int count);

} // namespace practice
