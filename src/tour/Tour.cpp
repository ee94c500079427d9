/*
 * Drives the client through its screens and keeps the results. Tour hands each picture to
 * Album::add, which turns logged mistakes into complaints and saves the picture under its name.
 * The album remembers the names, so showOtherScreens adds only what earlier stops haven't shown.
 * TourStop objects enter a common list from their constructors, before anything runs them.
 */
#include "tour/Tour.h"

#include "kq/scene/SceneManager.h"

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <algorithm>
#include <cstdio>
#include <utility>

Album::Album(std::filesystem::path folder, engine::Size size) : folder(std::move(folder)), size(size)
{
	std::error_code failure;
	std::filesystem::create_directories(this->folder, failure);
}

void Album::complain(const std::string& what)
{
	std::fprintf(stderr, "tour: %s\n", what.c_str());
	++complaints;
}

void Album::add(const std::string& name, engine::Studio& studio)
{
	// Emptying the list counts each mistake once, with the first picture after it. This comes
	// before the check of the name, so mistakes also count for pictures that aren't wanted.
	for (const std::string& mistake : std::exchange(engine::single<engine::Log>().mistakes, {})) {
		complain(name + ": " + mistake);
	}
	// As long as keepOnly has set no text, every name matches.
	if (name.find(wanted) == std::string::npos) {
		return;
	}
	if (!studio.save(folder / (name + ".png"))) {
		complain("could not save the picture of " + name);
	}
	pictures.insert(name);
}

Tour::Tour(Album& album, StartOptions options) : album(album), options(std::move(options)), studio(album.size) {}

void Tour::picture(const std::string& name)
{
	album.add(name, studio);
}

void Tour::showWayToCity()
{
	start();
	wait(1);
	picture("ScenePortrait");
	waitFor("LoadingUI");
	wait(1);
	picture("SceneLoading");
	waitFor("MainScene_Announcement");
	wait(0.5);
	picture("NoticeLayer");
	tap("T_Btn_Cancel");
	picture("SceneLogin");
	waitFor("T_Btn_longin");
	wait(0.5);
	picture("SwitchAccountLayer");
	tap("T_Btn_register");
	waitFor("T_reg_accountContainer");
	picture("RegisterLayer");
	// A new name on any server.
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
	waitForScene("SceneRole");
	wait(1);
	picture("SceneRole");
	tap("T_Btn_CreateRole");
	waitForScene("SceneNewbieFight");
	wait(8);
	picture("SceneNewbieFight");
	winFirstFight();
	wait(1);
	picture("RoleName");
	tap("T_Btn_longin");
	waitForScene("SceneMain");
	wait(1);
	picture("GuideNpcTalkLayer");
	// Follows the guide step by step for as long as its text box exists.
	while (exists("NewbieGuideUI_TextBox3")) {
		followGuideOnce();
	}
	wait(0.5);
	picture("GuideWidgetClickLayer");
}

void Tour::showOtherScreens(const std::string& only)
{
	play("lv60-busy");
	// The scenes come last, because the other screens are shown in the city.
	std::vector<screens::Registered> all = screens::all();
	// Being stable, this keeps the registered order within the screens and within the scenes.
	std::ranges::stable_partition(all, [](const auto& screen) { return !screen.name.starts_with("Scene"); });
	for (const screens::Registered& screen : all) {
		// The album compares whole names: "MorphLayer of a young player" doesn't keep MorphLayer
		// from being shown here.
		if (album.has(screen.name) || screen.name.find(only) == std::string::npos) {
			continue;
		}
		if (screen.name.starts_with("Scene")) {
			SceneManager::getInstance().replace(screen.name, screen.example());
			wait(4);
			picture(screen.name);
			continue;
		}
		const engine::NodePtr opened = screen.make(screen.example());
		open(opened);
		wait(1);
		picture(screen.name);
		// Takes the screen away before the next one opens on top of it. Scenes don't need this, as
		// each replaces the one before.
		opened->removeFromParent();
		frames();
	}
}

TourStop::TourStop(Show show, int edition, std::source_location place)
    : show(show), edition(edition), name(std::filesystem::path(place.file_name()).stem().string())
{
	// The list holds a copy, so later changes to this object wouldn't reach it.
	all().push_back(*this);
}

std::vector<TourStop>& TourStop::all()
{
	// Created at the first call, because stops in other files register during static
	// initialization, whose order between files isn't fixed.
	static std::vector<TourStop> stops;
	return stops;
}
