#pragma once

#include <cstdint>
#include <map>

namespace practice {

// What a player has done in a trial today.
struct TrialDay {
	// The hardest difficulty that he has ever won, by its id.
	int won = 0;
	int fights = 0;
	int bought = 0;
	// When he can fight again.
	std::int64_t readyAt = 0;
};

struct TrialRecord {
	// By the ids of the activities that open the trials.
	std::map<int, TrialDay> days;
};

} // namespace practice
