/*
 * Pays out the rewards of daily tasks and the chests that their points open. Both answers look up
 * the design row, work out whether the goal is reached and leave the rest to player.claim, which
 * gets the player's record of what was claimed. The counts in player.dailyMission are the common
 * source for both.
 */
#include "practice/answers/DailyTasks.h"

#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/DailyValueRewardDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/DailyTasks.h"
#include "practice/Answers.h"
#include "vtk/packed/DailyMission.h"
#include "vtk/packed/State.h"

#include <algorithm>
#include <map>

namespace practice {

namespace {

int timesDone(const Player& player, int em_dailyMission)
{
	// A task without a record counts as done zero times.
	const auto found = std::ranges::find(player.dailyMission, em_dailyMission, &packed::DailyMission::em_dailyMission);
	return found == player.dailyMission.end() ? 0 : found->times;
}

Reply acceptTask(Player& player, int em_dailyMission)
{
	const auto& tasks = player.design().getAllDailyMissions();
	const auto task =
	    std::ranges::find_if(tasks, [=](const auto& row) { return row->emDailyMission == em_dailyMission; });
	if (task == tasks.end()) {
		return EMError::PARAM_ERROR;
	}
	const bool isDone = timesDone(player, em_dailyMission) >= (*task)->maxCount;
	return player.claim(player.everyDayTaskGetReward, em_dailyMission, isDone, goodsOf((*task)->rewards));
}

Reply openChest(Player& player, int number)
{
	const auto row = player.design().getDailyMissionReward(number);
	packed::State* const chest = player.dailyMissionReward[number];
	if (!row || !chest) {
		return EMError::PARAM_ERROR;
	}
	return player.claim(chest->state, activityOf(player) >= row->value, goodsOf(row->rewards));
}

const Feature dailyTasks([](Answers& answer) {
	// Counts and claims must be cleared together. If only the claims were, yesterday's counts
	// would earn the same rewards again.
	answer.eachDay([](Player& player) {
		for (packed::DailyMission& task : player.dailyMission) {
			task.times = 0;
		}
		for (packed::State& chest : player.dailyMissionReward) {
			chest = {};
		}
		player.everyDayTaskGetReward = {};
	});
	answer("receiveEveryDayTaskReward", acceptTask);
	answer("openDailyMissionReward", openChest);
});

} // namespace

int activityOf(const Player& player)
{
	// The points are worked out from the counts at each call, so they fall with the daily reset.
	std::map<int, int> timesDone;
	for (const packed::DailyMission& task : player.dailyMission) {
		timesDone[task.em_dailyMission] = task.times;
	}
	return dailyPoints(player.design(), timesDone);
}

} // namespace practice
