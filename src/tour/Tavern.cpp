#include "tour/Tour.h"

namespace {

const TourStop tavern([](Tour& tour) {
	tour.play("lv60-busy");
	tour.open("BarLayer");
	tour.wait(0.5);
	tour.tap("Panel_Critical/T_Btn_Recruit_3_0");
	tour.wait(2);
	tour.picture("BarLayer with flying cards");
	for (int steps = 0; steps < 200 && !tour.shown("Panel_Btn_Container"); ++steps) {
		tour.wait(0.3);
		if (tour.exists("TipsRecruit_Hero") && tour.shown("T_Text_Congratuation")) {
			tour.tap("TipsRecruit_Hero/Panel_Shade");
		}
	}
	tour.wait(0.5);
	tour.picture("BarLayer after ten draws");
});

} // namespace
