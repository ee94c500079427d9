/*
 * Decides from the user's packed records and the server's creation time whether the seven-day fund
 * is shown. The sale is checked first, so purchases are unpacked only once it has ended.
 */
#include "kq/util/Funds.h"

#include "kq/interact/InteractUser.h"
#include "kq/model/DataWarehouse.h"
#include "kq/util/Time.h"
#include "vtk/Packed.h"

#include <algorithm>

namespace {

constexpr int days = 7;

bool isOnSale()
{
	// The sale ends 7 * 86400 = 604800 seconds after the server's creation.
	constexpr int day = 24 * 60 * 60;
	return Utils::getLeftTime(DataWarehouse::getInstance().serverCreateTime.integer() + days * day) > 0;
}

bool hasRewardsLeft()
{
	const auto fund = unpack<packed::FundDay>(InteractUser::getInstance().record().sevenFoundRecords, days);
	const auto taken =
	    std::ranges::count_if(fund, [](const packed::FundDay& day) { return day.reached != 0 && day.taken != 0; });
	// Empty records mean that there is no fund, not that seven rewards are left.
	return !fund.empty() && taken < days;
}

} // namespace

bool Utils::hasBought(int sequence)
{
	const auto purchases = unpack<packed::Charge>(InteractUser::getInstance().record().userChargeRecords);
	return std::ranges::find(purchases, sequence, &packed::Charge::sequence) != purchases.end();
}

bool Utils::isNeedShow7Fund()
{
	constexpr int fund = 100;
	return isOnSale() || (hasBought(fund) && hasRewardsLeft());
}
