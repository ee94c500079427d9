/*
 * Answers questions about missions, tasks and chests by unpacking text fields of the player's
 * record and comparing them with the design tables in PubModel. Nothing is kept between calls, so
 * each answer follows the record as it is now. Task states and points both start from
 * getDailyMissions, and chest states build on those points.
 */
#include "kq/interact/player/PlayerTasks.h"

#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/DailyValueRewardDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/DailyTasks.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/packed/DailyMission.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/Mission.h"
#include "vtk/packed/State.h"

int PlayerTasks::getMissionId() const
{
	return mission().id;
}

int PlayerTasks::getMissionState() const
{
	return mission().em_missionStatus;
}

bool PlayerTasks::isGuideComplete(int guideId) const
{
	return guideId == 0 || unpackIds<packed::Id>(record().guide).contains(guideId);
}

std::set<int> PlayerTasks::getFinishedTasks() const
{
	return unpackIds<packed::Id>(record().everyDayTaskGetReward);
}

int PlayerTasks::getTaskStatus(const DailyMissionDM& task) const
{
	// The count is tested first, so a task below maxCount is unfinished even if its reward is
	// listed as taken. A kind that the record doesn't list counts as 0 times.
	return getDailyMissions()[task.emDailyMission] < task.maxCount ? EMPveRewardStatus::UNFINISHED
	       : getFinishedTasks().contains(task.emDailyMission)      ? EMPveRewardStatus::FINISHED_ACCEPTED
	                                                               : EMPveRewardStatus::FINISHED_UNACCEPTED;
}

std::vector<packed::Entry<packed::State>> PlayerTasks::getDailyMissionRewards() const
{
	return unpack<packed::State>(record().dailyMissionReward);
}

int PlayerTasks::getDailyChestStatus(int chest) const
{
	const auto row = PubModel::getInstance().getDailyMissionReward(chest);
	const bool isOpened = unpackAt<packed::State>(record().dailyMissionReward, chest).state == 1;
	// An opened chest stays accepted whatever the points are. A chest without a row in the table
	// can't become ready.
	return isOpened                                ? EMPveRewardStatus::FINISHED_ACCEPTED
	       : row && getDailyPoints() >= row->value ? EMPveRewardStatus::FINISHED_UNACCEPTED
	                                               : EMPveRewardStatus::UNFINISHED;
}

std::map<int, int> PlayerTasks::getDailyMissions() const
{
	std::map<int, int> times;
	for (const packed::DailyMission& task : unpack<packed::DailyMission>(record().dailyMission)) {
		// If a kind is listed twice, the later entry wins.
		times[task.em_dailyMission] = task.times;
	}
	return times;
}

double PlayerTasks::getDailyPoints() const
{
	return dailyPoints(PubModel::getInstance(), getDailyMissions());
}

packed::Mission PlayerTasks::mission() const
{
	const auto current = packed::read<packed::Mission>(record().mission.text());
	const int last = PubModel::getInstance().getAllMission().size();
	// Valid ids run from 1 to the size of the table. With 120 missions, both 121 and 0 give {120,
	// -1}.
	return current.id >= 1 && current.id <= last ? current : packed::Mission{last, -1};
}
