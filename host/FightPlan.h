#pragma once

#include "host/Warrior.h"

#include <optional>
#include <vector>

// Who meets in a fight, and how it can end.
struct FightPlan {
	// The player's side. It needs a lord.
	Troop own;
	// The opponents. A wave enters when the one before has been beaten.
	std::vector<Troop> waves;

	// If above 0, the waves repeat for ever, each time stronger by this factor.
	double growth = 0;
	// In seconds; 0 for none.
	double timeLimit = 0;
	// Only the damage counts: the fight lasts until the time is up, even after the lord has fallen.
	bool isRace = false;
	// Further opponents join during the fight, until `Fight::noMoreOpponents` is called.
	bool asksForOpponents = false;
	// In a replay, whether the player wins in the end. His lord must be automatic.
	std::optional<bool> outcome;
	// Multiplies what the opposing lord suffers, and divides what the player's own one does. Replays set it themselves.
	double luck = 1;
	// The damage to heroes is divided by this.
	double partnerHurtRate = 7;
};
