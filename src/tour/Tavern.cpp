/*
 * Pictures the tavern through ten draws, and the end of a list in the shop.
 */
#include "kq/interact/InteractInfo.h"
#include "tour/Tour.h"

#include "engine/Lists.h"

namespace {

const TourStop tavern([](Tour& tour) {
	tour.play("lv60-busy");
	// Sent before BarLayer opens, with a wait in between, so that the changed chances are there
	// for the picture.
	InteractInfo::getInstance().enterCouponCode("begin RECRUIT_HERO_PROB_CHANGE").send();
	tour.wait(1);
	tour.open("BarLayer");
	tour.wait(0.5);
	tour.picture("BarLayer with better chances for some heroes");
	tour.tap("Panel_Critical/T_Btn_Recruit_3_0");
	tour.wait(2);
	tour.picture("BarLayer with flying cards");
	// Taps away each hero that is announced until the buttons are back. The limit of 200 steps of
	// 0.3 seconds ends the loop after a minute.
	for (int steps = 0; steps < 200 && !tour.shown("Panel_Btn_Container"); ++steps) {
		tour.wait(0.3);
		if (tour.exists("TipsRecruit_Hero") && tour.shown("T_Text_Congratuation")) {
			tour.tap("TipsRecruit_Hero/Panel_Shade");
		}
	}
	tour.wait(0.5);
	tour.picture("BarLayer after ten draws");
});

const TourStop exchange([](Tour& tour) {
	tour.play("lv60-busy");
	tour.open("ShopMainLayer", 2);
	tour.wait(1);
	// Throws if the control isn't a ScrollView.
	dynamic_cast<engine::ScrollView&>(tour.control("ScrollView_Items")).scrollToPercent(100);
	tour.wait(1);
	tour.picture("ShopMainLayer with what costs materials");
});

} // namespace
