/*
 * Signs players in through the screens of many editions, with a scripted phone, scripted stores
 * and local servers in place of the real ones. A test first sets what the phone or store will
 * answer, then calls arrive(), and hasServers() tells whether the sign-in succeeded. arriveAgain()
 * imitates a restart, so whatever survives it must have been stored. The later tests build
 * SdkManager or DataWarehouse anew for each edition and check what they derive from the phone.
 * device().calls and server.asked() are the evidence, and both collect until they are cleared or
 * the game is started again.
 */
#include "tests/PlainServer.h"
#include "tests/Play.h"

#include "kq/Start.h"
#include "kq/component/dialog/WaitingBar.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/DataWarehouse.h"
#include "kq/scene/SceneLogin.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/Time.h"
#include "practice/HttpServer.h"
#include "vtk/constant/SocketType.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMPackage.h"
#include "vtk/em/EMPlatformChannel.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Channels.h"
#include "host/Device.h"

#include "engine/Director.h"
#include "engine/Keyring.h"
#include "engine/Process.h"
#include "engine/Single.h"

#include <algorithm>
#include <map>

using engine::Platform;

namespace {

// Signing in and entering the game in every edition, each on the kind of phone that it is made for.
class Editions : public Play {
protected:
	// The first start: closes the news and taps the button for signing in, if the edition has one.
	void arrive(int number, std::string_view button = "")
	{
		startGame({number, server.address, server.port(), check.address("/check")});
		waitFor("LoginUI_MainNew");
		// The news may lie over the start screen, so it is closed before a button is tapped.
		closeNews();
		if (!button.empty()) {
			waitFor(button);
			tap(button);
		}
	}

	// Restarts the client after some time in the city. What the phone stores is kept.
	void arriveAgain()
	{
		wait(3);
		// Without this, hasAsked() would also find the calls of the first start.
		device().calls.clear();
		// Drops what the client holds in memory. The next getInstance() builds a new object, which
		// knows only what was stored.
		engine::forget<DataWarehouse>();
		DataWarehouse::getInstance().gotoLoagin();
		closeNews();
	}

	void closeNews()
	{
		wait(1);
		if (exists("MainScene_Announcement")) {
			tap("T_Btn_Cancel");
		}
	}

	// Waits until the player is signed in and can choose a game server.
	bool hasServers()
	{
		// Up to 40 steps of 0.1, so four seconds. shown() is asked only about a panel that exists.
		for (int tenths = 0; tenths < 40; ++tenths) {
			if (exists("Panel_CurrentServer") && shown("Panel_CurrentServer")) {
				return true;
			}
			wait(0.1);
		}
		return false;
	}

	std::string nextToast()
	{
		// Waits up to 40 seconds, long enough for the client's own time limit on a sign-in. The
		// result is "" if no toast came.
		for (int tenths = 0; tenths < 400 && toast().empty(); ++tenths) {
			wait(0.1);
		}
		return toast();
	}

	// An empty call counts as asked, so rows of the table that expect nothing pass.
	bool hasAsked(std::string_view call) { return call.empty() || std::ranges::count(device().calls, call) > 0; }

	practice::HttpServer check;
	// Refers to the entry inside check, so assigning to it changes what the next request to
	// "/check" receives. It must be declared after check, which it uses.
	practice::HttpServer::Answer& account = check.answers["/check"] = {R"({"account":"zhaoyun","pwd":"changban"})"};
};

// How players of an edition sign in.
struct Way {
	int edition;
	// "" if a sign-in screen opens by itself.
	const char* button;
	// What the phone is asked to do at the first start and at the next one; "" for nothing.
	const char* first;
	const char* next;
};

std::ostream& operator<<(std::ostream& out, const Way& way)
{
	// GoogleTest prints the parameter with this when a test fails.
	return out << way.edition << way.button;
}

class EveryEdition : public Editions, public testing::WithParamInterface<Way> {};

} // namespace

TEST_P(EveryEdition, SignsInAndRemembersThePlayer)
{
	const auto& [edition, button, first, next] = GetParam();
	arrive(edition, button);
	EXPECT_TRUE(hasServers());
	EXPECT_TRUE(hasAsked(first)) << testing::PrintToString(device().calls);
	enterGame();
	// The id is read after entering the game, and the second start must lead to the same player,
	// not just to some account.
	const engine::Value player = InteractUser::getInstance().user->id;

	arriveAgain();
	EXPECT_TRUE(hasServers());
	EXPECT_TRUE(hasAsked(next)) << testing::PrintToString(device().calls);
	enterGame();
	EXPECT_EQ(InteractUser::getInstance().user->id, player);
}

// Edition 4 appears twice because it offers both a guest and a Facebook sign-in. Editions 15 and
// 26 pass a different number for each button at first, 2 or 1, but both are expected to pass 0 at
// the next start, when no button is tapped.
INSTANTIATE_TEST_SUITE_P(All, EveryEdition,
                         testing::Values(Way{3, "", "addTowNumber 102", "addTowNumber 101"},
                                         Way{4, "Button_VisitoreLogin", "", ""},
                                         Way{4, "Button_Facebook", "SocialNetwork login", "SocialNetwork login"},
                                         Way{15, "Button_QQ", "MSDK_WGLogin 2", "MSDK_WGLogin 0"},
                                         Way{26, "Button_WeChat", "MSDK_WGLogin 1", "MSDK_WGLogin 0"},
                                         Way{1000, "", "StoreAgent login", "StoreAgent login"},
                                         Way{2000, "", "StoreHub login", "StoreHub login"}));

namespace {

// A sign-in that fails.
struct Mishap {
	int edition;
	const char* button;
	// A plain function pointer, so the lambdas in the table cannot capture anything. They change
	// the phone they are given or the scripts of the stores.
	void (*cause)(Device& phone);
	// "" if the player gets no toast.
	const char* toast;
};

std::ostream& operator<<(std::ostream& out, const Mishap& mishap)
{
	return out << mishap.edition << mishap.button << mishap.toast;
}

class EveryMishap : public Editions, public testing::WithParamInterface<Mishap> {};

// Far beyond the 40 seconds that nextToast() waits, so the answer does not come during the test.
constexpr double never = 1000;

} // namespace

TEST_P(EveryMishap, LetsThePlayerTryAgain)
{
	const auto& [edition, button, cause, why] = GetParam();
	// Must come before arrive(), which already starts the sign-in.
	cause(device());
	arrive(edition, button);
	if (*why) {
		EXPECT_EQ(nextToast(), why);
	}
	wait(2);
	EXPECT_FALSE(WaitingBar::isUp());
	// Counts are not negative, so a sum of 0 means that neither request was sent.
	EXPECT_EQ(server.asked("loginAccountCeneral") + server.asked("loginAccountFacebook"), 0);

	// Gives the phone its normal behaviour back for the second try. The edition must stay, and so
	// must the callback that the running client has registered, or the next report would reach
	// nobody.
	device() = Device{.edition = edition, .onPublisherReport = device().onPublisherReport};
	StoreAgent::script() = {.present = edition == EMPackage::VANDREL};
	StoreHub::script() = {};
	SocialNetwork::script() = {};
	// Editions without a button of their own try again with the general start button.
	tap(*button ? button : "T_Btn_login");
	EXPECT_TRUE(hasServers());
}

// The first three rows differ only in the publisher's answer: code -2 counts as cancelled, text
// that is not JSON as a failed connection, and silence as a timeout. The WeChat row fails because
// no platform is installed on the phone.
INSTANTIATE_TEST_SUITE_P(
    All, EveryMishap,
    testing::Values(
        Mishap{3, "", [](Device& phone) { phone.nextPublisherReport = R"({"pid":"","uid":"","code":"-2"})"; },
               LocaleGlobal::LOGIN_CANCEL},
        Mishap{3, "", [](Device& phone) { phone.nextPublisherReport = "no account"; }, LocaleGlobal::ConnectFail},
        Mishap{3, "", [](Device& phone) { phone.answerAfter = never; }, LocaleGlobal::LOGIN_TIMEOUT},
        Mishap{4, "Button_Facebook", [](Device&) { SocialNetwork::script().code = 1; }, LocaleGlobal::LOGIN_CANCEL},
        Mishap{15, "Button_QQ", [](Device& phone) { phone.nextSignIn = {.result = "UserCancel"}; },
               LocaleGlobal::LOGIN_CANCEL},
        Mishap{15, "Button_QQ", [](Device& phone) { phone.answerAfter = never; }, LocaleGlobal::LOGIN_TIMEOUT},
        Mishap{15, "Button_WeChat", [](Device& phone) { phone.installedPlatforms = {}; },
               LocaleGlobal::WEIXIN_NOT_INSTALL},
        Mishap{1000, "", [](Device&) { StoreAgent::script().code = 5; }, ""},
        Mishap{2000, "", [](Device&) { StoreHub::script().login = R"({"result":"fail"})"; }, ""}));

TEST_F(Editions, ARefusedPlayerLearnsWhyAndIsBackOnTheStartScreen)
{
	server.refuse("loginAccountCeneral", EMError::ACCOUNT_PWD_FAILED);
	arrive(15, "Button_QQ");
	waitFor("T_Btn_Commit");
	EXPECT_EQ(question(), LocaleEMError::label(EMError::ACCOUNT_PWD_FAILED));
	EXPECT_TRUE(exists("T_Btn_login"));
}

TEST_F(Editions, LeavingTheScreenCancelsTheSignIn)
{
	arrive(15, "Button_QQ");
	SceneLogin::change(SceneLogin::START);
	// As long as nextToast() waits, so a timeout of the abandoned sign-in would have shown itself
	// by now.
	wait(40);
	EXPECT_EQ(toast(), "");
	EXPECT_EQ(server.asked("loginAccountCeneral"), 0);
}

TEST_F(Editions, TheNameOfThePlayerIsShownAndATapSignsOut)
{
	arrive(17, "Button_QQ");
	EXPECT_TRUE(hasServers());
	// The name appears later than the servers: it is still hidden here and is read a second
	// afterwards.
	EXPECT_FALSE(shown("T_Panel_Name"));
	wait(1);
	EXPECT_EQ(text("T_Panel_Name"), "刘玄德");
	tap("T_Panel_Name");
	EXPECT_EQ(toast(), LocaleGlobal::LOGOUT_OK);
	EXPECT_TRUE(exists("Button_QQ"));
	// Signing out must outlast a restart, so the button is offered again instead of an automatic
	// sign-in.
	arriveAgain();
	wait(1);
	EXPECT_TRUE(exists("Button_QQ"));
}

TEST_F(Editions, AGuestCanBindTheAccountToFacebook)
{
	arrive(4, "Button_VisitoreLogin");
	EXPECT_TRUE(hasServers());
	enterGame();
	const engine::Value player = InteractUser::getInstance().user->id;
	arriveAgain();
	EXPECT_TRUE(hasServers());
	tap("T_Btn_SwitchingAccount");
	// A guest who is already signed in is not offered to become a guest again.
	EXPECT_FALSE(exists("Button_VisitoreLogin"));
	tap("Button_Facebook");
	EXPECT_TRUE(hasServers());
	EXPECT_EQ(server.asked("bindingAccountFacebook"), 1);
	// After the binding the stored guest login is gone, while the player's id below stays the
	// same: the account has changed its way of signing in, not its owner.
	EXPECT_EQ(DataWarehouse::getInstance().getVisitLoginInfo().account, "");
	enterGame();
	EXPECT_EQ(InteractUser::getInstance().user->id, player);

	arriveAgain();
	EXPECT_TRUE(hasServers());
	tap("T_Btn_SwitchingAccount");
	EXPECT_FALSE(shown("Button_VisitoreLogin"));
	// Gives up the Facebook sign-in, which brings the guest button back. The guest after that is a
	// new player, as the differing id at the end shows.
	tap("Button_Cancellation");
	EXPECT_FALSE(shown("Button_Cancellation"));
	tap("Button_VisitoreLogin");
	EXPECT_TRUE(hasServers());
	enterGame();
	EXPECT_NE(InteractUser::getInstance().user->id, player);
}

TEST_F(Editions, AGuestWithAnOlderFacebookAccountReturnsToIt)
{
	// This account exists before the guest does. The Facebook sign-in must lead to it instead of
	// binding the guest's account.
	const std::string account = server.accounts().ofIdentity("Facebook practice-friend")->name;
	arrive(4, "Button_VisitoreLogin");
	EXPECT_TRUE(hasServers());
	tap("T_Btn_SwitchingAccount");
	tap("Button_Facebook");
	EXPECT_TRUE(hasServers());
	EXPECT_EQ(DataWarehouse::getInstance().getLoginInfo().account, account);
	enterGame();
}

TEST_F(Editions, ARefusedGuestTriesAgainWithTheStartButton)
{
	arrive(4, "Button_VisitoreLogin");
	EXPECT_TRUE(hasServers());
	// Set after the first sign-in, so it meets the restart, which uses the stored account.
	server.refuse("loginAccount", EMError::FAILED);
	arriveAgain();
	agree();
	EXPECT_FALSE(shown("Panel_CurrentServer"));
	tap("T_Btn_login");
	EXPECT_TRUE(hasServers());
	// Still one: the second try returns to the existing guest and creates no other.
	EXPECT_EQ(server.asked("loginGuest"), 1);
}

TEST_F(Editions, AGuestWhosePasswordIsLostGetsANewAccount)
{
	arrive(4, "Button_VisitoreLogin");
	EXPECT_TRUE(hasServers());
	// Empties the keyring but leaves the rest of the stored data, so the client still knows of a
	// guest but has no password for it.
	engine::keyring().setSecrets({});
	arriveAgain();
	tap("Button_VisitoreLogin");
	EXPECT_TRUE(hasServers());
	EXPECT_EQ(server.asked("loginGuest"), 2);
}

TEST_F(Editions, ReportsOfThePublishersPlatformAreIgnoredInTheGame)
{
	device().nextPublisherReport = R"({"pid":"11","uid":"guanyu","code":"0"})";
	arrive(52);
	EXPECT_TRUE(hasServers());
	EXPECT_EQ(DataWarehouse::getInstance().getGavrelLonginInfo().uid, "guanyu");
	enterGame();
	wait(3);
	// Calls the client's callback directly while the game is running. The stored uid must remain
	// that of the player who signed in.
	device().onPublisherReport(R"({"pid":"11","uid":"caocao","code":"0"})");
	EXPECT_EQ(DataWarehouse::getInstance().getGavrelLonginInfo().uid, "guanyu");
}

TEST_F(Editions, TheAccountServiceFindsTheAccountOfAStoresPlayer)
{
	// Each value holds something that an address cannot carry as it is: a space becomes %20, &
	// becomes %26 and the Chinese character becomes three encoded bytes.
	StoreHub::script().login =
	    R"({"result":"success","productCode":"k q","channelId":"1&2","channelUserId":"关","token":"a+b"})";
	// No JSON, so the first try must end with a toast and without a waiting bar.
	account = {"ERROR1"};
	device().packageName = "com.velmic.kq.yxt";
	arrive(2000);
	EXPECT_EQ(nextToast(), LocaleGlobal::ConnectFail);
	wait(1);
	EXPECT_FALSE(WaitingBar::isUp());
	// This answer has no channelUserId. The second address is then expected to carry 1010110101 as
	// uin.
	StoreHub::script().login = R"({"result":"success","productCode":"kq","channelId":"1","token":"a+b"})";
	// The package name changes between the tries, yet both addresses are expected to end with the
	// same channel.
	device().packageName = "com.velmic.kq.uc";
	account = {R"({"account":"zhaoyun","pwd":"changban"})", 500};
	tap("T_Btn_login");
	EXPECT_TRUE(hasServers());
	EXPECT_EQ(DataWarehouse::getInstance().getLoginInfo().account, "zhaoyun");
	const std::string channel = std::to_string(EMPlatformChannel::YUNXIAOTANG);
	// The + of the token is encoded twice in the first address, to %2B and then %252B, and once in
	// the second.
	EXPECT_EQ(check.asked,
	          (std::vector<std::string>{"/check?app=k%20q&sdk=1%262&uin=%E5%85%B3&sess=a%252Bb&ext=" + channel,
	                                    "/check?app=kq&sdk=1&uin=1010110101&sess=a%2Bb&ext=" + channel}));
	for (const std::string& line : logged()) {
		// "a%2" is the beginning of the token in both encodings, so neither it nor the password
		// may reach the log.
		EXPECT_EQ(line.find("a%2"), std::string::npos) << line;
		EXPECT_EQ(line.find("changban"), std::string::npos) << line;
	}
}

TEST_F(Editions, TheStoreCanChangeThePlayerDuringTheGame)
{
	arrive(2000);
	EXPECT_TRUE(hasServers());
	enterGame();
	wait(3);
	engine::single<StoreHub>().say(R"({"result":"logout"})");
	// The logout empties the login at once. The account is back after the news is closed, without
	// a tap on a sign-in button.
	EXPECT_EQ(DataWarehouse::getInstance().getLoginInfo().account, "");
	wait(1);
	closeNews();
	wait(2);
	EXPECT_EQ(DataWarehouse::getInstance().getLoginInfo().account, "zhaoyun");

	enterGame();
	wait(3);
	// Must be set before the store speaks, because its success starts a new question to the
	// account service.
	account = {R"({"account":"machao","pwd":"xiliang"})"};
	engine::single<StoreHub>().say(R"({"result":"success"})");
	wait(1);
	closeNews();
	wait(2);
	EXPECT_EQ(DataWarehouse::getInstance().getLoginInfo().account, "machao");
	// One for the first sign-in, one after the logout and one after the change of player.
	EXPECT_EQ(check.asked.size(), 3);
}

TEST_F(Editions, TheStoreGetsReportsAboutTheRole)
{
	device().packageName = "com.velmic.kq.mi";
	arrive(2000);
	EXPECT_TRUE(hasServers());
	SdkManager& phone = SdkManager::getInstance();
	// There is no role yet, so this call must report nothing. The one report counted below comes
	// from entering the game.
	phone.setDataStringCreaterole();
	enterGame();
	EXPECT_EQ(
	    std::ranges::count_if(device().calls,
	                          [](const std::string& call) { return call.starts_with("StoreHub report createrole"); }),
	    1)
	    << "only roles that exist are reported";
	arriveAgain();
	EXPECT_TRUE(hasServers());
	device().calls.clear();
	enterGame();
	wait(1);
	phone.setDataLoginGameRole();
	// The same call is made under two package names, but loginGameRole is expected only once in
	// the list below.
	device().packageName = "com.velmic.kq.uc";
	phone.setDataLoginGameRole();
	// Leaves only the calls to the store, so that the whole list can be compared with its order.
	std::erase_if(device().calls, [](const std::string& call) { return !call.starts_with("StoreHub"); });
	const auto& player = server.player("zhaoyun");
	const std::string id = std::to_string(player.id);
	// The keys of a report are in alphabetical order. roleCTime belongs before roleId and
	// roleLevelMTime before roleName, so the expected text is built from pieces with gaps at these
	// places.
	const std::string role = R"("roleId":")" + id + R"(","roleLevel":"1",)";
	const std::string rest = R"("roleName":")" + player.name + R"(","vip":"0","zoneId":"127","zoneName":"三国归晋"})";
	const std::string time = std::to_string(Utils::getServerTime());
	const std::string purse = R"({"balance":"100","partyName":"无帮派",)";
	EXPECT_EQ(device().calls,
	          (std::vector<std::string>{"StoreHub report enterServer " + purse + role + rest,
	                                    "StoreHub reportRole " + id + " " + player.name + " 1 127 三国归晋",
	                                    "StoreHub report loginGameRole " + purse + R"("roleCTime":")" + time + R"(",)" +
	                                        role + R"("roleLevelMTime":"1000",)" + rest}));
}

TEST_F(Editions, TheStoreEndsWithTheGame)
{
	arrive(1000);
	EXPECT_TRUE(hasServers());
	open("SystemSettingLayer");
	wait(1);
	tap("T_Btn_Re_Login");
	wait(1);
	EXPECT_EQ(question(), LocaleGlobal::GAME_EXIT_COMFIRM);
	// The question alone must not unload anything; only the player's consent does.
	EXPECT_FALSE(hasAsked("StoreAgent unloadAllPlugins"));
	agree();
	wait(1);
	EXPECT_TRUE(hasAsked("StoreAgent unloadAllPlugins"));
	EXPECT_TRUE(engine::process().ended());
}

TEST_F(Editions, TheStoreDecidesWhatTheBackKeyDoes)
{
	arrive(2000);
	EXPECT_TRUE(hasServers());
	// The store has dealt with the key itself, so the game asks nothing. With "noProvide" the game
	// asks its own question, and with "exit" it ends without one.
	StoreHub::script().exit = R"({"result":"noExit"})";
	pressBack();
	wait(1);
	EXPECT_EQ(question(), "");
	StoreHub::script().exit = R"({"result":"noProvide"})";
	pressBack();
	wait(1);
	EXPECT_EQ(question(), LocaleGlobal::GAME_EXIT_COMFIRM);
	tap("T_Btn_Cancel");
	wait(1);
	EXPECT_FALSE(engine::process().ended());
	// Now the question about the lost connection is open as well. The back key puts the exit
	// question before it, and cancelling must bring it back.
	server.disconnectClients();
	wait(1);
	pressBack();
	wait(1);
	EXPECT_EQ(question(), LocaleGlobal::GAME_EXIT_COMFIRM);
	tap("T_Btn_Cancel");
	wait(1);
	EXPECT_EQ(question(), LocaleGlobal::ConnectFail) << "the player still has to reconnect";
	StoreHub::script().exit = R"({"result":"exit"})";
	pressBack();
	wait(1);
	EXPECT_TRUE(engine::process().ended());
}

namespace {

// What an installed build tells about itself, followed by the edition and channel that SdkManager
// must derive from it.
struct Build {
	int edition;
	const char* packageName;
	const char* customParameter;
	int isEdition;
	int hasChannel;
};

} // namespace

TEST_F(Editions, TheChannelDependsOnTheBuildAndItsStore)
{
	using Package = EMPackage;
	using Channel = EMPlatformChannel;
	constexpr const char* plain = "com.velmic.kq";
	engine::director().platform = Platform::Android;
	// For edition 1000 the store's parameter may replace the package, which brings its own
	// channel, or only the channel. An unknown name or a number in place of a text changes
	// nothing. For edition 2000 the channel follows from the package name, and an unknown one
	// gives VELMIC.
	for (const auto& [edition, packageName, customParameter, isEdition, hasChannel] : {
	         Build{2, plain, "", Package::VELMIC, Channel::VELMIC},
	         Build{52, plain, "", Package::TW_ANDROID_GOOGLEPLAY_FACEBOOK_IAB2, Channel::Gavrel_GooglePlay2},
	         Build{11, plain, "", Package::CN_IOS, Channel::APPSTORE},
	         Build{20, plain, "", Package::CN_ANDROID_YING_YONG_BAO_TALP2, Channel::QQ_TALP2},
	         Build{1002, plain, "", Package::VANDREL_YDMM, Channel::VELMIC},
	         Build{1508, plain, "", Package::VANDREL_IOS_XYZS, Channel::IOS_XYZS},
	         Build{1000, plain, "", Package::VANDREL, Channel::VELMIC},
	         Build{1000, plain, R"({"package":"VANDREL_BD91"})", Package::VANDREL_BD91, Channel::BD91},
	         Build{1000, plain, R"({"channel":"OPPO"})", Package::VANDREL, Channel::OPPO},
	         Build{1000, plain, R"({"package":"?","channel":7})", Package::VANDREL, Channel::VELMIC},
	         Build{2000, "com.velmic.kq.mz", "", Package::TESSOM, Channel::MEIZU},
	         Build{2000, "com.tencent.tmgp.hulp", "", Package::TESSOM, Channel::HULP},
	         Build{2000, "com.velmic.kq.new", "", Package::TESSOM, Channel::VELMIC},
	     }) {
		device().edition = edition;
		device().packageName = packageName;
		StoreAgent::script().present = edition == Package::VANDREL;
		StoreAgent::script().customParameter = customParameter;
		// Built anew in each round, after the phone and the store are set.
		const SdkManager phone;
		EXPECT_EQ(phone.getEMPackage(), isEdition) << edition << customParameter;
		EXPECT_EQ(phone.getEMPlatformChannel(), hasChannel) << edition << packageName << customParameter;
	}
}

TEST_F(Editions, ThereAreDefaultsForWhatThePhoneDoesNotTell)
{
	const SdkManager phone;
	// Asks again at each call. The manager stays the same while the phone and the platform change,
	// so it must not keep earlier answers.
	const auto told = [&phone] {
		return std::vector<std::string>{phone.getPackageName(), phone.getDeviceName(), phone.getIMSI(),
		                                phone.encodeURI("a b"), std::to_string(phone.getVersionCode())};
	};
	using Told = std::vector<std::string>;
	device() = {.versionCode = 7, .packageName = "com.tencent.tmgp.nib", .name = "iPad3,1", .subscriberId = "460"};
	EXPECT_EQ(told(), (Told{"com.velmic.kq", "unknown device", "10101", "", "10101"}));
	// On Android this package name is reported as another one, while the iPad below passes it on
	// unchanged. The device name is the reverse: plain on Android, translated on the iPad.
	engine::director().platform = Platform::Android;
	EXPECT_EQ(told(), (Told{"com.tencent.tmgp.talp", "iPad3,1", "460", "a%20b", "7"}));
	engine::director().platform = Platform::IPad;
	EXPECT_EQ(told(), (Told{"com.tencent.tmgp.nib", "iPad 3 ", "10101", "a%20b", "7"}));
	device().name = "iPad99,1";
	EXPECT_EQ(phone.getDeviceName(), "unknown ios device");
	// The phone still has all its values but does not give them, so each one falls back to its
	// default. Only the default device name depends on the platform.
	device().bridgeAnswers = false;
	EXPECT_EQ(told(), (Told{"com.velmic.kq", "unknown ios device", "10101", "", "10101"}));
	engine::director().platform = Platform::Android;
	EXPECT_EQ(told(), (Told{"com.velmic.kq", "unknown android device", "10101", "", "10101"}));
}

TEST_F(Editions, SomeEditionsReportTheEffectOfAdvertisements)
{
	for (const auto& [edition, calls] : std::map<int, std::vector<std::string>>{
	         {3, {}},
	         {4, {"initGoogleConversionTrackingSDK", "SocialNetwork activateApp"}},
	         {5, {"logLevelUp 7"}},
	     }) {
		startGame({edition});
		device().calls.clear();
		// A new manager is needed to take up the edition just started.
		engine::forget<SdkManager>();
		SdkManager& phone = SdkManager::getInstance();
		// Building the manager asks for the package name, which is no report about advertisements.
		std::erase(device().calls, "_getPackageName");
		phone.logLevelUp(7);
		phone.initGoogleConversionTrackingSDK();
		phone.initFaceBookAds();
		// All three reports are requested in each edition, so the list also shows which of them
		// the edition leaves out.
		EXPECT_EQ(device().calls, calls) << edition;
	}
}

namespace {

struct Entry {
	const char* account;
	const char* password;
	const char* again; // null on the sign-in form
	const char* complaint;
};

} // namespace

TEST_F(Editions, TheFormsRefuseInvalidInput)
{
	// Fourteen characters but 42 bytes in UTF-8, so the limit must count characters. One more
	// makes it too long.
	const std::string longest = "十四个字才是最长的账号名字啊";
	const std::string tooLong = longest + "x";
	arrive(2);
	waitFor("T_Btn_longin");
	// Several rows have two faults, and the complaint shows which is checked first: an empty
	// account before a long password, and unequal passwords before a long account.
	for (const auto& [account, password, again, complaint] : {
	         Entry{"", tooLong.c_str(), nullptr, LocaleGlobal::NOACCOUNT},
	         Entry{tooLong.c_str(), "", nullptr, LocaleGlobal::TextLenLong},
	         Entry{longest.c_str(), "", nullptr, LocaleGlobal::NOPASSWORD},
	         Entry{"liubei", tooLong.c_str(), nullptr, LocaleGlobal::TextLenLong},
	         Entry{"", "", "", LocaleGlobal::NOACCOUNT},
	         Entry{"liubei", "a", "", LocaleGlobal::NOPASSWORD},
	         Entry{tooLong.c_str(), "a", "b", LocaleGlobal::NOTEQUALPASSWORD},
	         Entry{tooLong.c_str(), "a", "a", LocaleGlobal::TextLenLong},
	         Entry{"liubei", tooLong.c_str(), tooLong.c_str(), LocaleGlobal::TextLenLong},
	     }) {
		// T_Btn_register opens the second form from the first one, but submits it once it is open.
		// It is therefore tapped here only while the sign-in button exists, and the rows of the
		// sign-in form come first.
		if (again && exists("T_Btn_longin")) {
			tap("T_Btn_register");
		}
		type(again ? "T_reg_accountContainer" : "T_Lo_accountContainer", account);
		type(again ? "T_reg_passwardContainer" : "T_Lo_passwardconfirmContainer", password);
		if (again) {
			type("T_reg_PasswordsConfirm", again);
		}
		tap(again ? "T_Btn_register" : "T_Btn_longin");
		// The complaint may come as a question or as a toast. Joined, they must give exactly this
		// text, so a second complaint would be noticed.
		EXPECT_EQ(question() + toast(), complaint) << account << password;
		wait(1);
		if (!question().empty()) {
			tap("T_Btn_Commit");
			wait(1);
		}
	}
	// None of the refused forms may have reached the server.
	EXPECT_EQ(server.asked("loginAccount") + server.asked("regist"), 0);
	type("T_reg_accountContainer", longest);
	type("T_reg_passwardContainer", longest);
	type("T_reg_PasswordsConfirm", longest);
	tap("T_Btn_register");
	EXPECT_TRUE(hasServers());
	EXPECT_EQ(toast(), LocaleGlobal::register_success);
	EXPECT_EQ(DataWarehouse::getInstance().getLoginInfo().password, longest);
}

namespace {

// The last field is the number expected in the login message.
struct AccountKind {
	int edition;
	bool hasUserPlugin;
	int sent;
};

} // namespace

TEST_F(Editions, GameLoginsSendTheKindOfAccountOrTheChannel)
{
	// Two different numbers, so the message shows which of the two fields was used.
	constexpr int own = 7;
	constexpr int platform = 77;
	for (const auto& [edition, hasUserPlugin, sent] :
	     {AccountKind{2, true, own}, AccountKind{4, true, own}, AccountKind{15, true, platform},
	      AccountKind{1000, true, platform}, AccountKind{1000, false, own}, AccountKind{2000, true, platform}}) {
		startGame({edition});
		// The new manager must see this round's edition and user plugin.
		engine::forget<SdkManager>();
		StoreAgent::script().hasUserPlugin = hasUserPlugin;
		DataWarehouse& hub = DataWarehouse::getInstance();
		hub.em_account = own;
		hub.eMPlatformChannel = platform;
		hub.setLoginInfo("liubei", "taoyuan", "127");
		PlainServer game;
		hub.SetConnect(SOCKETTYPE_APP, "", std::string(engine::Network::memory), game.port(), false,
		               [&hub] { hub.sendGameLogin(); });
		frames(20);
		// Stops here if nothing has arrived, since front() needs an element.
		ASSERT_EQ(game.received.size(), 1) << edition;
		EXPECT_EQ(game.received.front()[2][1], sent) << edition;
	}
}
