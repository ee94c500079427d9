#pragma once

#include "engine/Value.h"

#include <vector>

namespace practice {

class Player;
class Reply;
class World;

// How many places the client receives.
constexpr std::size_t longestRanking = 100;

// What one of the rankings counts. Players who have nothing of it aren't ranked.
using Count = int (*)(const Player& player);

struct Place {
	Player* player;
	int count;
};

// All ranked players, the best ones first.
std::vector<Place> placesOf(const World& world, Count count);

// The rows of the best players, and the place of the one who asks. The client knows these values by other names in some
// rankings.
struct Ranking {
	Count count;
	engine::Value (*row)(const Place& place);
	const char* rank = "myRank";
	const char* rows = "rankDatas";
};
Reply listed(const Player& player, const Ranking& ranking);

} // namespace practice
