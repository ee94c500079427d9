#include "tests/Play.h"

#include "kq/Start.h"

#include "engine/Director.h"
#include "engine/Files.h"

using engine::director;

Play::Play(int edition, std::filesystem::path folder)
    : Screen({.application = "app", .writable = std::move(folder)}), edition(edition)
{
	// Screens can be opened before the client has started.
	engine::files().addSearchPath("res");
}

void Play::start()
{
	startGame({edition, server.address, server.port()});
}

void Play::reachLogin()
{
	start();
	waitFor("MainScene_Announcement");
	tap("T_Btn_Cancel");
}

void Play::signIn(const std::string& account, const std::string& password)
{
	waitFor("T_Btn_longin");
	type("T_Lo_accountContainer", account);
	type("T_Lo_passwardconfirmContainer", password);
	tap("T_Btn_longin");
	frames(3);
}

void Play::chooseServer(const std::string& area, const std::string& name)
{
	constexpr int servers = 10;
	tap("Button_264");
	tapText(area);
	frames(servers + 1);
	tapText(name);
}

void Play::enterGame()
{
	waitFor("T_Btn_login");
	tap("T_Btn_login");
	waitFor("SceneMain");
}

void Play::play(const std::string& account)
{
	reachLogin();
	signIn(account);
	enterGame();
}

void Play::goOn(const std::string& account)
{
	constexpr int patience = 60;
	for (int steps = 0; steps < patience && !isInCity(); ++steps) {
		if (!question().empty()) {
			agree();
		} else if (exists("MainScene_Announcement")) {
			tap("T_Btn_Cancel");
		} else if (exists("T_Btn_longin")) {
			signIn(account);
		} else if (exists("Panel_CurrentServer") && shown("Panel_CurrentServer")) {
			tap("T_Btn_login");
		}
		wait(1);
	}
	EXPECT_TRUE(isInCity());
}

bool Play::isInCity()
{
	return exists("SceneMain") && !exists("LoadingUIQuick") && question().empty();
}

void Play::show(const engine::NodePtr& screen)
{
	constexpr int window = 98;
	director().runningScene()->addChild(screen, window);
}

void Play::pass(double seconds)
{
	constexpr double step = 0.1;
	for (double passed = 0; passed < seconds - step / 2; passed += step) {
		running.frame(step);
	}
}

std::string Play::toast()
{
	return exists("T_Tips") ? text("T_Tips") : "";
}

std::string Play::question()
{
	return exists("Panel_TextBox/T_Text") ? text("Panel_TextBox/T_Text") : "";
}

void Play::agree()
{
	tap("T_Btn_Commit");
	wait(0.2);
}
