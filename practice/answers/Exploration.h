#pragma once

#include "practice/Item.h"

namespace practice {

class Player;

// What a search finds: coin and one thing more.
Goods findings(Player& player);

} // namespace practice
