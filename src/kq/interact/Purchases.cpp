/*
 * Prices a repeated action and words the dialog that offers it. calYBandAddedTimesCount picks the
 * counter and the price for a right; its result then goes into countToTimesStr together with the
 * daily limits from Rights.h. Both calls must be given the same right, since the texts subtract
 * the purchases from the limit.
 */
#include "kq/interact/Purchases.h"

#include "kq/dm/ActivityDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/rules/Recruiting.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/pub/PubCopyVIPBuyNum.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Log.h"
#include "engine/Text.h"

#include <algorithm>

using Design = PubDesignGlobal;
using engine::Value;

namespace {

using Price = double (*)(double bought);

// The price depends on the number of earlier purchases, so the first one costs price(0). The
// currency keeps its default, MONEY.
Utils::Purchase inGold(Price price, double bought, double amount = 1)
{
	return {price(bought), amount, bought};
}

Utils::Purchase trialAttempts(int activityId)
{
	const InteractActivity& activities = InteractActivity::getInstance();
	const auto activity = activities.activityDMs.find(activityId);
	// An activity that isn't in the list is priced as trial 0.
	const int trial = activity == activities.activityDMs.end() ? 0 : activity->second->em_activityCopy;
	const double bought = activities.getActivityDataVO(activityId)["buy_times"].number();
	return {PubCopyVIPBuyNum::cost_money(trial, bought), 1, bought};
}

Utils::Purchase recruiting(int em_recruit, double bought)
{
	const Recruiting& way = Recruiting::of(em_recruit);
	// Unlike the others, this price doesn't rise with earlier purchases. The factor 1.0 yields
	// doubles, because braces refuse an implicit conversion from an integer variable.
	return {1.0 * way.price, 1.0 * way.count, bought, way.currency};
}

std::string question(int em_vipRight, const Utils::Purchase& purchase)
{
	switch (em_vipRight) {
	case EmVipRight::buy_life_num: return LocaleGlobal::tip_buy_lift_new(purchase.price, purchase.amount);
	case EmVipRight::buy_energy_num: return LocaleGlobal::tip_buy_engry_new(purchase.price, purchase.amount);
	case EmVipRight::coin_recruit_num: return LocaleGlobal::tip_recruit_times(purchase.price, purchase.amount);
	// A reset has no amount to mention, so only the price is passed.
	case EmVipRight::copyNum: return LocaleGlobal::tip_reset_times(purchase.price);
	default: return LocaleGlobal::tip_buy_times_new(purchase.price, purchase.amount);
	}
}

// How the dialog words the times that a VIP level allows.
struct Wording {
	using Line = std::string (*)(const Value& vip, const Value& times);

	// The key by which wordingOf() finds the entry.
	int em_vipRight;
	Line today;
	Line nextLevel;
};

constexpr Wording wordings[] = {
    {EmVipRight::coin_recruit_num, LocaleGlobal::cur_vip_can_lottery_times, LocaleGlobal::nxt_vip_can_lottery_times},
    {EmVipRight::receive_tickets_num, LocaleGlobal::cur_vip_can_get_ticket, LocaleGlobal::nxt_vip_can_get_ticket},
    {EmVipRight::copyNum, LocaleGlobal::cur_vip_can_reset_times, LocaleGlobal::nxt_vip_can_reset_times},
};
// The 0 is only a filler, since this entry is not part of the searched table.
constexpr Wording usualWording = {0, LocaleGlobal::cur_vip_can_buy_times, LocaleGlobal::nxt_vip_can_buy_times};

const Wording& wordingOf(int em_vipRight)
{
	// A right without its own entry gets the usual wording, so a new right needs one only if "buy"
	// is the wrong word for it.
	const auto* const wording = std::ranges::find(wordings, em_vipRight, &Wording::em_vipRight);
	return wording == std::end(wordings) ? usualWording : *wording;
}

} // namespace

// The kind matters only for elite stages, recruiting and trials; the other rights ignore it.
Utils::Purchase Utils::calYBandAddedTimesCount(int em_vipRight, int kind)
{
	const User& user = InteractUser::getInstance().record();
	switch (em_vipRight) {
	case EmVipRight::buy_energy_num:
		return inGold(Design::money_more_energy_by_times, user.energyAddedTimes, Design::USER_BUY_ENERGY);
	case EmVipRight::buy_life_num:
		return inGold(Design::money_more_life_by_times, user.lifeAddedTimes, Design::USER_BUY_LIFE);
	case EmVipRight::buy_hard_copy_num:
		// Elite attempts are counted separately for each chapter, so the price of one doesn't
		// depend on purchases in another.
		return inGold(Design::money_buy_elite_pve_time, InteractUser::getInstance().getElitePveTimesById(kind).bought);
	case EmVipRight::buy_money_num: return inGold(Design::shake_money_tree_cost_money, user.shakeMoneyTreeTimes);
	case EmVipRight::buy_sport_num: return inGold(Design::money_buy_pvp_time, user.pvpBuyTimes);
	case EmVipRight::coin_recruit_num: return recruiting(kind, user.coinRecruitNum);
	case EmVipRight::copyNum: return trialAttempts(kind);
	// Tickets cost nothing, so the default purchase with price 0 and no earlier purchases will do.
	case EmVipRight::receive_tickets_num: return {};
	// An unknown right is logged and also yields the default purchase, which callers can't tell
	// from a free one.
	default: engine::logMistake("[ERR]错误的emVipRight" + std::to_string(em_vipRight)); return {};
	}
}

Utils::PurchaseTexts Utils::countToTimesStr(int em_vipRight, const Purchase& purchase, const DailyTimes& times,
                                            bool isPossible)
{
	const auto& [current, next] = times;
	const Wording& wording = wordingOf(em_vipRight);
	PurchaseTexts texts;
	if (isPossible) {
		texts.question = question(em_vipRight, purchase);
	} else {
		// If a purchase isn't possible, the text depends on whether some higher VIP level would
		// allow more.
		texts.question = next ? LocaleGlobal::tip_buy_add_times_new : LocaleGlobal::tip_buy_max_times;
	}
	// Shows what is left out of the limit: with 5 times a day and 2 bought, this reads "3/5".
	texts.today = wording.today(current.vip, engine::numberText(current.times - purchase.bought) + "/" +
	                                             engine::numberText(current.times));
	if (next) {
		texts.nextLevel = wording.nextLevel(next->vip, next->times);
	}
	// These are a gift, not for sale.
	if (em_vipRight == EmVipRight::receive_tickets_num) {
		// Replaces both lines set above, whatever isPossible says. The limit stands alone here,
		// without a remainder, and the line for the next level is kept.
		texts.question = LocaleGlobal::tip_buy_ticket_new;
		texts.today = wording.today(current.vip, current.times);
	}
	return texts;
}
