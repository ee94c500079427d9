/*
 * Multiplies how often each task of the design was done by its points and adds this up: 3 times at
 * 10 points give 30, and tasks missing from the map give none.
 */
#include "kq/rules/DailyTasks.h"

#include "kq/dm/DailyMissionDM.h"
#include "kq/model/PubModel.h"

int dailyPoints(const PubModel& design, const std::map<int, int>& timesDone)
{
	int points = 0;
	for (const auto& task : design.getAllDailyMissions()) {
		const auto done = timesDone.find(task->emDailyMission);
		points += done == timesDone.end() ? 0 : done->second * task->countValue;
	}
	return points;
}
