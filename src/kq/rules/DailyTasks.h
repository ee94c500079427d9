#pragma once

#include <map>

class PubModel;

// The points with which lords earn the chests of the daily tasks. `timesDone` tells how often they have done each task
// today (EMDailyMission).
int dailyPoints(const PubModel& design, const std::map<int, int>& timesDone);
