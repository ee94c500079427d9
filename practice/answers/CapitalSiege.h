#pragma once

namespace practice {

class World;

// Opens the square of a siege of the capital, whose fights begin after some minutes. Returns false if one is going on.
bool openCapitalSiege(World& world, int minutes);
// Lets the rest of the siege pass at once.
void endCapitalSiege(World& world);
// From the opening of the square until the end of the fights. Guilds must stay as they are during that time.
bool isCapitalSiegeOn(const World& world);

} // namespace practice
