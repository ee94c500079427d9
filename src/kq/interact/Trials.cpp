/*
 * Matches a trial with the running activities that open it and reads the player's day from the
 * activity's record. activityOf() searches the result of activities(), so both apply the same
 * filter.
 */
#include "kq/interact/Trials.h"

#include "kq/dm/ActivityDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"

#include <algorithm>

std::vector<Found<ActivityDM>> Trial::activities() const
{
	std::vector<Found<ActivityDM>> running;
	for (const auto& [id, activity] : InteractActivity::getInstance().activityDMs) {
		// A trial with a single chapter skips the lookup, so its activity's level_id doesn't
		// matter.
		const bool isKnown = chapterCount == 1 || chapters()[activity->level_id];
		if (activity->getPublicActivity().em_activity == EMActivity::COPY &&
		    activity->em_activityCopy == em_activityCopy && isKnown) {
			running.push_back(activity);
		}
	}
	return running;
}

Found<ActivityDM> Trial::activityOf(int chapter) const
{
	for (const auto& activity : activities()) {
		// With a single chapter the argument is ignored, and the first activity is returned.
		if (chapterCount == 1 || activity->level_id == chapter) {
			return activity;
		}
	}
	return nullptr;
}

Trial::Day Trial::today(const ActivityDM& activity) const
{
	const engine::Value record =
	    InteractActivity::getInstance().getActivityDataVO(activity.getPublicActivity().id.integer());
	const auto number = [&record](const char* field) { return record[field].toInt(); };
	const int fightsLeft = std::max(0, TrialRules::fightsLeft(number("fight_times"), number("buy_times")));
	// Without fights left the cooldown is reported as 0, which is why isReady() has to check both.
	const auto cooldown = fightsLeft > 0 ? Utils::getLeftTime(record["cooling_time"].integer()) : 0;
	return {!record.isNone(), fightsLeft, static_cast<int>(cooldown), number("level_id")};
}
