/*
 * Opens RechargeLayer twice in the same view; the two further arguments of the second call bring
 * up the gifts.
 */
#include "tour/Tour.h"

namespace {

const TourStop recharge([](Tour& tour) {
	tour.play("lv30");
	tour.wait(4);
	tour.open("RechargeLayer", "EM_VIEW_VIP");
	tour.wait(1);
	tour.picture("RechargeLayer with the privileges");
	tour.tap("T_Btn_Cancel");
	tour.wait(1);
	tour.open("RechargeLayer", "EM_VIEW_VIP", 1, true);
	tour.wait(1);
	tour.picture("RechargeLayer with gifts");
});

} // namespace
