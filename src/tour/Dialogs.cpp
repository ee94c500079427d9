/*
 * Pictures the shared building blocks of the interface: dialogs, the title bar, the change of
 * fight value and the rich labels. Stops that need a player's data log in with play, while the
 * labels and the sample only call start and put a scene of their own in place. The dialogs are
 * shown one after another, and closed before the next.
 */
#include "kq/component/dialog/NewTipsWnd.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/dialog/WaitingBar.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/RichLabel.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/hub/Colors.h"
#include "tour/Tour.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/StarSpirit.h"

#include "engine/Director.h"
#include "engine/sample/SampleScene.h"

namespace {

const TourStop dialogs([](Tour& tour) {
	tour.play();
	tour.wait(4);
	// Pictures the dialog that is already open, then taps the button that closes it. The caller
	// shows the dialog right before.
	const auto dialog = [&tour](const char* name, const char* button) {
		tour.wait(0.3);
		tour.picture(name);
		tour.tap(button);
		tour.wait(0.3);
	};
	TipsLayer::show({.title = LocaleGlobal::GAME_EXIT, .text = LocaleGlobal::GAME_EXIT_COMFIRM});
	dialog("TipsLayer", "T_Btn_Cancel");
	TipsWndSingle::show({.text = LocaleGlobal::ConnectFail});
	dialog("TipsWndSingle", "T_Btn_Commit");
	// The price appears twice, in the text and as the amount, and the two have to agree: 50 here
	// and 200 in the next dialog.
	TipsBuyWnd::show(
	    {.title = LocaleGlobal::tip_buy_times, .text = LocaleGlobal::tip_buy_times_new(50, 1), .amount = "50"});
	dialog("TipsBuyWnd", "T_Btn_Commit");
	TipBuyMoneyWnd::show({.text = LocaleGlobal::tip_buy_style_refresh(200), .amount = "200"});
	dialog("TipBuyMoneyWnd", "Btn_Buy");
	NewTipsWnd::show(EmVipRight::buy_life_num, nullptr);
	dialog("NewTipsWnd", "T_Btn_Cancel");
	// This tip has no button to tap, so it is pictured directly and then given time to go.
	showCommonTip(LocaleGlobal::register_success);
	tour.wait(0.4);
	tour.picture("TipCommon");
	tour.wait(1);
	// Comes last because nothing here takes the waiting bar away again.
	WaitingBar::create();
	tour.wait(1);
	tour.picture("WaitingBar");
});

const TourStop titleBars([](Tour& tour) {
	tour.play("lv60-busy");
	// An empty layer serves as the screen, so the picture shows the title bar with nothing of its
	// own beneath it.
	const auto screen = engine::make<engine::Layer>();
	CommonTitleLayer::addTo(*screen, {.title = LocaleGlobal::getFunctionName(EMFunction::pvp)});
	tour.open(screen);
	tour.wait(0.5);
	tour.picture("CommonTitleLayer");
});

const TourStop fightValue([](Tour& tour) {
	tour.play("lv60-busy");
	// The pushed list holds a single spirit at level 10, and the change it makes to the fight
	// value is what the picture shows.
	InteractUser::getInstance().pushUpdateStarSpirit(pack(std::vector<packed::StarSpirit>{{.id = 1, .level = 10}}));
	tour.wait(0.5);
	tour.picture("BattleChange");
});

const TourStop labels([](Tour& tour) {
	tour.start();
	const auto scene = engine::make<engine::Scene>();
	engine::director().replaceScene(scene);
	// Returns the label, so that the caller can animate it. The same five parts are used at both
	// heights, and only the two names have a colour of their own.
	const auto add = [&scene](double y) {
		const auto label = RichLabel::create({.fontSize = 25, .dimensions = {560, 0}});
		label->setElements({{"恭喜"},
		                    {"曹操", Colors::ColorYellow},
		                    {"在虎牢关获得了"},
		                    {"青龙偃月刀", Colors::ColorOrange},
		                    {"，天下英雄无不羡慕！（第3名）"}});
		label->setPosition({200, y});
		scene->addChild(label);
		return label;
	};
	add(420);
	add(300)->playFadeInAnim();
	// Long enough for the second label to be caught after its fade has started, beside the first,
	// which stands still.
	tour.wait(1.2);
	tour.picture("RichLabel");
});

const TourStop sample([](Tour& tour) {
	tour.start();
	engine::director().replaceScene(engine::sampleScene());
	tour.wait(1);
	tour.picture("Sample");
});

} // namespace
