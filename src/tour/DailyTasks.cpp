/*
 * Opens the daily tasks of a busy account and pictures them, then the first chest.
 */
#include "tour/Tour.h"

namespace {

const TourStop dailyTasks([](Tour& tour) {
	tour.play("lv60-busy");
	tour.open("DailyTaskLayer");
	tour.wait(0.5);
	tour.picture("DailyTaskLayer");
	tour.tap("T_Btn_Chest_1");
	tour.wait(0.5);
	tour.picture("Chest of daily tasks");
});

} // namespace
