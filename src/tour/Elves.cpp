/*
 * Pictures the exploration screen with an elf, then the elves' own screen, first with the elves
 * and then with their chests.
 */
#include "tour/Tour.h"

namespace {

const TourStop elves([](Tour& tour) {
	tour.play("lv30-busy");
	tour.open("ExploreLayer");
	tour.wait(1);
	tour.picture("ExploreLayer with an elf");
	tour.open("SpriteLayer");
	tour.wait(1);
	tour.picture("SpriteLayer with elves");
	tour.tap("T_Btn_Reward");
	tour.wait(1);
	tour.picture("SpriteLayer with chests");
});

} // namespace
