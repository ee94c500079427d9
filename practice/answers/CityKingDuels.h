#pragma once

#include "practice/answers/CityKingWar.h"

#include <vector>

// Who fights whom in the war for the city king, and how players without a client do.
namespace practice {

class Player;
class World;

// The members of a guild who are in the square.
std::vector<Player*> membersThere(const World& world, int guild_id);

// The duels of a round. Members fight those of about the same strength, whatever their posts. Some may find no
// opponent.
std::vector<CityKingDuel> pairUp(World& world, const CityKingMatch& match);

// Decides duels between players without a client by their strength, at most so many.
void fightOut(World& world, CityKingWar& war, int most);

} // namespace practice
