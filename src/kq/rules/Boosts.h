#pragma once

// Boosts raise the attacks in fights against other players, each of them by CHAOS_BUY_PRO_RATE percent.
namespace Utils {

// The price of more boosts for the attack in the melee and the guild wars. Each costs more than the one before.
double getAddedCost(int bought, int more);

} // namespace Utils
