/*
 * Plays the siege as a daily habit: it asks for the cities, starts a fight, plays it with the hit
 * points that are left, and reports the outcome before it looks at the chests. The player's record
 * is brought up to date first, since his hit points and properties are computed without being
 * given a player.
 */
#include "tests/economy/Life.h"

#include "host/FightSetup.h"
#include "kq/dm/SeigeLevelDM.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/siege/Siege.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Duelists.h"
#include "vtk/dp/GCLDCityData.h"

#include <cmath>

using engine::Value;

namespace {

// He takes one city after the other until he is beaten.
const DailyHabit habit("siege", [](Life& life) {
	practice::Player& lord = life.lord();
	const int city = lord.gcldDailyData.city;
	if (!life.isOpen(EMFunction::seige) || city > life.design().getAllSeigeLevels().size() ||
	    lord.gcldDailyData.failures > 0) {
		return;
	}
	const auto cities = life.ask("loadGCLDcityDatas", {}, 0);
	const auto started = life.ask("startGCLDfight", {city, 1, 1});
	if (!cities || !started) {
		return;
	}
	life.updateRecord();
	const SiegeHp hp = SiegeHp::ofPlayer();
	ZKGameScene::Role own{RoleProp::getRoleProperties(), RoleProp::getPartners()};
	setHp(own, hp.maximum);
	const ZKGameScene::Role opponent = opponentFrom(GCLDCityData((*cities)["gcldCityDatas"][city]));
	const auto result = life.fight(
	    "siege", {.own = troopOf(own.record, own.partners), .waves = {troopOf(opponent.record, opponent.partners)}},
	    hp.left);
	// The result holds a share of the maximum, and a defeat counts as 0. With a maximum of 1000
	// and a share of 0.2555, 255 points are left, reported as 25.5 percent.
	const double left = std::floor(result.won ? result.hp * hp.maximum : 0);
	life.does("logGCLDfight", {city, left, std::floor(hp.maximum), result.won, result.time, result.combo,
	                           100 * left / hp.maximum, result.won ? (*started)["rewards"] : Value(), ""});
	for (int chest = 1; chest <= lord.gcldGetRewards.size(); ++chest) {
		// Chest 1 needs a city above 3 and chest 2 one above 6.
		if (lord.gcldGetRewards[chest]->state == 0 && lord.gcldDailyData.city > 3 * chest) {
			life.does("receiveGcldReward", {chest});
		}
	}
});

} // namespace
