/*
 * Fills and runs two shops for a player: a merchant who visits him for a limited time, and the
 * mystery shop. Both draw their wares from someWares, but they differ in currency and price and
 * keep their offers in different places. A visit lasts from sendMerchant until dismissMerchant,
 * which a check each second calls once the time of leaving has come. In both shops a purchase
 * trades first and marks the offer as sold only if the trade wasn't refused.
 */
#include "practice/answers/Merchants.h"

#include "kq/dm/BeautyDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/Activities.h"
#include "practice/answers/HeroGrowth.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/ActivityPeriod.h"
#include "vtk/packed/MerchantOffer.h"
#include "vtk/packed/MysteryOffer.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <cmath>
#include <vector>

using engine::Value;

namespace practice {

namespace {

struct Ware {
	packed::Item item;
	// In yuanbao.
	int worth;
};

// Any of these rows of the design data.
template <class Rows, class Condition>
int anyId(const Rows& rows, engine::Random& dice, Condition suits)
{
	// At least one row must suit. With an empty list there is nothing to choose from, and at
	// throws for every index.
	std::vector<int> ids;
	for (const auto& row : rows) {
		if (suits(*row)) {
			ids.push_back(row->id);
		}
	}
	return ids.at(dice.whole(0, std::ssize(ids) - 1));
}

packed::Item heroFragments(Player& player, int quality, int count)
{
	const int hero = anyId(player.design().heroes, player.server.dice,
	                       [=](const HeroDM& row) { return row.info->quality == quality; });
	return {.em_properties = EMProperties::HERO_FRAGMENT, .id = hero, .count = count};
}

packed::Item beautyFragments(Player& player, int count)
{
	const int beauty =
	    anyId(player.design().getAllBeauties(), player.server.dice, [](const BeautyDM&) { return true; });
	return {.em_properties = EMProperties::BEAUTY_FRAGMENT, .id = beauty, .count = count};
}

// Eight wares, of which the first ones are for every merchant.
std::vector<Ware> someWares(Player& player, std::vector<Ware> others)
{
	// Each call draws a hero of its own, so both orange entries can be fragments of the same one.
	std::vector<Ware> wares{{heroFragments(player, EMQuality::ORANGE, 5), 40},
	                        {heroFragments(player, EMQuality::ORANGE, 3), 24},
	                        {heroFragments(player, EMQuality::PURPLE, 10), 40},
	                        {prop(EMProp::EQUIP_BREAK_QIANGHUASHI, 200), 40},
	                        {prop(PubDesignGlobal::HERO_BREAK_COMMON_PROP_ID, 40), 40},
	                        {breakthroughPills(player, player.server.dice.whole(0, 1000), 30), 30},
	                        {prop(EMProp::BEAUTY_BREAK_NVWASHI, 10), 30},
	                        {{.em_properties = EMProperties::HERO_SOUL, .count = 60000}, 40}};
	wares.insert(wares.end(), others.begin(), others.end());
	// Must come before the cut. Otherwise the merchant's own wares, which were appended last,
	// would be the first to be dropped, and the same places would be kept each time.
	player.server.dice.shuffle(wares);
	// This is meant to shorten the list. A count above its size would fill it up with empty wares,
	// and the mystery shop adds none to the eight above.
	wares.resize(PubDesign::COUNT_MYSTERY_SHOP_ITEM);
	return wares;
}

// The merchant after fights

constexpr int activityId = 9200;

struct Merchant {
	// 0 while he isn't there.
	std::int64_t leavesAt = 0;
	// How often the player has paid for new wares during this visit. It is only reported to him:
	// the price of a refresh doesn't rise with it.
	int refreshes = 0;
	std::vector<packed::MerchantOffer> offers;
};

// He takes half of what his goods are worth, in yuanbao or in coins.
void showNewWares(Player& player)
{
	constexpr int coinsForYuanbao = 2000;
	std::vector<packed::MerchantOffer>& offers = player.of<Merchant>().offers;
	offers.clear();
	for (const Ware& ware : someWares(player, {{beautyFragments(player, 3), 30},
	                                           {{.em_properties = EMProperties::CIMELIA_FRAGMENT, .count = 10}, 30},
	                                           {{.em_properties = EMProperties::STYLE_SOUL, .count = 400}, 40}})) {
		// A ware worth 30 costs 15 yuanbao or 15 * 2000 = 30000 coins. An odd worth would be
		// rounded down.
		const int price = ware.worth / 2;
		const bool forCoins = player.server.dice.whole(0, 1) == 1;
		offers.push_back(
		    {.price = forCoins ? packed::Item{.em_properties = EMProperties::COIN, .count = coinsForYuanbao * price}
		                       : packed::Item{.em_properties = EMProperties::MONEY, .count = price},
		     .goods = ware.item});
	}
}

// His visit is an activity of this player alone.
void announce(Player& player)
{
	// The beginning of the visit isn't stored but follows from its end, so leavesAt must be set
	// before this is called. A repeated announcement of the same visit therefore has the same
	// period.
	const std::int64_t leavesAt = player.of<Merchant>().leavesAt;
	const packed::ActivityPeriod period{leavesAt - PubDesignGlobal::SUPER_MYSTERY_SHOP_STAY_TIME, leavesAt};
	player.push("pushStartActivity", {Value::record({{"id", activityId},
	                                                 {"em_activity", EMActivity::SUPER_MYSTERY_SHOP},
	                                                 {"datas", engine::Bytes{packed::write(period)}}})});
}

// In the very second of leavesAt he is already gone. A record that was never filled or has been
// cleared has 0 there and counts as gone, too.
bool isThere(const Player& player)
{
	return player.of<Merchant>().leavesAt > player.server.now();
}

Value progressOf(Player& player)
{
	if (!isThere(player)) {
		return Value::list();
	}
	const Merchant& merchant = player.of<Merchant>();
	return Value::list({Value::record({{"publicActivity_id", activityId},
	                                   {"user_id", player.id},
	                                   {"user_name", player.name},
	                                   {"refreshTimes", merchant.refreshes},
	                                   {"disappearTime", merchant.leavesAt},
	                                   {"mysteryShop", pack(merchant.offers)}})});
}

const ProgressSource source(progressOf);

Reply buyFromMerchant(Player& player, int place)
{
	std::vector<packed::MerchantOffer>& offers = player.of<Merchant>().offers;
	if (!isThere(player)) {
		return EMError::ACTIVITY_ALREADY_FINISHED;
	}
	// Places count from 1 here, so place 1 is offers[0], and the last valid place equals the
	// number of offers.
	if (place < 1 || place > std::ssize(offers)) {
		return EMError::PARAM_ERROR;
	}
	packed::MerchantOffer& offer = offers[place - 1];
	if (offer.isSold) {
		return EMError::GUILD_SHOP_ITEMS_SOLD_OUT;
	}
	const int refusal = player.trade({offer.price}, {offer.goods});
	if (!refusal) {
		offer.isSold = 1;
		player.count(EMDailyMission::SHOP_BUY_ITEM);
	}
	return refusal;
}

Reply refreshMerchant(Player& player)
{
	if (!isThere(player)) {
		return EMError::ACTIVITY_ALREADY_FINISHED;
	}
	const packed::Item price{.em_properties = EMProperties::MONEY,
	                         .count = PubDesignGlobal::SUPER_MYSTERY_SHOP_REFRESH_MONEY_COST};
	// The price is taken before anything changes. If the trade is refused, the old offers stay,
	// with their marks for what has been sold.
	if (const int refusal = player.trade({price})) {
		return refusal;
	}
	++player.of<Merchant>().refreshes;
	showNewWares(player);
	return {{"mysteryShop", pack(player.of<Merchant>().offers)}};
}

// The mystery shop, which sells for soul runes and renews its offers every three hours

Reply refreshMysteryShop(Player& player)
{
	const std::int64_t now = player.server.now();
	// Free once shopRefreshTime has come. Before that, one SHUA_XIN_ORDER is tried first. A result
	// other than 0 means that this trade was refused, and only then is the price in yuanbao asked.
	if (player.shopRefreshTime > now && player.trade({prop(EMProp::SHUA_XIN_ORDER, 1)})) {
		const packed::Item price{.em_properties = EMProperties::MONEY,
		                         .count = PubDesignGlobal::MONEY_REFRESH_MYSTERY_SHOP};
		if (const int refusal = player.trade({price})) {
			return refusal;
		}
	}
	// The waiting time starts anew after every refresh, also after one that was paid for early.
	player.shopRefreshTime = now + PubDesignGlobal::TIME_REFRESH_MYSTERY_SHOP;
	player.mysteryShop = {};
	for (const Ware& ware : someWares(player, {})) {
		const auto& [item, worth] = ware;
		// The worth is charged in full here, as a number of SOUL_F: a ware worth 40 costs 40 of
		// them, where the merchant would take 20 yuanbao or 40000 coins.
		player.mysteryShop.add({.price = {.em_properties = EMProperties::SOUL_F, .count = worth},
		                        .goods = {.em_properties = item.em_properties, .id = item.id, .count = item.count}});
	}
	return {{"mysteryShop", pack(player.mysteryShop)}, {"shopRefreshTime", player.shopRefreshTime}};
}

Reply buyMysteryShopItem(Player& player, int place)
{
	packed::MysteryOffer* const offer = player.mysteryShop[place];
	if (!offer) {
		return EMError::PARAM_ERROR;
	}
	if (offer->isSold) {
		return EMError::GUILD_SHOP_ITEMS_SOLD_OUT;
	}
	const packed::ShortItem& goods = offer->goods;
	// The shop stores its goods as a ShortItem, so the fields are copied one by one into the items
	// for the trade.
	const int refusal = player.trade({{.em_properties = offer->price.em_properties, .count = offer->price.count}},
	                                 {{.em_properties = goods.em_properties, .id = goods.id, .count = goods.count}});
	if (!refusal) {
		offer->isSold = 1;
		player.push("pushUpdateMysteryShopStatusByIndex", {place, engine::Bytes{"\1"}});
	}
	return refusal;
}

const Feature merchants([](Answers& answer) {
	answer.greeting([](Player& player) {
		if (isThere(player)) {
			announce(player);
		}
	});
	answer.eachSecond([](Player& player) {
		// leavesAt keeps its value after the time has passed, until this notices it. The test for
		// 0 keeps players without a visit from being told of an end every second.
		if (player.of<Merchant>().leavesAt > 0 && !isThere(player)) {
			dismissMerchant(player);
		}
	});
	answer("BuySuperMysteryShopItem", buyFromMerchant);
	answer("refreshSuperMysteryShop", refreshMerchant);
	answer("refreshMysteryShop", refreshMysteryShop);
	answer("buyMysteryShopItem", buyMysteryShopItem);
});

} // namespace

bool meetsMerchant(Player& player, int fights)
{
	// The chance that none of the fights brings him. With a rate of 0.1, for example, three fights
	// give 0.9 * 0.9 * 0.9 = 0.729, so he comes if the dice show at least that. One throw thus
	// stands for all the fights, and the dice are thrown only if he isn't there yet and the
	// player's level is high enough.
	const double misses = std::pow(1 - PubDesignGlobal::COPY_FIGHT_SUPER_MYSTERY_SHOP_RATE, fights);
	const bool comes = !isThere(player) && player.level >= PubDesignGlobal::SUPER_MYSTERY_LEVEL_LIMIT &&
	                   player.server.dice.real() >= misses;
	if (comes) {
		sendMerchant(player);
	}
	return comes;
}

// Starts a new visit even if one is still going on: the old offers and the count of refreshes are
// lost. The record must be replaced first, because that empties the offers and because announce
// reads the new leavesAt.
void sendMerchant(Player& player)
{
	player.of<Merchant>() = {.leavesAt = player.server.now() + PubDesignGlobal::SUPER_MYSTERY_SHOP_STAY_TIME};
	showNewWares(player);
	announce(player);
}

// Clears the whole record, so that isThere is false at once and nothing more can be bought. The
// client is told of the end even if no merchant was there.
void dismissMerchant(Player& player)
{
	player.of<Merchant>() = {};
	player.push("pushEndActivity", {activityId});
}

} // namespace practice
