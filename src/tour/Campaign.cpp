/*
 * Pictures the campaign map for a new account, then for an advanced one with the contents of a
 * chest.
 */
#include "kq/interact/Missions.h"
#include "tour/Tour.h"

namespace {

const TourStop campaign([](Tour& tour) {
	tour.play("lv1");
	tour.open("MissionMainLayer");
	tour.wait(1);
	tour.picture("MissionMainLayer at the beginning");
});

const TourStop chests([](Tour& tour) {
	tour.play("lv30");
	tour.open("MissionMainLayer");
	tour.wait(1);
	tour.picture("MissionMainLayer with chests");
	// The button's name holds the current copy, so copy 3 gives T_Btn_Chest_3_1.
	tour.tap("T_Btn_Chest_" + std::to_string(Utils::getCopyId()) + "_1");
	tour.wait(0.5);
	tour.picture("MissionRewardLayer");
});

} // namespace
