#include "kq/interact/Meals.h"

#include "kq/dm/ActivityDM.h"
#include "kq/interact/Activities.h"
#include "kq/interact/InteractActivity.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"

#include "engine/Clock.h"

#include <algorithm>
#include <iterator>

const Utils::Meal* Utils::getCurrentMeal()
{
	const int hour = engine::deviceClock().calendar(getServerTime()).hour;
	const Meal* const meal =
	    std::ranges::find_if(meals, [hour](const Meal& each) { return each.begin <= hour && hour < each.end; });
	return meal == std::end(meals) ? nullptr : meal;
}

bool Utils::canEat()
{
	const Meal* const meal = getCurrentMeal();
	const auto activity = findActivityDmByEm(EMActivity::DAILY_LIFE);
	if (!meal || !activity) {
		return false;
	}
	const auto id = activity->getPublicActivity().id.integer();
	return !InteractActivity::getInstance().getActivityDataVO(id)[meal->eaten].flag();
}
