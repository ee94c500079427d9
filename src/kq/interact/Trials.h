#pragma once

#include "kq/dm/Rows.h"

#include <vector>

class ActivityDM;
class HeroFightDM;

// A kind of fight that the player can try a few times a day, each time at a difficulty that he chooses. The server
// opens it with an activity. The trial against heroes has three chapters, each with an activity of its own.
struct Trial {
	static const Trial& of(int em_activityCopy);

	int em_activityCopy;
	int em_function;
	// The number of the trial in its fight scene.
	int fightKind;
	// How often the player can fight in each chapter on a day. Each purchase allows as many fights again.
	int fights;
	const Rows<HeroFightDM>& (*chapters)();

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
