/*
 * Marks the daily tasks while their feature is open and a chest or a task is finished but its
 * reward not yet accepted.
 */
#include "kq/dm/DailyMissionDM.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Rules.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/packed/State.h"

#include <algorithm>

bool dots::dailyTasks()
{
	const auto isWaiting = [](int em_pveRewardStatus) {
		return em_pveRewardStatus == EMPveRewardStatus::FINISHED_UNACCEPTED;
	};
	const auto isChestWaiting = [&](const auto& chest) {
		return isWaiting(player().getDailyChestStatus(chest.number));
	};
	// The tasks come from the design tables, and the player's data only supplies the status of
	// each.
	const auto isTaskWaiting = [&](const auto& task) { return isWaiting(player().getTaskStatus(*task)); };
	return isOpen(EMFunction::dailytask) &&
	       (std::ranges::any_of(player().getDailyMissionRewards(), isChestWaiting) ||
	        std::ranges::any_of(PubModel::getInstance().getAllDailyMissions(), isTaskWaiting));
}
