/*
 * Pushes two alerts straight into InteractUser and pictures the banner of each twice, first alone
 * and then with a question dialog open.
 */
#include "kq/component/dialog/TipsWnd.h"
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

const TourStop banners([](Tour& tour) {
	tour.play("lv30");
	const auto show = [&tour](const std::string& name, int em_alertType, const char* player, int is_important) {
		InteractUser::getInstance().pushAlerts(em_alertType, player, EMDropLocation::BAR, EMProperties::HERO, 101, 4, 3,
		                                       is_important);
		tour.wait(0.5);
		tour.picture(name);
		TipsLayer::show({.text = LocaleGlobal::GAME_EXIT_COMFIRM});
		tour.wait(0.5);
		tour.picture(name + " above a question");
		// Closes the question, which would otherwise still be open in the next pictures.
		tour.tap("T_Btn_Cancel");
		// Gives the banner time to pass before the next alert is pushed.
		tour.wait(12);
	};
	show("NoticeShow", EMAlertType::GET_RARE_HERO, "南宫公明", 1000);
	show("NoticeShow with a long text", EMAlertType::NOTICE,
	     "各位主公：今晚子时服务器将进行例行维护，预计一个时辰。维护期间无法登录，请提前退出游戏。祝旗开得胜！", 1);
});

} // namespace
