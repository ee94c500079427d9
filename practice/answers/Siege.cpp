#include "kq/rules/Siege.h"

#include "kq/dm/SeigeLevelDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Attempts.h"
#include "practice/Judge.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"
#include "practice/answers/Activities.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/SiegeDay.h"
#include "vtk/packed/State.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <cmath>
#include <limits>

using engine::Value;

namespace practice {

namespace {

struct SiegeDefenders {
	// Those who hold the cities today, as the client gets them.
	Value all = Value::list();
	// The city that the player has attacked last, or 0 if that was on an earlier day or before a reset.
	int attacked = 0;
};

// Players of growing strength hold the cities. The last ones are stronger than the player himself.
Value defenderOf(Player& player, int city)
{
	Value data = strangerFor(player, player.level * (50 + 4 * city) / 100);
	data.set("city_num", city);
	return data;
}

// They stay the same all day.
Reply loadCities(Player& player)
{
	Value& defenders = player.of<SiegeDefenders>().all;
	if (defenders.size() == 0) {
		for (int city = 1; city <= player.design().getAllSeigeLevels().size(); ++city) {
			defenders.append(defenderOf(player, city));
		}
	}
	return {{"gcldCityDatas", defenders}};
}

Goods dropsOf(const Player& player, int city)
{
	Goods goods = goodsOf(player.design().getAllSeigeLevels()[city]->drops);
	for (packed::Item& item : goods) {
		item.count = siegeDropCount(item.em_properties, item.count, player.level);
		const int doubling = item.em_properties == EMProperties::COIN        ? EMActivity::GCLD_COIN_DOUBLE_REWARD
		                     : item.em_properties == EMProperties::EQUIP_GEM ? EMActivity::GCLD_GEM_DOUBLE_REWARD
		                                                                     : 0;
		item.count *= isRunning(player.server, doubling) ? 2 : 1;
	}
	return goods;
}

Reply startFight(Player& player, int city)
{
	if (city != player.gcldDailyData.city || city > player.design().getAllSeigeLevels().size()) {
		return EMError::INDEX_OUT_OF_RANGE;
	}
	player.of<SiegeDefenders>().attacked = city;
	return beginFight(player, {"logGCLDfight", {city}}, {}, dropsOf(player, city));
}

// The client reports the hit points, so they may be any number.
int possibleHp(double reported)
{
	return static_cast<int>(std::clamp<double>(reported, 0, std::numeric_limits<int>::max()));
}

// After a victory the lord recovers a little. After a defeat he can try again as he came. A fight that has begun on the
// day before brings its loot, but doesn't count for the new siege.
Reply endSiege(Player& player, int city, int hp, int maxHp, bool won, double time, double combo, double hpPercent,
               Value drops)
{
	const FightResult result{time, combo, hpPercent, won ? std::move(drops) : Value()};
	return endFight(player, {"logGCLDfight", {city}}, result, [&]() -> Reply {
		packed::SiegeDay& day = player.gcldDailyData;
		player.count(EMDailyMission::GCLD);
		if (won) {
			player.gcldCityCount = std::max(player.gcldCityCount, city);
		}
		if (player.of<SiegeDefenders>().attacked != city) {
			return {};
		}
		if (won) {
			day.city = city + 1;
			day.hp =
			    possibleHp(std::min<double>(maxHp, hp + std::floor(maxHp * PubDesignGlobal::GCLD_WIN_HP_ADD_RATE)));
		} else {
			++day.failures;
		}
		return {};
	});
}

Reply reset(Player& player, int hp)
{
	packed::SiegeDay& day = player.gcldDailyData;
	if (player.timesAllowed(EmVipRight::reset_siege_levels) <= 0 || siegeResetsLeft(day.resets) <= 0) {
		return EMError::NOT_ENOUGH_BUY_TIME;
	}
	// What has been taken before can be swept.
	player.gcldRaidNum = day.city;
	player.of<SiegeDefenders>().attacked = 0;
	day = {
	    .city = 1, .hp = possibleHp(static_cast<double>(hp) * PubDesignGlobal::PVP_HP_RATE), .resets = day.resets + 1};
	return {};
}

Reply sweep(Player& player)
{
	packed::SiegeDay& day = player.gcldDailyData;
	if (player.timesAllowed(EmVipRight::raids_siege_levels) <= 0 || !canSweepSiege(day, player.gcldRaidNum)) {
		return EMError::NOT_ENOUGH_BUY_TIME;
	}
	Goods all;
	Value fights = Value::list();
	for (int city = day.city; city < player.gcldRaidNum; ++city) {
		const Goods goods = dropsOf(player, city);
		all.insert(all.end(), goods.begin(), goods.end());
		fights.append(pack(goods));
	}
	if (const int refusal = player.trade({}, all)) {
		return refusal;
	}
	day.city = player.gcldRaidNum;
	return {{"rewardsList", fights}};
}

Reply openChest(Player& player, int chest)
{
	packed::State* const state = player.gcldGetRewards[chest];
	if (!state) {
		return EMError::INDEX_OUT_OF_RANGE;
	}
	const auto vip = player.design().getVip(player.vip);
	const int times = vip && isChestDoubled(*vip, chest) ? 2 : 1;
	return player.claim(state->state, isChestEarned(chest, player.gcldDailyData.city),
	                    {{.em_properties = EMProperties::MONEY, .count = 4 * chest * times},
	                     {.em_properties = EMProperties::COIN, .count = 5000 * chest * times}});
}

const Feature siege([](Answers& answer) {
	answer.eachDay([](Player& player) {
		player.gcldDailyData = {.city = 1};
		for (packed::State& chest : player.gcldGetRewards) {
			chest = {};
		}
		player.of<SiegeDefenders>() = {};
	});
	answer("loadGCLDcityDatas", loadCities);
	answer("startGCLDfight", startFight);
	answer("logGCLDfight", endSiege);
	answer("resetGCLDfight", reset);
	answer("raidGcldCitys", sweep);
	answer("receiveGcldReward", openChest);
});

} // namespace

} // namespace practice
