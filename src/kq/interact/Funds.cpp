/*
 * Decides whether the fund of the first seven days is shown, from the age of the server, the
 * purchases and the rewards already taken.
 */
#include "kq/interact/Funds.h"

#include "kq/interact/InteractUser.h"
#include "kq/model/DataWarehouse.h"
#include "kq/rules/Products.h"
#include "kq/util/Time.h"
#include "vtk/packed/Charge.h"
#include "vtk/packed/State.h"

#include <algorithm>

namespace {

constexpr int days = 7;

bool hasRewardsLeft()
{
	// An empty list means nothing is left. With 6 rewards taken the result is true, with 7 it is
	// false.
	const auto fund = InteractUser::getInstance().getSevenFoundrewardsInfos();
	return !fund.empty() && std::ranges::count(fund, PlayerClaims::TAKEN, &packed::State::state) < days;
}

} // namespace

bool Utils::hasBought(int sequence)
{
	return InteractUser::getInstance().getChargeItemRecordDMs().contains(sequence);
}

std::int64_t Utils::getFundOfferTime()
{
	constexpr int day = 24 * 60 * 60;
	// The offer ends 7 * 86400 = 604800 seconds after the server was created.
	return getLeftTime(DataWarehouse::getInstance().serverCreateTime.integer() + days * day);
}

bool Utils::isNeedShow7Fund()
{
	return getFundOfferTime() > 0 || (hasBought(products::sevenDaysFund) && hasRewardsLeft());
}
