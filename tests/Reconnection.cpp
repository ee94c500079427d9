/*
 * Tests what becomes of the game when its connection breaks: at each stage from loading to the
 * city, after missed heartbeats, with a request under way, and when the next login is refused or
 * falls on a new day. The tests cut the line by switching the server off, silencing it or
 * disconnecting its clients. Line then waits for the question that tells the player, and agree()
 * answers it, so waitUntilLost() has to come before agree(). Time passes only in the frames that
 * the tests run.
 */
#include "tests/Play.h"

#include "kq/component/WaitingBar.h"
#include "kq/interact/InteractPve.h"
#include "kq/layer/Layer.h"
#include "kq/model/DataWarehouse.h"
#include "kq/util/SceneManager.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Process.h"

namespace {

// What the player notices of the line to the servers: nothing, until it breaks.
class Line : public Play {
public:
	// Goes by the question on the screen and not by the connection: once the question is answered
	// this is false, even if the server is still off.
	bool isLost() { return question() == LocaleGlobal::ConnectFail; }

	void waitUntilLost()
	{
		for (int tenths = 0; tenths < 100 && !isLost(); ++tenths) {
			wait(0.1);
		}
		EXPECT_TRUE(isLost());
		// Whatever request was under way, its waiting bar must not outlast the line.
		EXPECT_FALSE(WaitingBar::isUp());
	}
};

// A place on the road, and how the player gets there.
struct Station {
	const char* name;
	// A plain function pointer, so the lambdas in the list of stations can't capture anything.
	void (*arrive)(Line& player);
};

// GoogleTest finds this operator through the type of its argument and prints the station's name
// when a test fails.
std::ostream& operator<<(std::ostream& out, const Station& station)
{
	return out << station.name;
}

class EveryStation : public Line, public testing::WithParamInterface<Station> {};

void reachStart(Line& player)
{
	player.reachLogin();
	player.signIn("liubei");
	player.waitFor("T_Btn_login");
}

} // namespace

TEST_P(EveryStation, ALostLineIsToldAndThePlayerGoesOn)
{
	GetParam().arrive(*this);
	server.setOn(false);
	waitUntilLost();
	// Trying again at once is of no use.
	agree();
	waitUntilLost();
	// Some stations leave the server silent. Without this, goOn() would wait there for replies
	// that don't come.
	server.setSilent(false);
	server.setOn(true);
	goOn();
	// One check fits all stations because each of them ends with the account liubei, whether it
	// signs in or registers.
	EXPECT_TRUE(server.player("liubei").online());
	EXPECT_EQ(question(), "");
}

INSTANTIATE_TEST_SUITE_P(All, EveryStation,
                         testing::Values(Station{"while the client loads", [](Line& player) { player.start(); }},
                                         Station{"the news",
                                                 [](Line& player) {
	                                                 player.start();
	                                                 player.waitFor("MainScene_Announcement");
                                                 }},
                                         Station{"the form for accounts",
                                                 [](Line& player) {
	                                                 player.reachLogin();
	                                                 player.waitFor("T_Btn_longin");
                                                 }},
                                         Station{"signing in",
                                                 [](Line& player) {
	                                                 player.reachLogin();
	                                                 // Silenced before the request goes out, so that the
	                                                 // line breaks while its answer is outstanding.
	                                                 player.server.setSilent(true);
	                                                 player.signIn("liubei");
                                                 }},
                                         Station{"a new account",
                                                 [](Line& player) {
	                                                 player.reachLogin();
	                                                 player.waitFor("T_Btn_longin");
	                                                 player.tap("T_Btn_register");
	                                                 player.type("T_reg_accountContainer", "liubei");
	                                                 player.type("T_reg_passwardContainer", "secret");
	                                                 player.type("T_reg_PasswordsConfirm", "secret");
	                                                 player.server.setSilent(true);
	                                                 // The same name again: the first tap leads to the
	                                                 // form for a new account, this one sends it.
	                                                 player.tap("T_Btn_register");
                                                 }},
                                         Station{"the start button", reachStart},
                                         Station{"the list of servers",
                                                 [](Line& player) {
	                                                 reachStart(player);
	                                                 player.tap("Button_264");
                                                 }},
                                         Station{"coming in",
                                                 [](Line& player) {
	                                                 reachStart(player);
	                                                 player.server.setSilent(true);
	                                                 player.tap("T_Btn_login");
	                                                 player.wait(0.5);
                                                 }},
                                         Station{"between two scenes",
                                                 [](Line& player) {
	                                                 player.play();
	                                                 player.goOn();
	                                                 // No frame follows, so the line is cut while the
	                                                 // change of scenes is still pending.
	                                                 SceneManager::relpaceScene("SceneMain");
                                                 }},
                                         Station{"while the city loads", [](Line& player) { player.play(); }},
                                         Station{"the city", [](Line& player) {
	                                                 player.play();
	                                                 player.goOn();
                                                 }}));

TEST_F(Line, IsKeptAliveAsLongAsThePlayerLikes)
{
	play();
	goOn();
	const int before = server.asked("syncStatus");
	pass(3600);
	EXPECT_TRUE(isInCity());
	// One beat every ten seconds: 3600 / 10 = 360. Earlier beats are taken off, as the way into
	// the city may have sent some.
	EXPECT_EQ(server.asked("syncStatus") - before, 360);
	EXPECT_TRUE(server.player("liubei").online());
}

TEST_F(Line, IsLostAfterThreeBeatsWithoutAnAnswer)
{
	play();
	goOn();
	const int before = server.asked("syncStatus");
	// Stops right after a beat, so that the next ones are due 10, 20, 30 seconds from here and the
	// silences below cover a known number of them.
	while (server.asked("syncStatus") == before) {
		wait(0.1);
	}
	// Two are missed, and then the server is there again.
	server.setSilent(true);
	pass(25);
	server.setSilent(false);
	wait(1);
	// The answer in between has started the count anew. This silence begins at about second 26 and
	// swallows the beats at 30, 40 and 50. At 56 the player is still in the city, and by 66, with
	// the next beat due, the line is given up.
	server.setSilent(true);
	pass(30);
	EXPECT_TRUE(isInCity());
	pass(10);
	EXPECT_TRUE(isLost());
}

namespace {

// Reports the result of a fight, which must not be lost.
class Result : public Layer {
public:
	void report()
	{
		// Only a refusal is counted, because that is the reply the server gives to this result.
		// `mustArrive` has the request sent again after a loss, and Refusal::Silence keeps the
		// refusal off the screen.
		ask(InteractPve::getInstance().logPve(1, true, 30, 12, 80, "", ""),
		    {.onRefusal = [this](const Event&) { ++answers; }, .refusal = Refusal::Silence, .mustArrive = true});
	}

	int answers = 0;
};

} // namespace

TEST_F(Line, AResultIsSentAgainUntilItsReplyComes)
{
	play();
	goOn();
	const auto result = engine::make<Result>();
	engine::director().runningScene()->addChild(result);
	server.setSilent(true);
	result->report();
	EXPECT_TRUE(WaitingBar::isUp());
	server.disconnectClients();
	// The connection is lost a second time before the server reads anything.
	for (int losses = 0; losses < 2; ++losses) {
		waitUntilLost();
		EXPECT_FALSE(WaitingBar::isUp());
		agree();
		wait(0.5);
		server.disconnectClients();
	}
	// Lifted while the line is still down, so the next connection is the first one on which the
	// server reads the report. That is why it counts a single logPve below, however often the
	// client has sent it.
	server.setSilent(false);
	waitUntilLost();
	agree();
	wait(1);
	EXPECT_EQ(result->answers, 1);
	EXPECT_EQ(server.asked("logPve"), 1);
	EXPECT_FALSE(WaitingBar::isUp());

	server.disconnectClients();
	waitUntilLost();
	goOn();
	EXPECT_EQ(server.asked("logPve"), 1) << "a request with a reply is not sent again";
}

TEST_F(Line, TheQuestionAboutItFollowsThePlayerToTheNextScene)
{
	play();
	goOn();
	server.disconnectClients();
	waitUntilLost();
	// The question belongs to no single scene: it has to show up again in the new one and still
	// work there.
	SceneManager::relpaceScene("SceneOfTests");
	wait(0.3);
	EXPECT_TRUE(exists("SceneOfTests"));
	EXPECT_TRUE(isLost());
	agree();
	wait(1);
	EXPECT_TRUE(server.player("liubei").online());
	EXPECT_EQ(question(), "");

	server.disconnectClients();
	waitUntilLost();
	// On the way back to the login the question is dropped instead, as the player signs in anew
	// there anyway.
	DataWarehouse::getInstance().gotoLoagin();
	waitFor("MainScene_Announcement");
	EXPECT_EQ(question(), "");
}

TEST_F(Line, WhoIsNotLetInAgainHasToRestart)
{
	play();
	goOn();
	server.disconnectClients();
	waitUntilLost();
	server.refuse("loginMethodTwo", EMError::ACCOUNT_PWD_FAILED);
	agree();
	wait(1);
	EXPECT_EQ(question(), LocaleGlobal::KICK_BY_OUTHER_DEVICE);
	pass(60);
	// Counts the beats of the whole test. A minute with a living line would have brought six.
	EXPECT_EQ(server.asked("syncStatus"), 0);
	tap("T_Btn_Cancel");
	wait(0.2);
	EXPECT_EQ(engine::process().ended(), 0);
}

TEST_F(Line, ANewGameDayBeginsAtTheLogin)
{
	constexpr int day = 24 * 60 * 60;
	constexpr int evening = 100 * day + 22 * 60 * 60;
	constexpr int fiveInTheMorning = 101 * day + 5 * 60 * 60;
	engine::Clock& clock = engine::deviceClock();
	// With a fixed zone, the times computed above are also the local times of the device.
	clock.setZone(0);
	clock.set(evening);
	// The day turns when it does so for the server.
	server.setAhead(-100);
	play();
	goOn();
	// The server is 100 seconds behind the device, so for it the time is 4:59:50 and the old day
	// still lasts.
	clock.set(fiveInTheMorning + 90);
	server.disconnectClients();
	waitUntilLost();
	clock.set(fiveInTheMorning + 100);
	// Now it is five o'clock for the server too. As it is switched off, the client has to find out
	// by itself that a new login is due.
	server.setOn(false);
	agree();
	wait(1);
	EXPECT_EQ(question(), LocaleGlobal::ConnectReLogin);
	server.setOn(true);
	agree();
	waitFor("MainScene_Announcement");
	goOn();
	EXPECT_EQ(server.asked("loginMethodTwo"), 2);

	server.disconnectClients();
	waitUntilLost();
}

TEST_F(Line, FromDeepInsideBackToTheLoginAndInAgain)
{
	play();
	goOn();
	open("LayerOfTests");
	SceneManager::pushScene("SceneOfTests");
	wait(0.1);
	open("LayerOfTests");
	// This change is still pending when the next line asks for the login scene, and the city with
	// its own layer lies underneath. All of them have to go.
	SceneManager::relpaceScene("SceneOfTests");
	DataWarehouse::getInstance().gotoLoagin();
	waitFor("MainScene_Announcement");
	EXPECT_FALSE(exists("LayerOfTests"));
	EXPECT_EQ(text("words_CurrentServerName"), "25区-三国归晋");
	EXPECT_FALSE(server.player("liubei").online());
	// Once more, from one login scene to the next.
	DataWarehouse::getInstance().gotoLoagin();
	waitFor("MainScene_Announcement");
	goOn();
	// Going from login scene to login scene signs nobody in, so only the two ways into the city
	// count.
	EXPECT_EQ(server.asked("loginMethodTwo"), 2);
}
