#pragma once

namespace practice {

class Player;

// The player's place in the ladder of his world.
int rankInArena(Player& player);

} // namespace practice
