#pragma once

namespace practice {

class Player;

// Whether the player's missions have unlocked a feature (EMFunction).
bool isUnlocked(const Player& player, int em_function);

} // namespace practice
