/*
 * Books purchases with real money and hands out the gifts that depend on them. The table of offers
 * serves both loadProducts, which shows it to the client, and credit, which looks up what has been
 * bought, so the amounts shown and booked agree. credit raises the player's yuanbao, his sum of
 * purchases and his VIP level; the sum then opens the charge gifts, and the level opens the VIP
 * gifts.
 */
#include "practice/answers/Recharge.h"

#include "engine/NearestInt.h"
#include "kq/dm/FirstChargePackDM.h"
#include "kq/dm/VipDM.h"
#include "kq/dm/VipGiftDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/GameDay.h"
#include "kq/rules/Products.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/Contests.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Charge.h"
#include "vtk/packed/FundDay.h"

#include <algorithm>

using engine::Value;

namespace practice {

namespace {

using products::monthCard;
using products::sevenDaysFund;
using products::superFund;

struct Product {
	int sequence;
	int chargeType;
	// In yuan. Each of them counts as ten yuanbao towards the VIP level and all rewards for purchases.
	int price;
	// The yuanbao that a purchase brings on top of that, except for the first one, which brings twice as much.
	int extra = 0;

	// Rests on the numbering: monthCard and lower numbers bring no yuanbao, nor does
	// sevenDaysFund. A new fund with a higher number must be excluded here as well.
	bool isYuanbao() const { return sequence > monthCard && sequence != sevenDaysFund; }
	int worth() const { return 10 * price; }
	int firstChargeMoney() const { return isYuanbao() ? 2 * worth() : 0; }
	int otherChargeMoney() const { return isYuanbao() ? worth() + extra : 0; }
};

// The client gets the products in this order. Each sequence may occur only once, because credit
// takes the first match.
constexpr Product offers[] = {
    {superFund, 1, 98}, {monthCard, 2, 30}, {3, 3, 6},        {4, 3, 30, 15},           {5, 3, 98, 80},
    {6, 3, 198, 200},   {7, 3, 328, 400},   {8, 3, 648, 950}, {sevenDaysFund, 100, 68},
};

Reply loadProducts(Player&)
{
	Value list = Value::list();
	for (const Product& product : offers) {
		list.append(Value::record({{"sequence", product.sequence},
		                           {"chargeType", product.chargeType},
		                           {"price", product.price},
		                           {"money", product.worth()},
		                           {"firstChargeMoney", product.firstChargeMoney()},
		                           {"otherChargeMoney", product.otherChargeMoney()}}));
	}
	return {{"currencyType", 1}, {"chargeProducts", list}};
}

void raiseVip(Player& player, int exp)
{
	engine::increase(player.vipExp, exp);
	const auto reaches = [&](int vip) {
		const auto row = player.design().getVip(vip);
		return row && player.vipExp >= row->money;
	};
	// One purchase can raise several levels. Nothing is taken off vipExp, so the money of each row
	// is a total from the beginning, not a step from the level before. The loop ends at the latest
	// where the table has no further level.
	while (reaches(player.vip + 1)) {
		++player.vip;
	}
}

// The gift for the first purchase, and those for the sum of all purchases.
Reply takeChargeGift(Player& player, int id)
{
	constexpr int first = 1;
	const auto gift = player.design().getFirstChargePack()[id];
	if (!gift) {
		return EMError::PARAM_ERROR;
	}
	// Both sides count yuanbao worth, not yuan: a purchase for 6 yuan adds 60.
	const bool isReached = player.moneyBought >= gift->charge_amount;
	// The first gift has a flag of its own, whereas the others are recorded by id.
	if (id != first) {
		return player.claim(player.drawGrandTotalRecord, id, isReached, goodsOf(gift->rewards));
	}
	return player.claim(player.firstCharge_reward, isReached, goodsOf(gift->rewards));
}

// Each VIP level sells one gift, once.
Reply buyVipGift(Player& player, int vip)
{
	const auto level = player.design().getVip(vip);
	// The entries are shifted by one against the levels: the gift of VIP level 0 is entry 1.
	const packed::State* const gift = level ? player.vipBuyGiftDatas[vip + 1] : nullptr;
	if (!gift) {
		return EMError::PARAM_ERROR;
	}
	if (vip > player.vip) {
		return EMError::NOT_ENOUGH_VIP;
	}
	if (gift->state) {
		return EMError::REWARD_ALREADY_ACCEPT;
	}
	const packed::Item price{.em_properties = EMProperties::MONEY, .count = level->gift->costMoney};
	const int refusal = player.trade({price}, goodsOf(level->gift->rewards));
	if (!refusal) {
		// Marked only after the trade has succeeded, so a refused one leaves the gift on sale.
		player.vipBuyGiftDatas[vip + 1]->state = 1;
	}
	return refusal;
}

const Feature recharge([](Answers& answer) {
	answer("loadChargeProducts", loadProducts);
	answer("acceptFirstChargePackReward", [](Player& player) { return takeChargeGift(player, 1); });
	// Id 1 is refused, because the gift for the first purchase has its own request and its own
	// flag.
	answer("drawGrandTotalChargeReward",
	       [](Player& player, int id) { return id > 1 ? takeChargeGift(player, id) : Reply(EMError::PARAM_ERROR); });
	answer("buyVIPGift", buyVipGift);
});

} // namespace

bool credit(Player& player, int sequence)
{
	const auto* const product = std::ranges::find(offers, sequence, &Product::sequence);
	if (product == std::end(offers)) {
		return false;
	}
	auto charge = std::ranges::find(player.userChargeRecords, sequence, &packed::Charge::sequence);
	// First means the first purchase of this product, not of the player. It must be determined
	// before the record is added.
	const bool isFirst = charge == player.userChargeRecords.end();
	if (isFirst) {
		player.userChargeRecords.add({.sequence = sequence});
		charge = std::prev(player.userChargeRecords.end());
	}
	if (sequence == superFund || sequence == monthCard) {
		// They pay on thirty game days. The first one is today, or follows the last one of the previous purchase.
		const std::int64_t today = Utils::daysLater(player.world.dayEnds(), -1);
		// Must come before the new deadline is set, since the old one tells whether the previous
		// purchase still runs. If so, what was taken stays counted; otherwise the count starts
		// again.
		charge->taken = charge->deadline > today ? charge->taken : 0;
		// With ten days left, the new deadline is forty days after today; an expired purchase
		// counts from today.
		charge->deadline = Utils::daysLater(std::max(charge->deadline, today), 30);
	}
	if (sequence == sevenDaysFund) {
		constexpr int days = 7;
		// Another purchase replaces the records, so the seven days start over with the first one
		// reached.
		player.sevenFoundRecords = {{.reached = 1}};
		player.sevenFoundRecords.resize(days);
	}
	// Product 4 costs 30 yuan: it brings 600 yuanbao the first time and 315 later, but counts as
	// 300 in the totals below each time. The funds add nothing here.
	engine::increase(player.money, isFirst ? product->firstChargeMoney() : product->otherChargeMoney());
	engine::increase(player.moneyBought, product->worth());
	raiseVip(player, product->worth());
	countPurchase(player, product->worth());
	return true;
}

} // namespace practice
