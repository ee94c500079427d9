#pragma once

#include <cstdint>

namespace practice {

class World;

// A player's part in the melee that is going on, or else in the latest one.
struct MeleeRecord {
	int kills = 0;
	int fights = 0;
	// Each raises his attack in all of his fights.
	int boosts = 0;

	// His latest fight.
	struct Fight {
		// When it began. This is also its id.
		std::int64_t began = 0;
		int opponents = 0;
		int kills = 0;
		bool isOver = false;
	};
	Fight fight;
};

// Begins a melee in so many minutes, whatever the time of the day. Always returns true.
bool beginMelee(World& world, int minutes = 0);
// Ends it, and pays the rewards.
void endMelee(World& world);

} // namespace practice
