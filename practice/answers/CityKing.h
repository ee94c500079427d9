#pragma once

namespace practice {

class Player;
class World;

// Opens the square of a war for the city king, whose first duels begin after some minutes. Returns false if a war is
// going on, or if there are too few guilds.
bool openCityKing(World& world, int minutes);
// Lets the rest of the war pass at once.
void endCityKing(World& world);
// If the player has an opponent in the current round and enough time to fight him. Clients ignore it when they have
// been invited already.
void inviteToDuel(Player& player);
// From the opening of the square until the last duel. Guilds must stay as they are during that time.
bool isCityKingOn(const World& world);

} // namespace practice
