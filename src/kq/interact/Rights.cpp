/*
 * Compares what the player's VIP level allows with what higher levels allow. Rights and shop items
 * differ only in how they look up the times for a level; dailyTimes() does the search for both.
 */
#include "kq/interact/Rights.h"

#include "kq/dm/VipDM.h"
#include "kq/dm/VipRightDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"

#include <algorithm>

namespace {

int playersVip()
{
	return InteractUser::getInstance().record().vip;
}

// `timesAt` returns the times for a VIP level.
Utils::DailyTimes dailyTimes(auto timesAt)
{
	const int vip = playersVip();
	const double current = timesAt(vip);
	const int levels = PubModel::getInstance().getAllVips().size();
	// Skips levels that bring no gain: with 2, 2 and 3 times for levels 0 to 2, a player at 0 is
	// pointed to level 2. The clamp keeps the start between 0 and one past the end.
	for (int level = std::clamp(vip, -1, levels) + 1; level < levels; ++level) {
		if (const double times = timesAt(level); times > current) {
			return {{vip, current}, {{level, times}}};
		}
	}
	return {{vip, current}, {}};
}

} // namespace

Utils::DailyTimes Utils::calAddRigtLevelAndnum(int em_vipRight)
{
	return dailyTimes([em_vipRight](int vip) {
		const auto row = PubModel::getInstance().getVip(vip);
		return row ? row->vip_right->times(em_vipRight) : 0;
	});
}

Utils::DailyTimes Utils::calAddRigtShopBuyNum(const std::vector<int>& vipBuyLimitTimes)
{
	return dailyTimes([&](int vip) {
		// With limits 1, 2, 5, level 1 gets 2 and level 7 gets 5. An empty list gives 0.
		const auto place = std::min(static_cast<std::size_t>(vip) + 1, vipBuyLimitTimes.size());
		return place > 0 ? vipBuyLimitTimes[place - 1] : 0;
	});
}

bool Utils::judgeVipBuyRange(int first, int last)
{
	// Gifts above the player's own level don't count, even if the range includes them.
	last = std::min(last, playersVip());
	return std::ranges::any_of(InteractUser::getInstance().getVipGiftBoughts(), [&](const auto& gift) {
		const auto& [vip, isBought] = gift;
		return vip >= first && vip <= last && !isBought;
	});
}
