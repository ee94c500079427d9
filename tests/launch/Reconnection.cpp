/*
 * Plays the client against a practice server that is switched off, silenced or made to cut its
 * connections, and checks what the player is asked and how the game goes on. A test breaks the
 * connection, waits for the ConnectFail question, and then agrees to reconnect, cancels or leaves
 * the scene. Two parameterised suites run one scenario from several Moments, and some of these
 * leave the server silent so that a request is pending. The other tests each follow one
 * consequence, such as changed records, repeated requests or a new game day. The order of steps
 * carries the meaning: what changes after the cut can reach the client only through the
 * reconnection.
 */
#include "tests/Play.h"

#include "kq/component/dialog/WaitingBar.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractPve.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/model/DataWarehouse.h"
#include "kq/scene/SceneManager.h"
#include "practice/Messages.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Slot.h"

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Process.h"

namespace {

// What the player sees when a connection is lost, and how they get back into the game.
class Reconnection : public Play {
public:
	// Compares the text of the open question, so another dialog in front hides the loss until it
	// is closed.
	bool isLost() { return question() == LocaleGlobal::ConnectFail; }

	// Looks every tenth of a second for at most ten seconds, so callers need not know when the
	// client notices. That is too short for a server that merely falls silent, which counts as
	// lost after thirty seconds; those tests use pass(). A loss must also take down the waiting
	// bar of a pending request.
	void waitUntilLost()
	{
		for (int tenths = 0; tenths < 100 && !isLost(); ++tenths) {
			wait(0.1);
		}
		EXPECT_TRUE(isLost());
		EXPECT_FALSE(WaitingBar::isUp());
	}
};

// A state of the client, and how the player gets there.
struct Moment {
	const char* name;
	// A plain function pointer, so the lambdas in the lists below can't capture anything and get
	// all they need through player.
	void (*arrive)(Reconnection& player);
};

// GoogleTest prints the parameter of a failed test with this. It has to stay in the namespace of
// Moment to be found.
std::ostream& operator<<(std::ostream& out, const Moment& moment)
{
	return out << moment.name;
}

// WithParamInterface adds only the parameter. TestWithParam would bring in a second testing::Test
// beside the one that Play already is.
class EveryMoment : public Reconnection, public testing::WithParamInterface<Moment> {};

// The silence begins once the form is there and before the account is sent, so the connection
// stands but the login stays unanswered.
void signIn(Reconnection& player)
{
	player.reachLogin();
	player.server.setSilent(true);
	player.signIn("lv1");
}

// The first tap on T_Btn_register leads to the fields and the second one sends them. The new
// account is called lv1 because the tests look for that player on the server afterwards.
void registerAccount(Reconnection& player)
{
	player.reachLogin();
	player.waitFor("T_Btn_longin");
	player.tap("T_Btn_register");
	player.type("T_reg_accountContainer", "lv1");
	player.type("T_reg_passwardContainer", "secret");
	player.type("T_reg_PasswordsConfirm", "secret");
	player.server.setSilent(true);
	player.tap("T_Btn_register");
}

void reachStart(Reconnection& player)
{
	player.reachLogin();
	player.signIn("lv1");
	player.waitFor("T_Btn_login");
}

// The sign-in is still answered, so the request left hanging is the one of the start button. The
// half second lets the client act on the tap.
void enter(Reconnection& player)
{
	reachStart(player);
	player.server.setSilent(true);
	player.tap("T_Btn_login");
	player.wait(0.5);
}

// play() returns while the city may still be loading, which is a moment of its own below; goOn()
// takes the player the rest of the way.
void reachCity(Reconnection& player)
{
	player.play();
	player.goOn();
}

// Cutting the connection makes the loss show quickly. The silence then applies to the new attempt,
// which stays pending when this returns.
void reconnect(Reconnection& player)
{
	reachCity(player);
	player.server.disconnectClients();
	player.waitUntilLost();
	player.server.setSilent(true);
	player.agree();
}

} // namespace

TEST_P(EveryMoment, ALostConnectionIsReportedAndThePlayerGoesOn)
{
	GetParam().arrive(*this);
	server.setOn(false);
	waitUntilLost();
	// Reconnecting fails while the server is down.
	agree();
	waitUntilLost();
	// Signing in, registering and entering have left the server silent. If it were only switched
	// on again, it would accept the connection and never reply.
	server.setSilent(false);
	server.setOn(true);
	goOn();
	EXPECT_TRUE(server.player("lv1").online());
	EXPECT_EQ(question(), "");
}

// The two loading moments return right after start() or play(), without waiting for anything, so
// the server goes down while the client is still busy.
INSTANTIATE_TEST_SUITE_P(All, EveryMoment,
                         testing::Values(Moment{"while the client loads", [](Reconnection& player) { player.start(); }},
                                         Moment{"the news",
                                                [](Reconnection& player) {
	                                                player.start();
	                                                player.waitFor("MainScene_Announcement");
                                                }},
                                         Moment{"the account form",
                                                [](Reconnection& player) {
	                                                player.reachLogin();
	                                                player.waitFor("T_Btn_longin");
                                                }},
                                         Moment{"signing in", signIn}, Moment{"registering", registerAccount},
                                         Moment{"the start button", reachStart},
                                         Moment{"the list of servers",
                                                [](Reconnection& player) {
	                                                reachStart(player);
	                                                player.tap("Button_264");
                                                }},
                                         Moment{"entering the game", enter},
                                         Moment{"between two scenes",
                                                [](Reconnection& player) {
	                                                reachCity(player);
	                                                SceneManager::relpaceScene("SceneMain");
                                                }},
                                         Moment{"while the city loads", [](Reconnection& player) { player.play(); }},
                                         Moment{"the city", reachCity}));

namespace {

// A request to a server that has accepted the connection but never replies.
class EverySilence : public Reconnection, public testing::WithParamInterface<Moment> {};

} // namespace

// The checks enclose the limit of thirty seconds: no question after 29, a loss after 29 + 2 = 31.
// With the half second that enter() has already waited these are 29.5 and 31.5, still on either
// side.
TEST_P(EverySilence, CountsAsALostConnectionAfterThirtySeconds)
{
	GetParam().arrive(*this);
	EXPECT_TRUE(WaitingBar::isUp());
	pass(29);
	EXPECT_EQ(question(), "");
	pass(2);
	EXPECT_TRUE(isLost());
	EXPECT_FALSE(WaitingBar::isUp());
	server.setSilent(false);
	goOn();
	EXPECT_TRUE(server.player("lv1").online());
}

// Only moments that end with a request pending at a silent server fit here, since the test begins
// by expecting the waiting bar.
INSTANTIATE_TEST_SUITE_P(All, EverySilence,
                         testing::Values(Moment{"signing in", signIn}, Moment{"registering", registerAccount},
                                         Moment{"entering the game", enter}, Moment{"reconnecting", reconnect}));

TEST_F(Reconnection, AnotherServerCanBeChosenWhenOneIsDown)
{
	// One flag makes both kinds of failure: false gives a server that is off, true one that is on
	// but silent.
	for (const bool isSilent : {false, true}) {
		practice::Server other;
		other.setOn(isSilent);
		other.setSilent(isSilent);
		server.elsewhere[114] = other.port();
		reachStart(*this);
		chooseServer("11区——20区", "13区 苦肉之计");
		tap("T_Btn_login");
		// Long enough for both rounds, as silence counts as a loss only after thirty seconds.
		pass(31);
		EXPECT_TRUE(isLost());
		agree();
		pass(31);
		EXPECT_TRUE(isLost()) << "the server is still down";
		tap("T_Btn_Cancel");
		wait(1);
		EXPECT_EQ(question(), "");
		chooseServer("11区——20区", "14区 火烧赤壁");
		enterGame();
		// Empties the stored login, so that the second round doesn't begin with the account of the
		// first.
		DataWarehouse::getInstance().setLoginInfo("", "", "", "");
	}
}

// The finger goes down before the connection is lost and up afterwards, so the button raises its
// own question while ConnectFail is already open. Closing the newer question must bring the older
// one back, not lose it.
TEST_F(Reconnection, TheQuestionComesBackAfterAnotherDialog)
{
	reachLogin();
	waitFor("T_Btn_longin");
	hold("T_Btn_longin");
	server.disconnectClients();
	waitUntilLost();
	wait(0.5);
	release();
	EXPECT_EQ(question(), LocaleGlobal::NOACCOUNT);
	agree();
	EXPECT_TRUE(isLost());
	goOn();
}

TEST_F(Reconnection, APlayerWhoIsBannedMeanwhileLearnsItFirst)
{
	play();
	goOn();
	server.accounts().find("lv1")->isBanned = true;
	server.disconnectClients();
	waitUntilLost();
	agree();
	wait(1);
	// Looks for a part of the text only, because the message may say more than the reason.
	// Agreeing to it leads to the second question, so the player learns the reason before being
	// told to leave.
	EXPECT_NE(question().find(LocaleGlobal::forbidden_forever), std::string::npos) << question();
	agree();
	EXPECT_EQ(question(), LocaleGlobal::KICK_BY_OUTHER_DEVICE);
}

TEST_F(Reconnection, ActivitiesThatHaveEndedMeanwhileAreForgotten)
{
	const auto activity = [](int id) { return engine::Value::record({{"id", id}}); };
	server.startActivity(activity(1));
	server.startActivity(activity(2));
	play();
	goOn();
	// A reference to the client's own collection, so the checks after the reconnection see its new
	// content.
	const auto& running = InteractActivity::getInstance().activityDMs;
	EXPECT_TRUE(running.contains(1) && running.contains(2));
	server.disconnectClients();
	// Both changes come after the cut, so no message can announce them. The client must drop 1,
	// keep 2 and add 3 from what it gets on reconnecting.
	server.endActivity(1);
	server.startActivity(activity(3));
	waitUntilLost();
	agree();
	wait(1);
	EXPECT_FALSE(running.contains(1));
	EXPECT_TRUE(running.contains(2) && running.contains(3));
}

TEST_F(Reconnection, TheClientLearnsWhatHasChangedMeanwhile)
{
	play();
	goOn();
	practice::Player& lord = server.player("lv1");
	InteractUser& player = InteractUser::getInstance();
	// Set on the client alone. It survives only if the reconnection updates the existing record
	// and doesn't start with an empty one.
	player.user->fragments = "kept";
	server.disconnectClients();
	lord.level = 12;
	lord.coin = 4321;
	lord.mission.em_missionStatus = EMMissionStatus::ACCEPTED_UNFINISH;
	*lord.usedEquips[1] = {};
	*lord.items[3] = {practice::newEquip(1, server.design())};
	waitUntilLost();
	agree();
	wait(1);
	expectSameRecords();
	// The level and the item gained during the absence are announced like those gained in play.
	EXPECT_TRUE(exists("RoleLevelUp"));
	EXPECT_TRUE(exists("MainScene_NewEquip"));
	EXPECT_EQ(player.record().fragments, "kept");
}

TEST_F(Reconnection, TheDailySignInWaitsForTheCity)
{
	play();
	InteractUser::getInstance().pushUpdateSigns(0, {});
	DataWarehouse::getInstance().gotoLoagin();
	waitFor("MainScene_Announcement");
	// Time for the layer to open in the wrong place, above the login.
	wait(3);
	EXPECT_FALSE(exists("FuliMainLayer"));
	goOn();
	EXPECT_TRUE(exists("FuliMainLayer"));
	EXPECT_FALSE(InteractUser::getInstance().isSign);
}

TEST_F(Reconnection, TheHeartbeatKeepsTheConnectionForHours)
{
	play();
	goOn();
	const int before = server.asked("syncStatus");
	pass(3600);
	EXPECT_TRUE(isInCity());
	// One heartbeat every ten seconds makes 3600 / 10 = 360. The difference is taken because
	// earlier ones may have been counted.
	EXPECT_EQ(server.asked("syncStatus") - before, 360);
	EXPECT_TRUE(server.player("lv1").online());
}

TEST_F(Reconnection, ThreeUnansweredHeartbeatsMeanALostConnection)
{
	play();
	goOn();
	const int before = server.asked("syncStatus");
	// Stops just after a heartbeat, so that the times below can be counted from it.
	while (server.asked("syncStatus") == before) {
		wait(0.1);
	}
	// Two heartbeats stay unanswered, then the server replies again.
	server.setSilent(true);
	// Heartbeats at about 10 and 20 seconds go unanswered, and the replies at 25 must set the
	// count back to zero.
	pass(25);
	server.setSilent(false);
	wait(1);
	server.setSilent(true);
	// From second 26 to 56 the heartbeats at 30, 40 and 50 go unanswered and the player is still
	// in the city. The loss is noticed in the next ten seconds. Without the new count it would
	// have come long before.
	pass(30);
	EXPECT_TRUE(isInCity());
	pass(10);
	EXPECT_TRUE(isLost());
}

TEST_F(Reconnection, NobodyPaysTwiceIfTheReplyIsLost)
{
	play();
	goOn();
	practice::Player& lord = server.player("lv1");
	lord.money = 1000;
	open("CashCowLayer");
	wait(0.5);
	// Empties only the reply to this request, so the server has taken the money but the client
	// never hears of it. Other messages pass, which keeps the heartbeat alive.
	server.onSend = [](const practice::Session&, engine::Value& message) {
		if (message[1] == practice::messageNamed("shakeMoneyTree").id) {
			message = {};
		}
	};
	tap("Btn_Shake_2");
	wait(1);
	EXPECT_LT(lord.money, 1000);
	const int money = lord.money;
	EXPECT_TRUE(WaitingBar::isUp());
	// With the second already waited this makes 28 seconds, and 31 after the next pass(), so the
	// unanswered request itself has to run into the limit of thirty.
	pass(27);
	EXPECT_EQ(question(), "") << "the server answers heartbeats";
	pass(3);
	EXPECT_TRUE(isLost());
	EXPECT_FALSE(WaitingBar::isUp());
	server.onSend = nullptr;
	goOn();
	EXPECT_FALSE(WaitingBar::isUp());
	// The request must not be repeated after the reconnection. The client learns the new amount
	// from the records instead.
	EXPECT_EQ(server.asked("shakeMoneyTree"), 1);
	EXPECT_EQ(lord.money, money);
	expectSameRecords();
}

namespace {

// Reports the result of a fight, which must arrive.
class Result : public Layer {
public:
	// mustArrive makes the client repeat the request after a loss. Only a refusal is counted, so
	// the test relies on a reply that refuses. The handler uses this layer, which must therefore
	// live until the reply.
	void report()
	{
		ask(InteractPve::getInstance().logPve(1, true, 30, 12, 80, "", ""),
		    {.onRefusal = [this](const Event&) { ++answers; }, .refusal = Refusal::Silence, .mustArrive = true});
	}

	int answers = 0;
};

} // namespace

TEST_F(Reconnection, AResultIsSentAgainUntilItsReplyComes)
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
	server.setSilent(false);
	// The last round has ended with a cut, so there is one more loss to agree to before the server
	// can reply.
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

TEST_F(Reconnection, TheQuestionComesBackInTheNextScene)
{
	play();
	goOn();
	server.disconnectClients();
	waitUntilLost();
	// The scene that showed the question goes away, so the next one has to show it again.
	SceneManager::relpaceScene("SceneOfTests");
	wait(0.3);
	EXPECT_TRUE(exists("SceneOfTests"));
	EXPECT_TRUE(isLost());
	agree();
	wait(1);
	EXPECT_TRUE(server.player("lv1").online());
	EXPECT_EQ(question(), "");

	server.disconnectClients();
	waitUntilLost();
	// On the way to the login the question must not come along, unlike in the change of scene
	// above.
	DataWarehouse::getInstance().gotoLoagin();
	waitFor("MainScene_Announcement");
	EXPECT_EQ(question(), "");
}

TEST_F(Reconnection, AfterARefusedLoginTheClientHasToBeRestarted)
{
	play();
	goOn();
	server.disconnectClients();
	waitUntilLost();
	// Set after play(), so the first login succeeds and only the one sent by the reconnection is
	// refused.
	server.refuse("loginMethodTwo", EMError::ACCOUNT_PWD_FAILED);
	agree();
	wait(1);
	EXPECT_EQ(question(), LocaleGlobal::KICK_BY_OUTHER_DEVICE);
	pass(60);
	// A minute would bring about six heartbeats if the client still used the connection.
	EXPECT_EQ(server.asked("syncStatus"), 0);
	tap("T_Btn_Cancel");
	wait(0.2);
	EXPECT_EQ(engine::process().ended(), 0);
}

TEST_F(Reconnection, AfterANewGameDayBeganThePlayerSignsInAgain)
{
	constexpr int day = 24 * 60 * 60;
	constexpr int evening = 100 * day + 22 * 60 * 60;
	constexpr int fiveInTheMorning = 101 * day + 5 * 60 * 60;
	engine::Clock& clock = engine::deviceClock();
	clock.setZone(0);
	clock.set(evening);
	// The server's clock decides when the day begins.
	server.setAhead(-100);
	play();
	goOn();
	clock.set(fiveInTheMorning + 90);
	server.disconnectClients();
	waitUntilLost();
	clock.set(fiveInTheMorning + 100);
	// The server can't be asked any more, so the client has to find out about the new day from the
	// time it knows.
	server.setOn(false);
	agree();
	wait(1);
	EXPECT_EQ(question(), LocaleGlobal::ConnectReLogin);
	server.setOn(true);
	agree();
	waitFor("MainScene_Announcement");
	goOn();
	EXPECT_EQ(server.asked("loginMethodTwo"), 2);

	// After the new login a loss leads to the usual question again.
	server.disconnectClients();
	waitUntilLost();
}

// Leaves one layer in the covered city and another in a scene that is then replaced. Neither may
// be found after the return to the login.
TEST_F(Reconnection, CoveredScenesEndWithTheReturnToTheLogin)
{
	play();
	goOn();
	open("LayerOfTests");
	SceneManager::pushScene("SceneOfTests");
	wait(0.1);
	open("LayerOfTests");
	SceneManager::relpaceScene("SceneOfTests");
	DataWarehouse::getInstance().gotoLoagin();
	waitFor("MainScene_Announcement");
	EXPECT_FALSE(exists("LayerOfTests"));
	EXPECT_EQ(text("words_CurrentServerName"), "25区-三国归晋");
	EXPECT_FALSE(server.player("lv1").online());
	// From one login scene to the next.
	DataWarehouse::getInstance().gotoLoagin();
	wait(1); // until the new one has replaced the old one
	waitFor("MainScene_Announcement");
	goOn();
	// One login from play() and one from the last goOn(). Changing from one login scene to the
	// next adds none.
	EXPECT_EQ(server.asked("loginMethodTwo"), 2);
}
