/*
 * Logs in as lv30, sends six codes that open five activities and make one charge, then pictures
 * five pages of the two activity hubs. The codes come first, so that the pages are opened with the
 * activities already begun.
 */
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractInfo.h"
#include "tour/Tour.h"
#include "vtk/em/EMActivityViewType.h"

using View = EMActivityViewType;

namespace {

const TourStop activities([](Tour& tour) {
	tour.play("lv30");
	tour.wait(4);
	// The practice server takes commands as gift codes.
	for (const char* const code : {"begin BUY_TOTAL_MONEY", "begin CONSUME_MONEY", "begin GCLD_COIN_DOUBLE_REWARD",
	                               "begin MONEY_RECRUIT_DISCOUNT", "begin SUPER_MYSTERY_SHOP", "charge 5"}) {
		InteractInfo::getInstance().enterCouponCode(code).send();
		// The pause keeps the codes apart, about 3 in total for the six.
		tour.wait(0.5);
	}
	// Taps back after the picture, so the next call does not open its hub on top of this one.
	const auto show = [&tour](const char* hub, int em_activityViewType, const std::string& name) {
		tour.open(hub, em_activityViewType);
		tour.wait(1);
		tour.picture(name);
		tour.tap("T_Btn_Back");
		tour.wait(1);
	};
	show("ActicityMainLayer", View::ACTIVITY_TOTAL_MONEY, "ActicityMainLayer with a contest");
	show("ActicityMainLayer", View::GCLD_COIN_DOUBLE_REWARD, "ActicityMainLayer with a notice");
	show("FuliMainLayer", View::SUPER_MYSTERY_SHOP, "FuliMainLayer with the merchant");
	show("FuliMainLayer", View::LEVEL_PACKS, "FuliMainLayer with level packs");
	show("FuliMainLayer", View::EXPIRY_DATE_CODE, "FuliMainLayer with gift codes");
});

} // namespace
