/*
 * Pictures the main interface for accounts of different levels, then with news, running battles
 * and other window sizes. All four stops go through enter, and the last two push further state on
 * top of the account's own.
 */
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMChatType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Slot.h"

namespace {

// Names the picture after the account, so lv10 gives "MainUILayer of lv10".
void enter(Tour& tour, const char* account)
{
	tour.play(account);
	tour.wait(1.5);
	tour.picture(std::string("MainUILayer of ") + account);
}

const TourStop beginner([](Tour& tour) { enter(tour, "lv1"); });

const TourStop tenthLevel([](Tour& tour) { enter(tour, "lv10"); });

const TourStop news([](Tour& tour) {
	enter(tour, "lv30-busy");
	InteractUser& player = InteractUser::getInstance();
	player.pushChatMessage(engine::Value::record({{"em_chatType", EMChatType::WORLD},
	                                              {"send_user_name", "张翼德"},
	                                              {"msg", "燕人张翼德在此，谁敢与我决一死战？虎牢关下，等你来战！"}}));
	// With nothing worn, the helmet pushed next has no rival, which makes way for the tip to
	// change equipment.
	player.user->usedEquips = {};
	const packed::Slot helmet{{.em_properties = EMProperties::EQUIP, .id = 15, .quality = 3, .advance = 2}};
	// Puts the packed helmet at index 20 of the pack.
	player.pushUpdateItemByPackIndex(20, engine::Bytes{packed::write(helmet)});
	tour.wait(1);
	tour.picture("TipChangeEquip");
});

const TourStop battles([](Tour& tour) {
	enter(tour, "lv80-busy");
	InteractActivity& activities = InteractActivity::getInstance();
	activities.pushSynActivityStatus(EMActivity::ACTIVITY_BATTLE_CHANGAN, EMActivitystage::RUNNING, 500);
	activities.pushSynActivityStatus(EMActivity::ACTIVITY_BATTLE_STRIVE, EMActivitystage::COUNTDOWN, 300);
	tour.wait(2);
	tour.picture("FunctionOpenLayer");
	tour.wait(2);
	tour.tap("btnSocial");
	// The height stays at 640 and only the width changes, from a ratio of about 2.17 here to about
	// 1.33 below.
	tour.resize({1386, 640});
	tour.wait(1);
	tour.picture("MainUILayer in a wide window");
	tour.resize({853, 640});
	tour.wait(1);
	tour.picture("MainUILayer in a narrow window");
});

} // namespace
