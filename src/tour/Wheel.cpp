/*
 * Turns the wheel once and then for all prizes. Each time it waits for the prizes themselves to
 * appear, and it taps them away before it goes on, since they cover the wheel.
 */
#include "tour/Tour.h"

namespace {

const TourStop wheel([](Tour& tour) {
	tour.play("lv60");
	tour.open("StyleTurnTableLayer");
	tour.wait(1);
	tour.picture("StyleTurnTableLayer");
	tour.tap("T_Btn_One");
	tour.wait(5);
	tour.picture("StyleTurnTableLayer while it turns");
	tour.waitFor("LayoutUi_GettingThings");
	tour.wait(2);
	tour.picture("StyleTurnTableLayer with a prize");
	tour.tap("T_Panel_HeroHead");
	tour.wait(0.5);
	tour.tap("T_Btn_All");
	tour.agree();
	tour.waitFor("LayoutUi_GettingThings");
	tour.wait(6);
	tour.picture("StyleTurnTableLayer with all prizes");
	tour.tap("T_Panel_HeroHead");
	tour.wait(0.5);
	tour.picture("StyleTurnTableLayer without prizes");
});

} // namespace
