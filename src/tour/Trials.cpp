/*
 * Goes from DailymissionLayer to KillsHeroesLayer, chooses its last chapter there and ends at
 * DailyChooseLayer, all in one run.
 */
#include "tour/Tour.h"

namespace {

const TourStop trials([](Tour& tour) {
	tour.play("lv60");
	tour.open("DailymissionLayer");
	tour.wait(1);
	tour.picture("DailymissionLayer");
	tour.tap("T_Btn_CityDefend");
	tour.wait(1);
	tour.picture("KillsHeroesLayer");
	tour.tap("T_Btn_HeroKill_3");
	tour.wait(0.5);
	tour.picture("KillsHeroesLayer with the last chapter");
	tour.tap("T_Btn_Difficult_1");
	tour.wait(1);
	tour.picture("DailyChooseLayer");
});

} // namespace
