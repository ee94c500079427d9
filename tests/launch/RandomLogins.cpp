// Random play of the sign-in: a player who taps and types anything, on a phone that fails, with servers that are down,
// cut connections or never reply. Whatever has happened, the player must get into the city once everything works again.
//
// The tests play a few runs. This plays ten thousand others, in an optimised build:
//
//	ninja -C build/play tests
//	RANDOM_LOGINS=10000 FIRST_SEED=1000 build/play/tests --gtest_brief=1 --gtest_filter='*RandomLogins*'
//
// A failure names its seed and the actions of the run.

#include "tests/Play.h"
#include "tests/Setting.h"

#include "kq/Start.h"
#include "kq/component/dialog/WaitingBar.h"
#include "kq/model/DataWarehouse.h"
#include "practice/HttpServer.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMPackage.h"

#include "host/Channels.h"
#include "host/Device.h"

#include "engine/Director.h"
#include "engine/EditBox.h"
#include "engine/Input.h"
#include "engine/Process.h"
#include "engine/Random.h"
#include "engine/Single.h"

#include <algorithm>

namespace {

constexpr int editions[] = {2, 3, 4, 5, 15, 1000, 2000};

class RandomLogin : public Play {
public:
	explicit RandomLogin(int seed);
	void TestBody() override {}

	void playAnything();
	// Whether the player can do something after a while, also if no server replies.
	bool hasAButton();
	bool reachesTheCity();

	std::string actions;

private:
	template <class T, std::size_t count>
	const T& anyOf(const T (&all)[count])
	{
		return all[random.whole(0, count - 1)];
	}
	bool isLikely(double chance) { return random.real() < chance; }
	void note(const std::string& action) { actions += action + "; "; }

	void act();
	void tapAnything();
	void disturbServer(practice::Server& disturbed);
	void disturbPhone();
	void repairEverything();
	bool isPlaying();
	void takeNextStep();
	void start() override;
	// A step can be interrupted, for example by a dialog.
	void complain(const std::string& what) override { note(what); }

	engine::Random random;
	// Some game servers run here.
	practice::Server otherServer;
	practice::HttpServer accountService;
	int steps = 0;
	int starts = 0;
};

RandomLogin::RandomLogin(int seed)
{
	random.seed(static_cast<std::uint64_t>(seed));
	edition = anyOf(editions);
	accountService.answers["/check"] = {R"({"account":"zhaoyun","pwd":"changban"})"};
	for (const int id : {114, 115, 127}) {
		server.elsewhere[id] = otherServer.port();
	}
	note("edition " + std::to_string(edition));
}

void RandomLogin::start()
{
	startGame({edition, server.address, server.port(), accountService.address("/check")});
}

void RandomLogin::playAnything()
{
	constexpr int stepsToTheCity = 15;
	constexpr int mostActions = 60;
	start();
	// The disturbances begin on the way to the login, there, or in the game.
	wait(random.real() * 6);
	for (auto left = random.whole(0, stepsToTheCity); left > 0; --left) {
		takeNextStep();
		wait(1);
	}
	for (auto left = random.whole(0, mostActions); left > 0 && !engine::process().ended(); --left) {
		act();
	}
}

bool RandomLogin::hasAButton()
{
	// A sign-in screen of another company may stay open for half a minute, and so may the request after it.
	constexpr double longestWait = 70;
	note("wait");
	pass(longestWait);
	return !WaitingBar::isUp();
}

void RandomLogin::act()
{
	if (isLikely(0.6)) {
		tapAnything();
	} else if (isLikely(0.3)) {
		const double seconds = isLikely(0.2) ? 35 : random.real() * 2;
		note("wait " + std::to_string(seconds));
		pass(seconds);
	} else if (isLikely(0.5)) {
		disturbServer(isLikely(0.3) ? otherServer : server);
	} else if (isLikely(0.7)) {
		disturbPhone();
	} else {
		note("back key");
		pressBack();
	}
}

// Adds the controls that a finger can reach, without the shades that only keep taps away from what is below.
void collectTappable(engine::Node& node, std::vector<engine::Node*>& found)
{
	if (engine::input().nodeAt(node.worldBounds().centre()) == &node && node.name != "Panel_Shade") {
		found.push_back(&node);
	}
	for (const engine::NodePtr& child : node.children()) {
		collectTappable(*child, found);
	}
}

void RandomLogin::tapAnything()
{
	std::vector<engine::Node*> controls;
	for (engine::Node* const root : engine::director().touchOrder()) {
		collectTappable(*root, controls);
	}
	if (controls.empty()) {
		return;
	}
	const engine::Node& control = *controls[static_cast<std::size_t>(random.whole(0, std::ssize(controls) - 1))];
	note("tap " + control.name);
	const engine::Point point = control.worldBounds().centre();
	engine::input().touch(engine::TouchPhase::Began, point);
	frames();
	if (isLikely(0.05)) {
		disturbServer(server);
		wait(0.5);
	}
	engine::input().touch(engine::TouchPhase::Ended, point);
	frames();
	if (auto* const box = dynamic_cast<engine::EditBox*>(engine::input().focus())) {
		const std::string text = anyOf({"liubei", "guanyu", "secret", "secret", "black", "white", "banned", ""});
		note("type " + text);
		box->setText(text);
	}
}

void RandomLogin::disturbServer(practice::Server& disturbed)
{
	const std::string name = &disturbed == &server ? "server" : "other server";
	switch (random.whole(0, 5)) {
	case 0: note(name + " off"); return disturbed.setOn(false);
	case 1: note(name + " silent"); return disturbed.setSilent(true);
	case 2:
		note(name + " cuts connections");
		return disturbed.disconnectClients(static_cast<std::size_t>(isLikely(0.5) ? 0 : random.whole(1, 500)));
	case 3: {
		const std::string request = anyOf({"loginAccount", "loginGuest", "regist", "loginAccountFacebook",
		                                   "bindingAccountFacebook", "loginAccountCeneral", "loginMethodTwo"});
		note(name + " refuses " + request);
		return disturbed.refuse(request, anyOf({EMError::FAILED, EMError::ACCOUNT_PWD_FAILED, EMError::BLACK_USER}));
	}
	default:
		note(name + " works");
		disturbed.setSilent(false);
		disturbed.setOn(true);
	}
}

void RandomLogin::disturbPhone()
{
	struct Disturbance {
		const char* name;
		void (*cause)();
	};
	constexpr Disturbance disturbances[] = {
	    {"sign-in screens stay open", [] { device().answerAfter = 1000; }},
	    {"QQ is cancelled", [] { device().nextSignIn = {.result = "UserCancel"}; }},
	    {"the publisher fails", [] { device().nextPublisherReport = R"({"pid":"","uid":"","code":"-2"})"; }},
	    {"Facebook fails", [] { SocialNetwork::script().code = 1; }},
	    {"the first aggregator fails", [] { StoreAgent::script().code = 5; }},
	    {"the second aggregator fails", [] { StoreHub::script().login = R"({"result":"fail"})"; }},
	    {"the store signs the player out", [] { engine::single<StoreHub>().say(R"({"result":"logout"})"); }},
	    {"the store changes the player", [] { engine::single<StoreHub>().say(R"({"result":"success"})"); }},
	    {"the publisher reports a player",
	     [] {
		     if (device().onPublisherReport) {
			     device().onPublisherReport(R"({"pid":"10","uid":"caocao","code":"0"})");
		     }
	     }},
	};
	const auto& [name, cause] = anyOf(disturbances);
	note(name);
	cause();
}

void RandomLogin::repairEverything()
{
	note("everything works");
	for (practice::Server* const each : {&server, &otherServer}) {
		each->setOn(true);
		each->setSilent(false);
	}
	device() = Device{.edition = edition, .onPublisherReport = device().onPublisherReport};
	StoreAgent::script() = {.present = edition == EMPackage::VANDREL};
	StoreHub::script() = {};
	SocialNetwork::script() = {};
}

// In the city, and the server knows it.
bool RandomLogin::isPlaying()
{
	const auto hasPlayer = [](const practice::Server& each) {
		return std::ranges::any_of(each.players, [](const auto& player) { return player->online(); });
	};
	return isInCity() && (hasPlayer(server) || hasPlayer(otherServer));
}

bool RandomLogin::reachesTheCity()
{
	constexpr int mostSteps = 200;
	repairEverything();
	// Now and then a game server stays down, and the player has to choose another one.
	if (isLikely(0.5)) {
		note("other server off");
		otherServer.setOn(false);
	}
	// Some paths end the client, such as a refused reconnection.
	while (steps < mostSteps && !isPlaying() && !engine::process().ended()) {
		++steps;
		takeNextStep();
		wait(1);
	}
	return steps < mostSteps;
}

// Does what a sensible player would do next.
void RandomLogin::takeNextStep()
{
	const auto tapIfShown = [this](const char* button) {
		const bool isShown = exists(button) && shown(button);
		if (isShown) {
			note("tap " + std::string(button));
			tap(button);
		}
		return isShown;
	};
	if (!DataWarehouse::getInstance().sceneLogin) {
		// Players in the game stay on their server and wait for it.
		otherServer.setOn(true);
	}
	if (WaitingBar::isUp()) {
		return;
	}
	if (!question().empty()) {
		tapIfShown(isLikely(0.5) && exists("T_Btn_Cancel") ? "T_Btn_Cancel" : "T_Btn_Commit");
	} else if (exists("MainScene_Announcement")) {
		tapIfShown("T_Btn_Cancel");
	} else if (exists("RoleName")) {
		tapIfShown(isLikely(0.5) ? "T_Btn_Random" : "T_Btn_longin");
	} else if (exists("T_Btn_longin")) {
		note("sign in");
		for (const char* const box : {"T_Lo_accountContainer", "T_Lo_passwardconfirmContainer"}) {
			if (exists(box)) {
				type(box, "zhangfei" + std::to_string(steps));
			}
		}
		tapIfShown("T_Btn_longin");
	} else if (exists("Panel_CurrentServer") && shown("Panel_CurrentServer")) {
		// If the game can't be entered, another server helps, or another account.
		switch (starts++ % 5) {
		case 1: note("choose another server"); return chooseServer("11区——20区", "15区 华容义释");
		case 3: tapIfShown("T_Btn_SwitchingAccount"); return;
		default: tapIfShown("T_Btn_login");
		}
	} else {
		constexpr const char* buttons[] = {"Button_VisitoreLogin", "Button_QQ",    "Button_Facebook", "T_Btn_login",
		                                   "T_Btn_Back",           "T_Btn_ReBack", "T_Btn_CreateRole"};
		std::ranges::any_of(buttons, tapIfShown);
	}
}

} // namespace

class RandomLogins : public testing::TestWithParam<int> {};

TEST_P(RandomLogins, EndInTheCity)
{
	RandomLogin run(GetParam());
	run.playAnything();
	// The other runs go on from the middle of a request.
	if (GetParam() % 2 == 0) {
		EXPECT_TRUE(run.hasAButton()) << run.actions;
	}
	EXPECT_TRUE(run.reachesTheCity()) << run.actions;
	run.TearDown();
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomLogins,
                         testing::Range(setting("FIRST_SEED", 1),
                                        setting("FIRST_SEED", 1) + setting("RANDOM_LOGINS", 20)));
