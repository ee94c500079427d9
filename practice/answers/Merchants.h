#pragma once

namespace practice {

class Player;

// The merchant who appears after fights in the campaign, with rare goods at half their price. He stays for two hours.

// Whether he appears after so many fights. If so, the player has already been told that he is there.
bool meetsMerchant(Player& player, int fights = 1);
void sendMerchant(Player& player);
void dismissMerchant(Player& player);

} // namespace practice
