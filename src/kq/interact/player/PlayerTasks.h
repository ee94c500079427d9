#pragma once

#include "kq/interact/player/CurrentPlayer.h"
#include "vtk/Packing.h"

#include <map>
#include <set>
#include <vector>

class DailyMissionDM;

namespace packed {
struct Mission;
struct State;
} // namespace packed

// What the player has to do: the main missions, the daily tasks and the guides for new players.
class PlayerTasks : public virtual CurrentPlayer {
public:
	// The current main mission. When there is none left, the last one stays with the state -1.
	int getMissionId() const;
	int getMissionState() const;

	// Guides without an id count as complete.
	bool isGuideComplete(int guideId) const;

	// How often the player has done each daily task today, by its kind (EMDailyMission).
	std::map<int, int> getDailyMissions() const;
	// The points that all daily tasks together have brought. They open the chests.
	double getDailyPoints() const;
	// The kinds of tasks (EMDailyMission) whose reward the player has taken today.
	std::set<int> getFinishedTasks() const;
	// What has become of a daily task (EMPveRewardStatus).
	int getTaskStatus(const DailyMissionDM& task) const;
	// The chests for all tasks together, in the order of the design table: 1 once the player has opened it.
	std::vector<packed::Entry<packed::State>> getDailyMissionRewards() const;
	// Whether the player can open the chest with this number (EMPveRewardStatus).
	int getDailyChestStatus(int chest) const;

private:
	packed::Mission mission() const;
};
