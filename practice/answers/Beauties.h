#pragma once

namespace practice {

class Player;

// Makes a beauty (by her id) fonder of the player, or less fond.
void pleaseBeauty(Player& player, int id, int value);

} // namespace practice
