/*
 * Four stops picture the same layer in different states. Three of them rely on what their accounts
 * already hold, while the third changes the user's data before it opens the layer. The last one
 * works through the rooms step by step.
 */
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"

#include "vtk/em/EMHeroQuality.h"
#include "vtk/packed/Beauty.h"

namespace {

const TourStop first([](Tour& tour) {
	tour.play("lv10-busy");
	tour.open("BeautyMainLayer");
	tour.wait(1);
	tour.picture("BeautyMainLayer with a beauty to summon");
});

const TourStop young([](Tour& tour) {
	tour.play("lv16");
	tour.open("BeautyMainLayer");
	tour.wait(1);
	tour.picture("BeautyMainLayer with few beauties");
});

const TourStop finished([](Tour& tour) {
	tour.play("lv60");
	// The beauties are kept packed in the user's data. The loop changes an unpacked list, which
	// counts only once it is packed and stored again, and that has to happen before the layer
	// opens.
	auto beauties = unpack<packed::Beauty>(InteractUser::getInstance().user->beauty);
	for (packed::Beauty& beauty : beauties) {
		beauty.em_heroQuality = EMHeroQuality::ORANGE_2;
		beauty.lingerTimes = 400;
	}
	InteractUser::getInstance().user->beauty = pack(beauties);
	tour.open("BeautyMainLayer");
	tour.wait(1);
	tour.picture("BeautyMainLayer with everything reached");
});

const TourStop rooms([](Tour& tour) {
	tour.play("lv30-busy");
	tour.open("BeautyMainLayer");
	tour.wait(1);
	tour.tap("T_Btn_Reward");
	tour.wait(0.5);
	tour.picture("BeautyMainLayer with a room that is ready");
	tour.tap("T_Btn_3");
	tour.wait(0.3);
	tour.picture("BeautyMainLayer with a locked room");
	tour.tap("T_Btn_2");
	tour.wait(0.3);
	tour.picture("BeautyMainLayer with an empty room");
	// From here the empty room is filled: choose a beauty, commit, pick a time, commit again. The
	// busy room in the last picture depends on all of these taps.
	tour.tap("T_Btn_Add_Enchantress_1");
	tour.wait(0.5);
	tour.tap("T_HeroList_Container/Panel_Item");
	tour.wait(0.2);
	tour.picture("BeautyMainLayer while beauties are chosen");
	tour.tap("T_Btn_Commit");
	tour.wait(1);
	tour.tap("T_Btn_Time_3");
	tour.tap("Item_2");
	tour.picture("BeautyTimeLayer for yuanbao");
	tour.tap("EnchantressUI_TimeChoose/T_Btn_Commit");
	tour.wait(1);
	tour.picture("BeautyMainLayer with a busy room");
});

} // namespace
