#pragma once

#include "kq/interact/player/CurrentPlayer.h"
#include "vtk/Packed.h"

#include <map>

// What the player has to do: the main missions, the daily tasks and the guides for new players.
class PlayerTasks : public virtual CurrentPlayer {
public:
	// The current main mission. When there is none left, the last one stays with the state -1.
	int getMissionId() const { return mission().id; }
	int getMissionState() const { return mission().em_missionStatus; }

	// Guides without an id count as complete.
	bool isGuideComplete(int guideId) const
	{
		return guideId == 0 || unpackIds<packed::Id>(record().guide).contains(guideId);
	}

	// How often the player has done each daily task today, by its kind (EMDailyMission).
	std::map<int, int> getDailyMissions() const;
	// The points that all daily tasks together have brought. They open the chests.
	double getDailyPoints() const;
	// The kinds of tasks (EMDailyMission) whose reward the player has taken today.
	auto getFinishedTasks() const { return unpackIds<packed::Id>(record().everyDayTaskGetReward); }
	// The chests for all tasks together, in the order of the design table: 1 once the player has opened it.
	auto getDailyMissionRewards() const { return unpack<packed::State>(record().dailyMissionReward); }

private:
	packed::Mission mission() const;
};
