/*
 * Three separate stops, which log in with accounts of their own. The first walks through one long
 * chain: rules, a challenge, the fight, its rewards, the records and the ranks. The other two
 * picture the arena of a newcomer and two shop units placed by hand.
 */
#include "kq/interact/InteractUser.h"
#include "kq/layer/arena/ArenaShopUnit.h"
#include "tour/Tour.h"

namespace {

const TourStop arena([](Tour& tour) {
	tour.play("lv60-busy");
	tour.open("ArenaLayer");
	tour.wait(1);
	tour.picture("ArenaLayer");
	tour.tap("T_Btn_RewardRules");
	tour.wait(1);
	tour.picture("ArenaRewardDetialLayer");
	tour.tap("ArenaRewardDetialLayer/T_Bnt_Cancel");
	tour.wait(0.5);
	tour.tap("T_Btn_Challenge_4");
	tour.waitForScene("ScenePvpFight");
	tour.wait(2);
	tour.picture("ScenePvpFight");
	// The fight is left to run to its end, so this wait gets its own limit of 300.
	tour.waitFor("MissionResultLayer", 300);
	tour.wait(3);
	tour.tapAt({20, 20});
	tour.waitForScene("SceneMain");
	// The rewards are awaited only once the main scene is back.
	tour.waitFor("showRewardsLayer");
	tour.wait(1);
	tour.picture("showRewardsLayer");
	tour.tap("showRewardsLayer/T_Btn_Commit");
	tour.wait(0.5);
	tour.picture("ArenaLayer after a victory");
	tour.tap("T_Btn_Record");
	tour.wait(1);
	tour.picture("ArenaResultLayer");
	tour.tap("ArenaResultLayer/T_Bnt_Cancel_1");
	tour.wait(0.5);
	tour.tap("T_Btn_Billboard");
	tour.wait(1);
	tour.picture("ArenaRankLayer");
	tour.tap("T_CompetitorContainer/Panel_RankUnit");
	tour.wait(0.5);
	tour.picture("ArenaRankLayer with the best lord");
});

const TourStop newcomer([](Tour& tour) {
	tour.play("lv12");
	tour.open("ArenaLayer");
	tour.wait(1);
	tour.picture("ArenaLayer of a newcomer");
});

const TourStop costumes([](Tour& tour) {
	tour.play("lv60");
	for (const int place : {1, 3}) {
		const auto cell = engine::make<ArenaShopUnit>(place);
		// Place 1 lands at x = 220 and place 3 at x = 500, on the same height.
		cell->setPosition({80.0 + 140 * place, 120});
		tour.open(cell);
	}
	tour.wait(0.5);
	tour.picture("ArenaShopUnit");
});

} // namespace
