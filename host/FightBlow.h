#pragma once

#include "engine/Random.h"

struct CreatureSheet;
struct Fighter;

// What a strike or a skill does to one of those whom it reaches.
struct Blow {
	bool misses = false;
	double damage = 0;
	bool isCritical = false;
	bool stuns = false;
};

Blow blow(const Fighter& attacker, const Fighter& target, engine::Random& dice);

// The properties with their percentages applied.
CreatureSheet raised(CreatureSheet sheet);
