/*
 * Looks up the meal whose half-open span holds an hour: 13 finds the first meal, 14 none.
 */
#include "kq/rules/Meals.h"

#include <algorithm>
#include <iterator>

const Utils::Meal* Utils::getMealAt(int hour)
{
	const Meal* const meal =
	    std::ranges::find_if(meals, [hour](const Meal& each) { return each.begin <= hour && hour < each.end; });
	return meal == std::end(meals) ? nullptr : meal;
}
