/*
 * Sells the normal fund and pays out two funds and the month card day by day. Each source is first
 * reduced to one common form, with its end, a pointer to its taken mark and a day's goods, so that
 * a request and the end of the day can treat all three alike. The mark lives in the player's own
 * record: a claim goes through it, and the end of the day mails what is still unclaimed and sets
 * it back to 0.
 */
#include "kq/model/PubModel.h"
#include "kq/rules/GameDay.h"
#include "kq/rules/Products.h"
#include "practice/Answers.h"
#include "practice/RewardMail.h"
#include "practice/Server.h"
#include "vtk/em/EMActivityViewType.h"
#include "vtk/em/EMMoneyFundType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Charge.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

namespace practice {

namespace {

Goods yuanbao(double count)
{
	return {{.em_properties = EMProperties::MONEY, .count = static_cast<int>(count)}};
}

// Something that pays once a day until it ends.
struct Income {
	std::int64_t end = 0;
	int* taken = nullptr;
	Goods goods;
	std::string name;
};

enum class Source { NormalFund, SuperFund, MonthCard };

// For a product that was never bought, the result has end 0 and a null taken, so callers must test
// end before they touch the mark.
Income incomeFrom(Source source, Player& player)
{
	if (source == Source::NormalFund) {
		return {player.moneyFund.end, &player.moneyFund.taken, yuanbao(PubDesignGlobal::MONEY_FUND_NORMAL_DAILY_GET),
		        LocaleGlobal::getActivityName(EMActivityViewType::MONEY_FUND)};
	}
	const bool isFund = source == Source::SuperFund;
	const auto purchase = std::ranges::find(
	    player.userChargeRecords, isFund ? products::superFund : products::monthCard, &packed::Charge::sequence);
	if (purchase == player.userChargeRecords.end()) {
		return {};
	}
	return {purchase->deadline, &purchase->taken,
	        isFund ? yuanbao(PubDesignGlobal::MONEY_FUND_SUPER_DAILY_GET) : goodsOf(player.design().getMonthCardPack()),
	        LocaleGlobal::getActivityName(isFund ? EMActivityViewType::MONEY_FUND : EMActivityViewType::MONTH_CARD)};
}

Reply take(Player& player, Source source)
{
	const Income income = incomeFrom(source, player);
	return income.end > player.server.now() ? player.claim(*income.taken, true, income.goods)
	                                        : Reply(EMError::PARAM_ERROR);
}

// What the player has not taken comes by mail.
void endDay(Player& player)
{
	// An income that ended at or before this moment is skipped, which also keeps the null mark of
	// an unbought product from being dereferenced below. One that ended later still pays for its
	// last day.
	const std::int64_t begun = Utils::daysLater(player.world.dayEnds(), -2);
	for (const Source source : {Source::NormalFund, Source::SuperFund, Source::MonthCard}) {
		Income income = incomeFrom(source, player);
		if (income.end <= begun) {
			continue;
		}
		if (*income.taken == 0) {
			sendReward(player, EMReward::DEFAULT, std::move(income.goods), income.name);
		}
		*income.taken = 0;
	}
}

Reply buyNormalFund(Player& player, int em_moneyFundType)
{
	if (em_moneyFundType != EMMoneyFundType::NORMAL || player.moneyFund.end > player.server.now()) {
		return EMError::PARAM_ERROR;
	}
	if (player.timesAllowed(EmVipRight::buy_value_fund) < 1) {
		return EMError::NOT_ENOUGH_VIP;
	}
	const int refusal = player.trade(yuanbao(PubDesignGlobal::MONEY_BUY_FUND_NORMAL));
	if (!refusal) {
		// The first of its days is today.
		constexpr int days = 30;
		// Today's end plus 29 days makes 30 payments, counting today's.
		player.moneyFund = {em_moneyFundType, Utils::daysLater(player.world.dayEnds(), days - 1)};
	}
	return refusal;
}

const Feature funds([](Answers& answer) {
	answer("buyMoneyFund", buyNormalFund);
	answer("acceptMoneyFundReward", [](Player& player, int em_moneyFundType) {
		return take(player, em_moneyFundType == EMMoneyFundType::SUPER ? Source::SuperFund : Source::NormalFund);
	});
	answer("acceptMonthCardReward", [](Player& player) { return take(player, Source::MonthCard); });
	answer.eachDay(endDay);
});

} // namespace

} // namespace practice
