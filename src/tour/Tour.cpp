#include "tour/Tour.h"

#include "kq/component/TipCommon.h"
#include "kq/component/TipsWnd.h"
#include "kq/component/WaitingBar.h"
#include "kq/util/Screens.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Device.h"

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/sample/SampleScene.h"

#include <cstdio>
#include <utility>

Tour::Tour(std::filesystem::path folder) : folder(std::move(folder))
{
	std::error_code failure;
	std::filesystem::create_directories(this->folder, failure);
}

void Tour::complain(const std::string& what)
{
	std::fprintf(stderr, "tour: %s\n", what.c_str());
	wentWell = false;
}

void Tour::picture(const std::string& name)
{
	for (const std::string& mistake : std::exchange(engine::single<engine::Log>().mistakes, {})) {
		complain(name + ": " + mistake);
	}
	if (studio.save(folder / (name + ".png"))) {
		++pictures;
	} else {
		complain("no picture of " + name);
	}
}

bool Tour::walk()
{
	roadToTheCity();
	dialogs();
	screensOfTheCity();
	engine::director().replaceScene(engine::sampleScene());
	wait(1);
	picture("Sample");
	std::printf("%d pictures in %s\n", pictures, folder.c_str());
	return wentWell;
}

bool Tour::showDoors()
{
	waitFor("LoginUI_MainNew");
	wait(1);
	if (exists("MainScene_Announcement")) {
		tap("T_Btn_Cancel");
		wait(1);
	}
	if (exists("LoginUI_TX")) {
		picture("LoginUI_TX");
		tap("Button_QQ");
		wait(3);
		picture("LoginLayer with a name");
	} else {
		picture("LoginUI_FB&Tourists");
		tap("Button_VisitoreLogin");
		wait(1);
		tap("T_Btn_SwitchingAccount");
		picture("LoginUI_Facebook");
	}
	return wentWell;
}

bool Tour::showLauncher()
{
	// Stays at this count.
	device().unpacked = {3266};
	waitFor("LoginUI_Loading");
	wait(1);
	picture("SceneLauncher");
	return wentWell;
}

void Tour::roadToTheCity()
{
	wait(1);
	picture("ScenePortrait");
	waitFor("LoadingUI");
	wait(1);
	picture("SceneLoading");
	waitFor("MainScene_Announcement");
	wait(0.5);
	picture("NoticeLayer");
	tap("T_Btn_Cancel");
	waitFor("T_Btn_longin");
	wait(0.5);
	picture("SwitchAccountLayer");
	tap("T_Btn_register");
	waitFor("T_reg_accountContainer");
	picture("RegisterLayer");
	// Somebody whom no server knows yet.
	type("T_reg_accountContainer", "tour" + std::to_string(engine::deviceClock().now()).substr(2));
	type("T_reg_passwardContainer", "taoyuan");
	type("T_reg_PasswordsConfirm", "taoyuan");
	tap("T_Btn_register");
	waitFor("T_Btn_login");
	wait(1.5);
	picture("LoginLayer");
	tap("Button_264");
	waitFor("T_ScrollView_ServerDetail");
	wait(0.5);
	picture("ServicesLayer");
	tap("T_Btn_Back");
	tap("T_Btn_login");
	waitFor("LoadingUIQuick");
	wait(1);
	picture("SceneLoadingWithTip");
	wait(3);
	picture("SceneMain");
}

void Tour::dialogs()
{
	const auto dialog = [this](const char* name, const char* button) {
		wait(0.3);
		picture(name);
		tap(button);
		wait(0.3);
	};
	TipsLayer::show({.title = LocaleGlobal::GAME_EXIT, .text = LocaleGlobal::GAME_EXIT_COMFIRM});
	dialog("TipsLayer", "T_Btn_Cancel");
	TipsWndSingle::show({.text = LocaleGlobal::ConnectFail});
	dialog("TipsWndSingle", "T_Btn_Commit");
	TipsBuyWnd::show(
	    {.title = LocaleGlobal::tip_buy_times, .text = LocaleGlobal::tip_buy_times_new(50, 1), .amount = "50"});
	dialog("TipsBuyWnd", "T_Btn_Commit");
	TipBuyMoneyWnd::show({.text = LocaleGlobal::tip_buy_style_refresh(200), .amount = "200"});
	dialog("TipBuyMoneyWnd", "Btn_Buy");
	showCommonTip(LocaleGlobal::register_success);
	wait(0.4);
	picture("TipCommon");
	wait(1);
	WaitingBar::create();
	wait(1);
	picture("WaitingBar");
	WaitingBar::CloseWaiting();
}

void Tour::screensOfTheCity()
{
	constexpr int window = 98;
	for (const screens::Registered& screen : screens::all()) {
		if (screen.example) {
			const engine::NodePtr opened = screen.make(screen.example());
			engine::director().runningScene()->addChild(opened, window);
			wait(1);
			picture(screen.name);
			opened->removeFromParent();
			frames();
		}
	}
}
