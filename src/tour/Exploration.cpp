/*
 * Pictures what happens when a player without energy tries to explore.
 */
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"

namespace {

const TourStop energy([](Tour& tour) {
	tour.play("lv30");
	tour.open("NewExploreLayer");
	tour.wait(1);
	// Empties the energy while the layer is already open, before the button is tapped.
	InteractUser::getInstance().pushUpdateEnergy(0, 600);
	tour.wait(1);
	tour.tap("T_Btn_Explore");
	tour.wait(1);
	tour.picture("NewExploreLayer without energy");
});

} // namespace
