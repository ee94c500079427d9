/*
 * Shakes the money tree once and takes a picture while it moves.
 */
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"

namespace {

const TourStop moneyTree([](Tour& tour) {
	tour.play("lv30");
	tour.open("CashCowLayer");
	tour.wait(0.5);
	tour.picture("CashCowLayer");
	tour.tap("Btn_Shake_2");
	tour.wait(0.7);
	tour.picture("CashCowLayer while it is shaken");
	// Sets the number of shakes directly, which saves tapping until none are left.
	InteractUser::getInstance().pushUpdateShakeMoneyTreeTimes(20);
	tour.wait(1.5);
	tour.picture("CashCowLayer without more times");
});

} // namespace
