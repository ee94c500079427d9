/*
 * Pictures a stage for a beginner and, for a stronger player, the elite stages and a raid.
 */
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"

namespace {

const TourStop beginner([](Tour& tour) {
	tour.play("lv3");
	tour.open("MissionOpenLayer", 3);
	tour.wait(0.5);
	tour.picture("MissionOpenLayer of a beginner");
});

const TourStop sweep([](Tour& tour) {
	tour.play("lv30");
	User& user = *InteractUser::getInstance().user;
	// Changes only the client's copy of the progress, and does so before the layer opens.
	user.eliteCopyId = user.copyId;
	tour.open("EliteMissionMainLayer");
	tour.wait(1);
	tour.picture("EliteMissionMainLayer with a locked stage");
	tour.open("MissionOpenLayer", 1);
	tour.tap("T_Btn_Clear");
	tour.wait(2);
	tour.picture("RaidShow");
});

} // namespace
