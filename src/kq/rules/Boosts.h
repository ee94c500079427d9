#pragma once

// Boosts raise the attacks in fights against other players, each of them by CHAOS_BUY_PRO_RATE percent.
namespace Utils {

// The price of more boosts in the melee. Each costs more than the one before.
double getAddedCost(int bought, int more);

// The price of more boosts for all fights of a guild in the siege of the capital, where one or five are sold at once.
double siegeBoostPrice(int more);

} // namespace Utils
