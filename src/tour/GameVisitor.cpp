/*
 * Drives the client by the names of its controls: wait until one exists, tap it or type into it,
 * then let some time pass. play takes the straight path of reachLogin, signIn and enterGame, which
 * must run in this order because each ends where the next begins. goOn looks at what is on the
 * screen again and again instead, so it can start in the middle.
 */
#include "tour/GameVisitor.h"

#include "kq/model/GuideHandler.h"

#include "engine/Director.h"
#include "engine/Widget.h"

void GameVisitor::reachLogin()
{
	start();
	waitFor("MainScene_Announcement");
	tap("T_Btn_Cancel");
}

void GameVisitor::signIn(const std::string& account, const std::string& password)
{
	waitFor("T_Btn_longin");
	type("T_Lo_accountContainer", account);
	type("T_Lo_passwardconfirmContainer", password);
	tap("T_Btn_longin");
	frames(3);
}

void GameVisitor::chooseServer(const std::string& area, const std::string& name)
{
	// An area such as 11 to 20 holds ten servers. The wait of 10 + 1 = 11 frames gives the list a
	// frame for each of them and one more before the name is looked up.
	constexpr int servers = 10;
	tap("Button_264");
	tapText(area);
	frames(servers + 1);
	tapText(name);
}

void GameVisitor::enterGame()
{
	waitFor("T_Btn_login");
	tap("T_Btn_login");
	waitFor("LoadingUIQuick");
	if (exists("SceneRole")) {
		createLord();
	}
	waitForScene("SceneMain");
	closeGreetings();
}

void GameVisitor::closeGreetings()
{
	constexpr std::pair<const char*, const char*> greetings[] = {
	    {"FuliMainLayer", "T_Btn_Back"}, {"FirstChargeTipsLayer", "Button_12"}, {"SevenDaysTipsLayer", "Button_12"}};
	wait(0.2); // until they have grown
	for (const auto& [screen, button] : greetings) {
		if (exists(screen)) {
			// The path names the screen too, because two of the greetings call their button
			// Button_12.
			tap(std::string(screen) + "/" + button);
			wait(0.5);
		}
	}
}

void GameVisitor::waitForScene(const std::string& scene)
{
	waitFor(scene);
	// The scene can exist while the loading screen still covers it. The wait ends after 600 frames
	// in either case.
	for (int frame = 0; frame < 600 && exists("LoadingUIQuick"); ++frame) {
		frames();
	}
}

void GameVisitor::createLord()
{
	waitForScene("SceneRole");
	tap("T_Btn_CreateRole");
	winFirstFight();
	tap("T_Btn_longin");
}

void GameVisitor::winFirstFight()
{
	// No taps are needed: the fight runs by itself, and RoleName shows that it is over. That takes
	// longer than other waits, hence the limit of its own.
	constexpr double longest = 180;
	waitFor("RoleName", longest);
	wait(0.5);
}

void GameVisitor::play(const std::string& account)
{
	reachLogin();
	signIn(account);
	enterGame();
}

void GameVisitor::goOn(const std::string& account)
{
	constexpr int maxSteps = 60;
	// Each round answers one thing and then waits, so the next round sees the result. The question
	// is looked for first, as isInCity stays false while one is open, even in the city.
	for (int steps = 0; steps < maxSteps && !isInCity(); ++steps) {
		if (!question().empty()) {
			agree();
		} else if (exists("MainScene_Announcement")) {
			tap("T_Btn_Cancel");
		} else if (exists("SceneRole")) {
			createLord();
		} else if (exists("T_Btn_longin")) {
			signIn(account);
		} else if (exists("Panel_CurrentServer") && shown("Panel_CurrentServer")) {
			tap("T_Btn_login");
		}
		wait(1);
	}
	// The loop also ends when its 60 rounds are used up, so success has to be checked again.
	if (!isInCity()) {
		complain("the player can't get into the city");
	}
}

bool GameVisitor::isInCity()
{
	return exists("SceneMain") && !exists("LoadingUIQuick") && question().empty();
}

void GameVisitor::followGuideOnce()
{
	if (exists("NewbieGuideUI_TextBox3")) {
		tap("NewbieGuideUI_TextBox3");
	} else if (exists("Panel_Finger") && shown("Panel_Finger")) {
		// The hand is only a pointer, so the tap goes to its position on the screen and not to a
		// control by name.
		tapAt(control("Panel_Finger").worldPosition());
	}
}

void GameVisitor::followGuide()
{
	// A round in which the guide shows neither text nor hand does nothing but wait, and the next
	// one looks again.
	while (GuideHandler::getInstance().isInGuide()) {
		followGuideOnce();
		wait(0.2);
	}
}

void GameVisitor::open(const engine::NodePtr& screen)
{
	constexpr int window = 98;
	engine::director().runningScene()->addChild(screen, window);
}

std::string GameVisitor::toast()
{
	return exists("T_Tips") ? text("T_Tips") : "";
}

std::string GameVisitor::question()
{
	return exists("Panel_TextBox/T_Text") ? text("Panel_TextBox/T_Text") : "";
}

void GameVisitor::agree()
{
	tap("T_Btn_Commit");
	wait(0.2);
}
