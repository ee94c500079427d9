/*
 * Sells coins to a player, with amount and price depending on how often he has shaken the tree
 * that day. A new day sets the count back to 0.
 */
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/Activities.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/pub/PubDesignGlobal.h"

namespace practice {

namespace {

Reply shake(Player& player)
{
	int& times = player.shakeMoneyTreeTimes;
	const bool isDouble = isRunning(player.server, EMActivity::SHAKE_MOMNEY_DOUBLE_COIN);
	// The cast comes before the doubling, so a fraction is dropped first: 1000.9 would give 2000,
	// not 2001.
	const int coin =
	    (isDouble ? 2 : 1) * static_cast<int>(PubDesignGlobal::shake_money_tree_get_coin(player.level, times));
	if (const int refusal = player.buy({.count = times,
	                                    .most = player.timesAllowed(EmVipRight::buy_money_num),
	                                    .price = PubDesignGlobal::shake_money_tree_cost_money(times)},
	                                   {{.em_properties = EMProperties::COIN, .count = coin}})) {
		// A refused purchase doesn't count for the daily mission.
		return refusal;
	}
	player.count(EMDailyMission::CASH_COW);
	return {{"coin", coin}};
}

const Feature moneyTree([](Answers& answer) {
	answer.eachDay([](Player& player) { player.shakeMoneyTreeTimes = 0; });
	answer("shakeMoneyTree", shake);
});

} // namespace

} // namespace practice
