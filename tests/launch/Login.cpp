/*
 * Walks the client from the splash screen through sign-in and the choice of a server into the
 * city, by tapping and typing on its screens. What the player sees is compared with the stored
 * login data and with the requests that a practice server has counted. The steps build on each
 * other: the login screen has to be reached before an account signs in, a server can be chosen
 * only after that, and entering the game comes last. The server can also be told to refuse, to
 * keep silent or to push messages, which covers the refusals and the repeated taps.
 */
#include "tests/Play.h"

#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/GameServers.h"
#include "kq/util/Globals.h"
#include "practice/Messages.h"
#include "tests/TemporaryFolder.h"
#include "vtk/client/Client.h"
#include "vtk/dp/UserGuild.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Input.h"
#include "engine/Keyring.h"
#include "engine/Store.h"

namespace {

// From the splash screen into the city.
class Login : public Play {};

constexpr const char* oldest = "1区——10区";
constexpr const char* middle = "11区——20区";

} // namespace

TEST_F(Login, ANewPlayerSignsInAndEntersTheNewestServer)
{
	start();
	waitFor("LoadingUI");
	waitFor("MainScene_Announcement");
	EXPECT_FALSE(shown("Panel_CurrentServer"));
	tap("T_Btn_Cancel");
	signIn("liubei");
	EXPECT_TRUE(shown("Panel_CurrentServer"));
	EXPECT_EQ(text("words_CurrentServerName"), "25区-三国归晋");
	EXPECT_EQ(text("T_words_ServerCondition"), LocaleGlobal::HOT);
	EXPECT_TRUE(shown("T_Image_New"));
	// The newest server is only a suggestion so far; its id is stored once the game is entered.
	EXPECT_EQ(DataWarehouse::getInstance().getLoginInfo().serverId, "");

	enterGame();
	EXPECT_EQ(InteractUser::getInstance().user->name, server.player("liubei").name);
	EXPECT_EQ(DataWarehouse::getInstance().getLoginInfo().serverId, "127");
	// Entering may already have sent heartbeats, so the test compares with this count: ten seconds
	// add exactly one.
	const int heartbeats = server.asked("syncStatus");
	wait(10);
	EXPECT_TRUE(isInCity());
	EXPECT_EQ(server.asked("syncStatus"), heartbeats + 1);
	for (const std::string& line : logged()) {
		EXPECT_EQ(line.find("secret"), std::string::npos) << line;
	}
}

TEST_F(Login, PhonesShowTheNewsPageOfTheirVersion)
{
	engine::director().platform = engine::Platform::Android;
	globals().NOTICE_URL = "https://game.example/news";
	open("NoticeLayer");
	EXPECT_EQ(text("T_Panel_Web/WebView"), "https://game.example/news");
	tap("T_Btn_Cancel");
	EXPECT_FALSE(exists("WebView"));
	// The news address stays set, so it is the platform alone that now keeps the web view away.
	engine::director().platform = engine::Platform::Linux;
	open("NoticeLayer");
	EXPECT_FALSE(exists("WebView"));
}

TEST_F(Login, APasswordAmongTheSettingsMovesToTheProtectedStorage)
{
	constexpr const char* name = "RememberPassWords";
	engine::store().set("RememberAccout", "liubei");
	engine::store().set(name, "taoyuan");
	server.accounts().create("liubei", "taoyuan");
	reachLogin();
	// Nobody signs in here by hand: the stored account and password are enough, provided the
	// account was created on the server beforehand.
	wait(2);
	EXPECT_TRUE(shown("Panel_CurrentServer"));
	// The password must be gone from the plain settings, not merely copied to the keyring.
	EXPECT_EQ(engine::store().text(name), "");
	EXPECT_EQ(engine::keyring().text(name), "taoyuan");
}

TEST_F(Login, ARefusedPlayerLearnsWhyAndCanTryAgain)
{
	server.accounts().create("liubei", "taoyuan");
	reachLogin();
	signIn("liubei", "wrong");
	EXPECT_EQ(question(), LocaleEMError::label(EMError::ACCOUNT_PWD_FAILED));
	// A refused account is not remembered, and once the message is closed the form accepts another
	// attempt.
	EXPECT_EQ(DataWarehouse::getInstance().getLoginInfo().account, "");
	agree();
	signIn("liubei", "taoyuan");
	enterGame();
}

namespace {

struct Choice {
	const char* account;
	const char* area;
	const char* server;
	const char* condition;
	const char* refusal; // null if the account is admitted
};

// GoogleTest finds this operator through the namespace of Choice and uses it to print the
// parameter of a failing case.
std::ostream& operator<<(std::ostream& out, const Choice& choice)
{
	return out << choice.account << " " << choice.server;
}

class EveryServer : public Login, public testing::WithParamInterface<Choice> {};

} // namespace

TEST_P(EveryServer, ShowsItsConditionAndRefusesOthers)
{
	const auto& [account, area, name, condition, refusal] = GetParam();
	reachLogin();
	signIn(account);
	chooseServer(area, name);
	const std::string shownName = text("words_CurrentServerName");
	// The list separates number and name with a space, the panel with a hyphen, so only the rest
	// is compared: "14区 火烧赤壁" and "14区-火烧赤壁" both leave "火烧赤壁".
	EXPECT_EQ(shownName.substr(shownName.find('-') + 1), std::string(name).substr(std::string(name).find(' ') + 1));
	EXPECT_EQ(text("T_words_ServerCondition"), condition);
	EXPECT_FALSE(shown("T_Image_New"));
	tap("T_Btn_login");
	if (refusal) {
		EXPECT_EQ(toast(), refusal);
		wait(3);
		// The client refuses by itself: even after three seconds no game login has reached the
		// server.
		EXPECT_EQ(server.asked("loginMethodTwo"), 0);
	} else {
		waitFor("SceneRole");
	}
}

// The condition alone does not decide. A full server admits an ordinary account but not "black",
// and one under maintenance admits "white" but not "liubei". A closed server refuses "white" as
// well.
INSTANTIATE_TEST_SUITE_P(
    All, EveryServer,
    testing::Values(Choice{"liubei", middle, "14区 火烧赤壁", LocaleGlobal::FULL, nullptr},
                    Choice{"liubei", middle, "15区 华容义释", LocaleGlobal::LOW, nullptr},
                    Choice{"liubei", oldest, "3区 三英战吕", LocaleGlobal::SERVERCLOSE, LocaleGlobal::ServerClosed},
                    Choice{"liubei", oldest, "6区 千里单骑", LocaleGlobal::MAINTENANCE, LocaleGlobal::ServerRepair},
                    Choice{"white", oldest, "3区 三英战吕", LocaleGlobal::SERVERCLOSE, LocaleGlobal::ServerClosed},
                    Choice{"white", oldest, "6区 千里单骑", LocaleGlobal::MAINTENANCE, nullptr},
                    Choice{"black", oldest, "1区 桃园结义", LocaleGlobal::FULL, LocaleGlobal::AccountBlack}));

TEST_F(Login, WithoutAnOpenServerTheStartButtonSaysSo)
{
	reachLogin();
	// This account is admitted during maintenance, so the toast below can only come from the
	// missing address.
	signIn("white");
	chooseServer(oldest, "6区 千里单骑");
	// This local value hides the fixture's practice server for the rest of the test.
	engine::Value server = GameServers::remembered();
	server.set("ip", "");
	DataWarehouse::getInstance().ServiceInfos = engine::Value::list({server});
	tap("T_Btn_login");
	EXPECT_EQ(toast(), LocaleGlobal::ServerClosed);
	wait(3);
	// No dialog may follow the toast, as one would if the client went on to a login that fails.
	EXPECT_EQ(question(), "");
}

TEST_F(Login, TheServerListOpensAtTheRememberedServer)
{
	reachLogin();
	signIn("liubei");
	tap("Button_264");
	EXPECT_EQ(text("T_words_CurrentServerName"), LocaleGlobal::none);
	// Without a remembered server the list opens at the newest area, which is cut short at 25;
	// later, server 13 leads to the area from 11 to 20.
	EXPECT_EQ(text("T_CurrentLargeArea_name"), "服务器 21区 — 25区");
	EXPECT_FALSE(shown("T_Btn_login"));
	tap("T_Btn_Back");
	EXPECT_TRUE(shown("T_Btn_login"));

	chooseServer(middle, "13区 苦肉之计");
	tap("Button_264");
	EXPECT_EQ(text("T_words_CurrentServerName"), "13区 苦肉之计");
	EXPECT_EQ(text("T_CurrentLargeArea_name"), "服务器 11区 — 20区");
}

TEST_F(Login, AReplyWithoutAResultCodeChangesNothing)
{
	reachLogin();
	signIn("liubei");
	using engine::Value;
	// The reply carries its id but an empty list of values. The missing result code counts as a
	// failure, and the account stored by the earlier sign-in stays usable.
	Client::receivedData(Value::list({practice::messageNamed("loginAccount").id, Value::list({})}));
	frames();
	EXPECT_EQ(question(), LocaleEMError::label(EMError::FAILED));
	EXPECT_EQ(DataWarehouse::getInstance().getLoginInfo().account, "liubei");
	agree();
	enterGame();
}

TEST_F(Login, AfterARefusedGameLoginAnotherServerCanBeChosen)
{
	practice::Server other;
	// Server 114, listed as area 13, gets a practice server of its own, so the counts below tell
	// which of the two was asked. The id cannot be worked out from the area number: area 25 has
	// 127.
	server.elsewhere[114] = other.port();
	reachLogin();
	signIn("liubei");
	server.refuse("loginMethodTwo", EMError::FAILED);
	tap("T_Btn_login");
	waitFor("T_Btn_Commit");
	EXPECT_EQ(question(), LocaleEMError::label(EMError::FAILED));
	agree();
	chooseServer(middle, "13区 苦肉之计");
	enterGame();
	EXPECT_EQ(server.asked("loginMethodTwo"), 1);
	EXPECT_EQ(other.asked("loginMethodTwo"), 1);
	EXPECT_EQ(other.player("liubei").server_id, 114);
}

TEST_F(Login, AfterARefusedGameLoginAnotherAccountCanSignIn)
{
	reachLogin();
	signIn("liubei");
	server.refuse("loginMethodTwo", EMError::FAILED);
	tap("T_Btn_login");
	waitFor("T_Btn_Commit");
	agree();
	tap("T_Btn_SwitchingAccount");
	signIn("guanyu");
	// The refusal applied to one request only, so the second game login on the same server
	// succeeds.
	enterGame();
	EXPECT_TRUE(server.player("guanyu").online());
}

TEST_F(Login, AnotherAccountDoesNotGetTheGuildOfTheFirst)
{
	play("liubei");
	server.push("pushUpdateUserGuild", {engine::Value::record({{"guild_id", 7}})});
	server.push("pushUpdateAdminApplyCount", {3});
	wait(0.2);
	EXPECT_TRUE(InteractGuild::getInstance().userGuild);
	// The client returns to the login screen without a restart, so the models keep their contents
	// unless they are cleared for the next account.
	DataWarehouse::getInstance().gotoLoagin();
	waitFor("T_Btn_Cancel");
	tap("T_Btn_Cancel");
	wait(2);
	tap("T_Btn_SwitchingAccount");
	signIn("guanyu");
	enterGame();
	EXPECT_EQ(InteractUser::getInstance().user->name, server.player("guanyu").name);
	EXPECT_FALSE(InteractGuild::getInstance().userGuild);
	// None differs from false here: a pushed count of 0 would give false, whereas the new account
	// has not been told any count.
	EXPECT_TRUE(InteractGuild::getInstance().applyCount.isNone());
}

namespace {

struct Sending {
	const char* button;
	const char* request;
};

} // namespace

TEST_F(Login, ASecondTapSendsNoSecondRequest)
{
	reachLogin();
	waitFor("T_Btn_longin");
	type("T_Lo_accountContainer", "liubei");
	type("T_Lo_passwardconfirmContainer", "secret");
	const auto tapTwice = [this](const Sending& sending) {
		// While the server is silent, the first request stays unanswered during the second tap.
		// The wait after the silence lets the reply arrive, which the next form depends on.
		server.setSilent(true);
		tap(sending.button);
		wait(0.3);
		tap(sending.button);
		server.setSilent(false);
		wait(0.3);
		// The count runs from the start of the test, so tapTwice works only once for each request.
		EXPECT_EQ(server.asked(sending.request), 1) << sending.request;
	};
	tapTwice({"T_Btn_longin", "loginAccount"});
	tap("T_Btn_SwitchingAccount");
	tap("T_Btn_register");
	type("T_reg_accountContainer", "guanyu");
	type("T_reg_passwardContainer", "secret");
	type("T_reg_PasswordsConfirm", "secret");
	tapTwice({"T_Btn_register", "regist"});
	tapTwice({"T_Btn_login", "loginMethodTwo"});
}

TEST_F(Login, TheReturnKeyGoesThroughTheForms)
{
	reachLogin();
	waitFor("T_Btn_longin");
	type("T_Lo_accountContainer", "liubei");
	engine::input().type("\n");
	// The first Return only moves on to the password field, where the next text goes; the second
	// one sends the form.
	EXPECT_EQ(server.asked("loginAccount"), 0);
	engine::input().type("secret");
	engine::input().type("\n");
	wait(0.3);
	EXPECT_EQ(server.asked("loginAccount"), 1);

	tap("T_Btn_SwitchingAccount");
	tap("T_Btn_register");
	type("T_reg_accountContainer", "guanyu");
	// The check precedes each entry, so it also covers the moment before the last Return. Name,
	// password and confirmation each need their own Return, and only the third may send.
	for (const char* const text : {"\n", "secret", "\n", "secret", "\n"}) {
		EXPECT_EQ(server.asked("regist"), 0);
		engine::input().type(text);
	}
	wait(0.3);
	EXPECT_EQ(server.asked("regist"), 1);
}

TEST_F(Login, ABannedPlayerLearnsWhenTheBanEnds)
{
	// The end of the ban is shown in the device's time zone. Zone 0 makes the expected hour 9; one
	// hour further east it would read 10.
	engine::deviceClock().setZone(0);
	reachLogin();
	signIn("banned");
	const std::string limited = std::string(LocaleGlobal::account_forbiden) + ":";
	EXPECT_EQ(question(), limited + LocaleGlobal::forbidden_forever);
	agree();
	EXPECT_EQ(question(), "");
	goOn();
	constexpr int end = 1425718800;
	server.push("pushBlackUserInfo", {end});
	wait(0.2);
	EXPECT_EQ(question(), limited + LocaleGlobal::unforbidden_date("2015年3月7日9时0分"));
}

namespace {

// One run of the client. Its files and passwords can be used by the next run.
class OneRun : public Play {
public:
	// Files pass from run to run through the folder, but the keyring's contents do not, so they
	// are handed over separately.
	explicit OneRun(const std::filesystem::path& folder, const engine::Keyring::Secrets& secrets = {}) : Play(2, folder)
	{
		engine::keyring().setSecrets(secrets);
	}
	// GoogleTest declares this as pure virtual; the empty body allows a run to be created as a
	// local object.
	void TestBody() override {}
};

} // namespace

// The two blocks keep the runs apart: the first client is destroyed before the next one starts,
// while the folder and the copied passwords outlive both.
TEST(LoginAgain, AccountServerAndPasswordAreRemembered)
{
	const TemporaryFolder folder;
	engine::Keyring::Secrets secrets;
	{
		OneRun first(folder);
		first.reachLogin();
		first.signIn("liubei");
		first.chooseServer(middle, "13区 苦肉之计");
		first.enterGame();
		secrets = engine::keyring().secrets();
	}
	{
		OneRun next(folder, secrets);
		next.reachLogin();
		next.wait(2);
		EXPECT_EQ(next.text("words_CurrentServerName"), "13区-苦肉之计");
		next.enterGame();
		EXPECT_TRUE(next.server.player("liubei").online());
	}
}
