/*
 * Pictures starSpriteMainLayer twice, before and after a tap on Panel_Shade puts the new level
 * away.
 */
#include "tour/Tour.h"

namespace {

const TourStop starSpirit([](Tour& tour) {
	tour.play("lv60");
	tour.open("starSpriteMainLayer");
	tour.wait(3);
	tour.picture("starSpriteMainLayer with a new level");
	tour.tap("Panel_Shade");
	tour.wait(0.5);
	tour.picture("starSpriteMainLayer");
});

} // namespace
