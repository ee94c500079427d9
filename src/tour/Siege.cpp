/*
 * Two stops tap their way through SeigeLayer, each with a player of its own. The first pictures
 * the list, a city, the rewards and a raid after a reset, and the second starts a fight and
 * pictures it six seconds after its scene appears.
 */
#include "tour/Tour.h"

namespace {

const TourStop siege([](Tour& tour) {
	tour.play("lv90-busy");
	tour.open("SeigeLayer");
	tour.wait(2);
	tour.picture("SeigeLayer");
	tour.tap("T_Panel_City_4/T_Btn_Main");
	tour.wait(0.5);
	tour.picture("SeigeOpenLayer");
	tour.tap("SeigeOpenLayer/T_Btn_Back");
	tour.tap("T_Panel_SpecialEffects_3");
	tour.wait(2);
	tour.picture("SeigeRewardLayer");
	tour.tap("T_Btn_RewardAll");
	tour.wait(1);
	tour.tap("T_Btn_Reset");
	tour.agree();
	tour.tap("Btn_Sweeping");
	tour.wait(4);
	tour.picture("RaidShow");
});

const TourStop duel([](Tour& tour) {
	tour.play("lv60-busy");
	tour.open("SeigeLayer");
	tour.wait(1);
	tour.tap("T_Panel_City_4/T_Btn_Main");
	tour.wait(0.5);
	tour.tap("T_Btn_Fight");
	tour.waitForScene("SceneSeigeFight");
	tour.wait(6);
	tour.picture("SceneSeigeFight in the middle");
});

} // namespace
