#pragma once

#include <optional>
#include <vector>

// What players may do more often with a higher VIP level. Rights are members of EmVipRight.
namespace Utils {

// How often a day players of a VIP level may do something.
struct VipTimes {
	int vip;
	double times;
};

struct DailyTimes {
	// At the player's VIP level.
	VipTimes current;
	// At the first level that allows more.
	std::optional<VipTimes> next;
};
DailyTimes calAddRigtLevelAndnum(int em_vipRight);
// The same for a shop item, from its list of limits, which begins with VIP level 0. The last one holds for all higher
// levels.
DailyTimes calAddRigtShopBuyNum(const std::vector<int>& vipBuyLimitTimes);

// Whether the player has not yet bought a gift that the VIP levels from `first` to `last` offer.
bool judgeVipBuyRange(int first, int last);

} // namespace Utils
