#include "practice/answers/HonourShop.h"

#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/model/PubModel.h"
#include "practice/Server.h"
#include "practice/answers/HeroGrowth.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/BuyLimit.h"
#include "vtk/packed/Purchases.h"

#include <algorithm>

using engine::Value;

namespace practice {

namespace {

struct HonourOffer {
	// Client and server know the offer by this number. Those of the item shop are lower.
	int shopItemId;
	packed::Item item;
	int price;
	// How often players without a VIP level can buy it in a day. 0 stands for any number of times.
	int times = 0;
	double discount = 1;

	int timesAt(int vip) const { return times + vip / 3; }
};

std::int64_t today(const Player& player)
{
	constexpr std::int64_t day = 24 * 60 * 60;
	return player.world.dayEnds() / day;
}

// A fragment of another hero of this quality each day. The hero is part of the number, so that nobody who still sees
// yesterday's offer buys today's.
HonourOffer fragmentOfToday(const Player& player, int quality, int price, int times)
{
	std::vector<int> heroes;
	for (const auto& hero : player.design().heroes) {
		if (hero->info->quality == quality) {
			heroes.push_back(hero->id);
		}
	}
	const int hero = heroes[static_cast<std::size_t>(today(player)) % heroes.size()];
	constexpr int firstNumber = 1000;
	return {firstNumber + hero, {.em_properties = EMProperties::HERO_FRAGMENT, .id = hero, .count = 1}, price, times};
}

// They are chosen once a day, since the player may get new heroes meanwhile.
struct PillsOfToday {
	packed::Item pills;
};

// For another of the player's heroes each day.
HonourOffer pillsOfToday(Player& player)
{
	constexpr int firstNumber = 900;
	packed::Item& pills = player.of<PillsOfToday>().pills;
	if (pills.id == 0) {
		pills = breakthroughPills(player, today(player), 15);
	}
	return {firstNumber + pills.id, pills, 120, 2, 0.8};
}

// What is limited costs about twice the honour that a lord earns in a day, so he has to choose.
std::vector<HonourOffer> offersFor(Player& player)
{
	return {fragmentOfToday(player, EMQuality::ORANGE, 80, 2),
	        fragmentOfToday(player, EMQuality::PURPLE, 40, 3),
	        pillsOfToday(player),
	        {104, prop(EMProp::BEAUTY_BREAK_NVWASHI, 5), 150, 2},
	        {105, prop(EMProp::ZHONGJI_SKILLBOOK, 5), 400, 1},
	        {106, prop(EMProp::TI_LI_DAN, 8), 250, 1},
	        {107, prop(EMProp::EQUIP_BREAK_QIANGHUASHI, 50), 100, 4},
	        {108, prop(EMProp::SAO_DANG_QUAN, 10), 200},
	        {109, {.em_properties = EMProperties::COIN, .count = 20000}, 100},
	        {110, {.em_properties = EMProperties::HERO_SOUL, .count = 15000}, 100}};
}

Goods priceOf(const HonourOffer& offer)
{
	return {{.em_properties = EMProperties::PVP_POINT, .count = offer.price}};
}

Value limitsOf(const HonourOffer& offer, int vipLevels)
{
	std::vector<packed::BuyLimit> limits;
	for (int vip = 0; vip < vipLevels; ++vip) {
		limits.push_back({offer.timesAt(vip)});
	}
	return pack(limits);
}

} // namespace

Reply loadHonourShop(Player& player)
{
	Value offers = Value::list();
	for (const HonourOffer& offer : offersFor(player)) {
		offers.append(Value::record({{"shopItemId", offer.shopItemId},
		                             {"item", pack(Goods{offer.item})},
		                             {"consume", pack(priceOf(offer))},
		                             {"discount", offer.discount},
		                             {"buyLimitType", offer.times > 0 ? 1 : 0},
		                             {"vipBuyLimitTimes", limitsOf(offer, player.design().vips.size())}}));
	}
	return {{"shopItems", offers}};
}

Reply buyForHonour(Player& player, int shopItemId)
{
	const std::vector<HonourOffer> offers = offersFor(player);
	const auto offer = std::ranges::find(offers, shopItemId, &HonourOffer::shopItemId);
	if (offer == offers.end()) {
		return EMError::SHOP_OUT_TIME;
	}
	auto& purchases = player.shopItemBuyTimes;
	auto bought = std::ranges::find(purchases, shopItemId, &packed::Purchases::shopItemId);
	if (offer->times > 0 && bought != purchases.end() && bought->times >= offer->timesAt(player.vip)) {
		return EMError::NOT_ENOUGH_BUY_TIME;
	}
	if (const int refusal = player.trade(priceOf(*offer), {offer->item})) {
		return refusal;
	}
	if (offer->times > 0) {
		if (bought == purchases.end()) {
			purchases.add({.shopItemId = shopItemId});
			bought = purchases.end() - 1;
		}
		++bought->times;
	}
	player.count(EMDailyMission::SHOP_BUY_ITEM);
	return {{"shopItemId", shopItemId}};
}

namespace {

const Feature honour([](Answers& answer) {
	answer.eachDay([](Player& player) {
		player.shopItemBuyTimes = {};
		player.of<PillsOfToday>() = {};
	});
	// Costumes, by their places in the design table.
	answer("buyPvpShopItem", [](Player& player, int place) -> Reply {
		const auto row = player.design().getAllPvpShopItems()[place];
		if (!row || std::ranges::count(player.heroFashions, itemOf(*row->Item).id, &packed::Id::id) > 0) {
			return EMError::PARAM_ERROR;
		}
		return player.give({itemOf(*row->Item)}, {itemOf(*row->Consume)});
	});
});

} // namespace

} // namespace practice
