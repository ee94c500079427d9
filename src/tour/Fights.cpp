/*
 * Plays fights to their end and pictures them on the way, along with the choice of a card that
 * follows a victory. The fights run in real time, so the tour waits for their result layers with
 * generous limits. The last stop passes from the melee to a guild fight without going through the
 * city's menus.
 */
#include "kq/dm/LevelDM.h"
#include "kq/interact/InteractInfo.h"
#include "kq/model/PubModel.h"
#include "kq/scene/SceneManager.h"
#include "kq/vo/ItemVO.h"
#include "tour/Tour.h"

#include "host/ZKGameScene.h"

#include "engine/Events.h"

using engine::Value;

namespace {

// Shared by the fight and by the cards, whose rewards come from the same level.
constexpr int stage = 8;

const TourStop victory([](Tour& tour) {
	tour.play("lv30");
	tour.open("MissionMainLayer", stage);
	tour.wait(1);
	tour.tap("T_Btn_Attack_2");
	tour.waitForScene("SceneFight");
	tour.wait(12);
	tour.picture("SceneFight in the middle");
	tour.tap("T_Btn_Quit");
	tour.picture("SceneFight before a retreat");
	// Reports a defeat by hand, so the offer to revive can be pictured without losing the fight.
	// The tap below takes the offer, and the fight goes on to its result.
	engine::events().dispatch(GAME_OVER_LOSE);
	tour.wait(1.5);
	tour.picture("Relive");
	tour.tap("T_Btn_SpecialResurrection");
	constexpr double longest = 180;
	tour.waitFor("MissionResultLayer", longest);
	tour.wait(3);
	tour.picture("MissionResultLayer after a fight");
});

const TourStop cards([](Tour& tour) {
	tour.play("lv30");
	const auto row = PubModel::getInstance().getLevel(stage);
	// Hands over a packed list with just the first of the level's three-star drops. The level must
	// exist and have at least one such drop, since front needs a list that is not empty.
	tour.open("MissionChooseCardLayer", row, pack(std::vector{Rewards::decode(row->star3Drops).front()}));
	tour.wait(4);
	tour.picture("MissionChooseCardLayer face down");
	tour.tap("T_Panel_Card_2");
	tour.wait(4);
	tour.picture("MissionChooseCardLayer");
});

const TourStop crowds([](Tour& tour) {
	tour.play("lv60");
	tour.open("ActivityMeleeLayer");
	tour.wait(1);
	tour.picture("ActivityMeleeLayer after the end");
	// Sent only after the first picture, which shows the melee as ended.
	InteractInfo::getInstance().enterCouponCode("begin ACTIVITY_MELEE").send();
	tour.wait(1);
	tour.tap("T_Btn_RewardRules");
	tour.wait(1);
	tour.picture("ActivityMeleeRewardLayer");
	tour.tap("T_Bnt_Cancel");
	tour.wait(1);
	tour.tap("T_Btn_Refresh");
	tour.waitForScene("SceneChaosFight");
	tour.wait(1);
	// Switches to automatic play, as the tour gives no orders during the fight.
	tour.tap("T_Check_Auto");
	tour.wait(6);
	tour.picture("SceneChaosFight in the middle");
	constexpr double longest = 300;
	tour.waitFor("MeleeOverLayer", longest);
	tour.wait(3);
	tour.picture("MeleeOverLayer after a fight");
	// Taps a bare point to leave the result, instead of a named button.
	tour.tapAt({480, 320});
	tour.waitForScene("SceneMain");
	tour.wait(3);
	tour.picture("ActivityMeleeLayer after a fight");
	SceneManager::relpaceScene("SceneGuildFughtFight", 40, 10000000, 6000000);
	tour.waitForScene("SceneGuildFughtFight");
	tour.wait(6);
	tour.picture("SceneGuildFughtFight in the middle");
});

} // namespace
