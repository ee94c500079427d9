#pragma once

namespace practice {

class World;

// Opens the square of a war for the city king, whose first duels begin after some minutes. Returns false if a war is
// going on, or if there are too few guilds.
bool openCityKing(World& world, int minutes);
// Lets the rest of the war pass at once.
void endCityKing(World& world);
// From the opening of the square until the last duel. Guilds must stay as they are during that time.
bool isCityKingOn(const World& world);

} // namespace practice
