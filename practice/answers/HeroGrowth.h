#pragma once

#include "practice/Item.h"

#include <cstdint>

namespace practice {

class Player;

// What one of the player's famous generals needs for his next stars. Each number stands for a general.
packed::Item starSouls(const Player& player, std::int64_t number, int count);

} // namespace practice
