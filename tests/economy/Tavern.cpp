/*
 * Recruits heroes, first with yuanbao, then with the single draws whose waiting time is over, and
 * at last takes heroes whose price in total recruiting money has been passed.
 */
#include "practice/answers/Activities.h"
#include "tests/economy/Life.h"

#include "kq/dm/SlotsBlessDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMRecruit.h"
#include "vtk/packed/HeroId.h"
#include "vtk/pub/PubDesign.h"

namespace {

const DailyHabit habit("tavern", [](Life& life) {
	const practice::Player& lord = life.lord();
	if (!life.isOpen(EMFunction::bar)) {
		return;
	}
	// He needs heroes for the campaign. Later he waits for the days on which they cost less.
	const bool isCheap = practice::isRunning(lord.server, EMActivity::MONEY_RECRUIT_DISCOUNT);
	// The price is checked again before each draw, and a refused one ends the loop.
	while ((isCheap || !life.hasWonCampaign()) && life.yuanbaoToSpare() >= PubDesign::MONEY_RAFFLE_TEN_COST &&
	       life.does("recruit", {EMRecruit::MONEY_TEN}, 10)) {
	}
	if (lord.heroGet2Time <= lord.server.now()) {
		life.does("recruit", {EMRecruit::MONEY_ONE}, 5);
	}
	const bool isFree =
	    lord.heroGet1Time <= lord.server.now() && lord.coinRaffleTodayTimes < PubDesign::COIN_RAFFLE_FREE_TIMES;
	// Without a free draw he still makes one a day.
	if (isFree || life.isFirstToday("tavern")) {
		life.does("recruit", {EMRecruit::COIN_ONE}, 5);
	}
	for (const auto& row : life.design().getSlotsBless()) {
		const int hero = row->creature_id;
		// Each blessed hero is taken once, as the record lists those already drawn.
		if (lord.recruitTotalMoney > row->slots_money &&
		    std::ranges::count(lord.drawBlessHeroRecord, hero, &packed::HeroId::id) == 0) {
			life.does("drawHeroByBless", {hero}, 5);
		}
	}
});

} // namespace
