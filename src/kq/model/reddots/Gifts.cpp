#include "kq/dm/FirstChargePackDM.h"
#include "kq/dm/RewardPacksDM.h"
#include "kq/interact/Meals.h"
#include "kq/model/HotConfig.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Rules.h"
#include "kq/rules/Products.h"
#include "kq/util/Time.h"
#include "vtk/packed/Charge.h"
#include "vtk/packed/LevelPack.h"
#include "vtk/packed/MoneyFund.h"
#include "vtk/packed/State.h"

#include <algorithm>

namespace {

packed::Charge purchase(int sequence)
{
	return dots::player().getChargeItemRecordDMs()[sequence];
}

bool anyWaits(const auto& days)
{
	constexpr int week = 7;
	return std::ranges::any_of(
	    days, [](const auto& day) { return day.number <= week && day.state == PlayerClaims::WAITING; });
}

} // namespace

bool dots::activityHub()
{
	// Only what has a tab there, so that the player can find it.
	return firstCharge() || sevenDaysFund();
}

// The gift for the first purchase with real money, and those for the sum of all purchases.
bool dots::firstCharge()
{
	const int bought = record().moneyBought;
	if (bought == 0) {
		return false;
	}
	const auto taken = player().getGrandTotalChargeRecords();
	return !record().firstCharge_reward ||
	       std::ranges::any_of(PubModel::getInstance().getFirstChargePack(), [&](const auto& pack) {
		       const int id = pack->id;
		       // A sum that has just been reached doesn't count yet, although the gift can be taken.
		       return id > 1 && pack->charge_amount < bought && !taken.contains(id);
	       });
}

bool dots::moneyFund()
{
	if (HotConfig::getInstance().values()["noFund"] == true) {
		return false;
	}
	const auto fund = packed::read<packed::MoneyFund>(record().moneyFund.text());
	const packed::Charge super = purchase(products::superFund);
	return (Utils::getLeftTime(fund.end) > 0 && fund.taken == 0) ||
	       (Utils::getLeftTime(super.deadline) > 0 && super.taken == 0);
}

// The last gift can still be taken after the card has expired.
bool dots::monthCard()
{
	const packed::Charge card = purchase(products::monthCard);
	return !HotConfig::getInstance().values()["noMonthCard"] && card.deadline != 0 && card.taken == 0;
}

bool dots::sevenDaysFund()
{
	return anyWaits(player().getSevenFoundrewardsInfos());
}

bool dots::welfareHub()
{
	return isOpen(EMFunction::activity) && (meal() || onlinePack() || levelPack() || sevenDaysPack());
}

bool dots::meal()
{
	return Utils::canEat();
}

bool dots::onlinePack()
{
	return isOpen(EMFunction::activity_online_pack) && player().isOnlinePackDue();
}

bool dots::levelPack()
{
	return isOpen(EMFunction::activity_level_pack) &&
	       std::ranges::any_of(player().getLevelrewardsInfos(), [](const packed::LevelPack& pack) {
		       return pack.state == PlayerClaims::WAITING && pack.level <= record().level;
	       });
}

bool dots::sevenDaysPack()
{
	return isOpen(EMFunction::activity_7days_pack) && anyWaits(player().getSevenDaysrewardsInfos());
}

bool dots::rewardBox()
{
	return isOpen(EMFunction::reward) && record().RewardCount > 0;
}
