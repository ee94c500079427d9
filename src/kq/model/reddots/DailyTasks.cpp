#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/DailyValueRewardDM.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Rules.h"
#include "vtk/packed/State.h"

#include <algorithm>

namespace {

// The chests for all tasks together.
bool hasChest()
{
	const double points = dots::player().getDailyPoints();
	return std::ranges::any_of(dots::player().getDailyMissionRewards(), [points](const auto& chest) {
		const auto row = PubModel::getInstance().getDailyMissionReward(chest.number);
		return chest.state != 1 && row && row->value <= points;
	});
}

bool hasFinishedTask()
{
	const auto times = dots::player().getDailyMissions();
	const auto taken = dots::player().getFinishedTasks();
	return std::ranges::any_of(PubModel::getInstance().getAllDailyMissions(), [&](const auto& task) {
		const auto done = times.find(task->emDailyMission);
		return done != times.end() && done->second >= task->maxCount && !taken.contains(done->first);
	});
}

} // namespace

bool dots::dailyTasks()
{
	return isOpen(EMFunction::dailytask) && (hasChest() || hasFinishedTask());
}
