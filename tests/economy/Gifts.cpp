/*
 * Collects the rewards that are ready: level packs, seven-day packs, the online pack and the
 * current meal. Nothing is requested until the activity function is open.
 */
#include "tests/economy/Life.h"

#include "kq/dm/RewardPacksDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Meals.h"
#include "vtk/packed/LevelPack.h"

#include "engine/Clock.h"

#include <cstdint>

namespace {

// The packs for levels, days and time online, and the meals. The daily sign-in comes by mail.
const DailyHabit gifts("gifts", [](Life& life) {
	practice::Player& lord = life.lord();
	if (!life.isOpen(EMFunction::activity)) {
		return;
	}
	for (int place = 1; place <= lord.levelPacks_reward.size(); ++place) {
		if (lord.levelPacks_reward[place]->state == 1) {
			life.does("acceptLevelPackReward", {lord.levelPacks_reward[place]->level});
		}
	}
	for (int day = 1; day <= lord.sevenDayPacks_reward.size(); ++day) {
		if (lord.sevenDayPacks_reward[day]->state == 1) {
			life.does("acceptSevenDayPackReward", {day});
		}
	}
	constexpr int minute = 60;
	for (const auto& pack : life.design().getAllOnlinePacks()) {
		// The match is exact: a pack of 10 minutes is requested only while onlineTime_reward is
		// 600.
		if (lord.onlineTime_reward == pack->minutes * minute) {
			life.does("acceptOnlineReward");
		}
	}
	const std::int64_t now = lord.server.now();
	const Utils::Meal* const meal = Utils::getMealAt(engine::deviceClock().calendar(now).hour);
	// The check for a meal comes first, because its eaten key is also what limits the request to
	// once a day.
	if (meal && life.isFirstToday(meal->eaten)) {
		life.does("getDailyLife");
	}
});

} // namespace
