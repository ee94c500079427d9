#pragma once

namespace practice {

class Player;

// The points that the player has got for the daily tasks of today.
int activityOf(const Player& player);

} // namespace practice
