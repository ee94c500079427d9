/*
 * Finds the meal served at the current hour of the server's clock and checks it against the daily
 * activity's record. Outside meal hours, or without that activity, nothing can be eaten.
 */
#include "kq/interact/Meals.h"

#include "kq/dm/ActivityDM.h"
#include "kq/interact/Activities.h"
#include "kq/interact/InteractActivity.h"
#include "kq/rules/GameDay.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"

#include "engine/Clock.h"

const Utils::Meal* Utils::getCurrentMeal()
{
	return getMealAt(engine::deviceClock().calendar(getServerTime()).hour);
}

bool Utils::canEat()
{
	const Meal* const meal = getCurrentMeal();
	const auto activity = findActivityDmByEm(EMActivity::DAILY_LIFE);
	if (!meal || !activity) {
		return false;
	}
	const auto id = activity->getPublicActivity().id.integer();
	const engine::Value record = InteractActivity::getInstance().getActivityDataVO(id);
	// For players who stay online over night, the record tells of yesterday's meals.
	const engine::Value& updated = record["lastUpdateTime"];
	// An update at noon yesterday is old once the next game day after it has begun, and then its
	// eaten flags are ignored.
	const bool isOld = !updated.isNone() && getGameNextDayTime(updated.integer()) <= getServerTime();
	return isOld || !record[meal->eaten].flag();
}
