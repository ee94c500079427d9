/*
 * Searches all VIP levels for the lowest one whose list of days names the given day.
 */
#include "kq/rules/SignIn.h"

#include "kq/dm/VipDM.h"
#include "kq/dm/VipRightDM.h"
#include "kq/model/PubModel.h"

#include "engine/Text.h"

#include <algorithm>
#include <string>

std::optional<int> Utils::vipDoublingSignIn(int day, const PubModel& design)
{
	std::optional<int> lowest;
	for (const auto& vip : design.getAllVips()) {
		const int level = vip->vip_level;
		const auto days = engine::split(vip->vip_right->sign_in_double, ',');
		// The fallback level + 1 lets the first match pass, whatever order the levels come in.
		if (std::ranges::count(days, std::to_string(day)) > 0 && level < lowest.value_or(level + 1)) {
			lowest = level;
		}
	}
	return lowest;
}
