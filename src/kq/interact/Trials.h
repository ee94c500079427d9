#pragma once

#include "kq/rules/Trials.h"

#include <vector>

class ActivityDM;

// A trial as the player can fight in it today. The server opens it with an activity, and with one for each chapter if
// there are several.
struct Trial : TrialRules {
	static Trial of(int em_activityCopy) { return {TrialRules::of(em_activityCopy)}; }

	// Those of chapters that the client knows.
	std::vector<Found<ActivityDM>> activities() const;
	// Null if the chapter is closed today.
	Found<ActivityDM> activityOf(int chapter) const;

	// What the player has done and can still do today in one of the activities.
	struct Day {
		// Whether the server has a record of him there.
		bool isKnown;
		int fightsLeft;
		// The seconds until the next fight is possible. 0 if no fight is left.
		int cooldown;
		// The hardest difficulty that he has won, by its id.
		int won;

		bool isReady() const { return fightsLeft > 0 && cooldown == 0; }
	};
	Day today(const ActivityDM& activity) const;
};
