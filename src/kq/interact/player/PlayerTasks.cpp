#include "kq/interact/player/PlayerTasks.h"

#include "kq/dm/DailyMissionDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/DailyTasks.h"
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

std::vector<packed::Entry<packed::State>> PlayerTasks::getDailyMissionRewards() const
{
	return unpack<packed::State>(record().dailyMissionReward);
}

std::map<int, int> PlayerTasks::getDailyMissions() const
{
	std::map<int, int> times;
	for (const packed::DailyMission& task : unpack<packed::DailyMission>(record().dailyMission)) {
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
	return current.id >= 1 && current.id <= last ? current : packed::Mission{last, -1};
}
