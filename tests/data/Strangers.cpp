/*
 * Plays clients that send too much, too long or impossible things to a practice server, and checks
 * that it limits them while others go on playing. The fixture gives each test an engine and a
 * server; PlainClients connect to that server, and the results are read from em_error in the
 * replies, from isCut, or from the player on the server. Some tests lower a limit of the server
 * first so that few clients reach it. Time passes through running.frame, the device clock or
 * server.setAhead.
 */
#include "engine/Clock.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Guilds.h"
#include "practice/RewardMail.h"
#include "practice/answers/Elves.h"
#include "tests/PlainClient.h"
#include "vtk/em/EMReward.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/packed/SiegeDay.h"

#include <gtest/gtest.h>

#include <deque>
#include <limits>

using engine::Value;

namespace {

// Friends join the practice server of a player, and so can anybody else who reaches it.
class Strangers : public testing::Test {
protected:
	// Members are built in this order and destroyed in reverse, so the engine is there before the
	// server and outlasts it.
	engine::Engine running{{.application = "app"}};
	practice::Server server;
};

// Everything but the name stays the same, so two different results can only come from the name or
// from what was registered before.
Value registrationOf(PlainClient& client, const std::string& name)
{
	return client.ask("regist", {EMAccount::VELMIC, name, "secret", 7})["em_error"];
}

} // namespace

TEST_F(Strangers, CantFillTheMemoryWithLongTexts)
{
	PlainClient stranger(server);
	const std::string longest(practice::Answers::longestText, 'x');
	EXPECT_EQ(registrationOf(stranger, longest), EMError::SUCCESS);
	// The limit itself is still allowed, and one character more is refused.
	EXPECT_EQ(registrationOf(stranger, longest + "x"), EMError::STRING_ILLEGAL);
	stranger.signIn("lv60");
	// The limit also holds for texts inside a list.
	EXPECT_EQ(stranger.ask("saveSearchTeam", {1, Value::list({longest + "x"})})["em_error"], EMError::STRING_ILLEGAL);
	// A text this long costs the connection instead of getting an error as its answer.
	stranger.send("regist", {EMAccount::VELMIC, std::string(100'000, 'x'), "secret", 7});
	stranger.listen();
	stranger.listen();
	EXPECT_TRUE(stranger.isCut());
}

TEST_F(Strangers, CantFreezeTheGameWithManyRequests)
{
	constexpr int flood = 1000;
	constexpr double answering = 0.001;
	PlainClient stranger(server);
	PlainClient guanyu(server);
	guanyu.signIn("lv1-guanyu");
	int answers = 0;
	// Each answer takes 0.001 seconds of the device clock, so answering all 1000 requests would
	// take a whole second. The hook is set after guanyu has signed in, which keeps his sign-in out
	// of the count.
	server.onAnswer = [&](const Message&, const Value&) {
		++answers;
		engine::deviceClock().advance(answering);
	};
	for (int request = 0; request < flood; ++request) {
		stranger.send("syncStatus");
	}
	running.frame(0.1);
	EXPECT_GT(answers, 0);
	// Fewer than 20 answers means that one frame spends less than 0.02 seconds on them and leaves
	// the rest for later frames.
	EXPECT_LT(answers, 20);
	EXPECT_EQ(guanyu.ask("sayToWorld", {"hello"})["em_error"], EMError::SUCCESS);
	// His reply has come while requests of the stranger were still waiting, so he didn't have to
	// queue behind them.
	EXPECT_LT(answers, flood);
	for (int frame = 0; frame < flood; ++frame) {
		running.frame(0.1);
	}
	// Nothing is dropped, only delayed: 1000 requests of the stranger and the one of guanyu make
	// 1001.
	EXPECT_EQ(answers, flood + 1);
}

TEST_F(Strangers, GiveWayWhenTheServerIsFull)
{
	constexpr int crowd = 600;
	PlainClient guanyu(server);
	guanyu.signIn("lv1-guanyu");
	PlainClient zhangfei(server);
	EXPECT_EQ(zhangfei.ask("loginMethodTwo", PlainClient::entry("zhangfei"))["em_error"], EMError::SUCCESS);
	// A deque doesn't move its elements when it grows at the end, so the connected clients stay
	// where they are.
	std::deque<PlainClient> strangers;
	while (std::ssize(strangers) < crowd) {
		strangers.emplace_back(server);
	}
	running.frame(0.1);
	running.frame(0.1);
	// Among clients that haven't logged in, the oldest connection goes first and the newest stays.
	EXPECT_TRUE(strangers.front().isCut());
	EXPECT_FALSE(strangers.back().isCut());

	PlainClient zhaoyun(server);
	zhaoyun.signIn("lv1-zhaoyun");
	// Both guanyu and zhangfei connected before the whole crowd, but they have logged in and
	// therefore keep their places.
	EXPECT_EQ(guanyu.ask("syncStatus")["em_error"], EMError::SUCCESS);
	// He has taken his time to choose a figure.
	EXPECT_EQ(zhangfei.ask("createUser", {"张飞", 0, EMRoleType::MALE})["em_error"], EMError::SUCCESS);
}

TEST_F(Strangers, CantTakeAllPlaces)
{
	server.mostSessions = 10;
	std::deque<PlainClient> strangers;
	for (int client = 0; client < 10; ++client) {
		EXPECT_EQ(strangers.emplace_back(server).ask("loginMethodTwo", PlainClient::entry("zhangfei"))["em_error"],
		          EMError::SUCCESS);
	}
	// Each login ends the connection that the account had before, so only the last of the ten is
	// left.
	EXPECT_EQ(std::ranges::count_if(strangers, &PlainClient::isCut), 9) << "an account has one connection";

	const auto join = [&](const std::string& account) { strangers.emplace_back(server).signIn(account); };
	// Twelve lords are more than the ten sessions allowed above, and all of them have signed in.
	for (int lord = 0; lord < 12; ++lord) {
		join("lv1-" + std::to_string(lord));
	}
	PlainClient guanyu(server);
	guanyu.signIn("lv1-guanyu");
	for (int client = 0; client < 10; ++client) {
		strangers.emplace_back(server);
	}
	EXPECT_EQ(guanyu.ask("syncStatus")["em_error"], EMError::SUCCESS);
	// Places 0 to 9 belong to the clients of zhangfei and 10 to 21 to the lords, so this is the
	// last lord who joined.
	EXPECT_EQ(strangers.at(10 + 11).ask("syncStatus")["em_error"], EMError::SUCCESS) << "most of the others stay, too";
}

TEST_F(Strangers, CantFillAWorldWithLords)
{
	constexpr int otherServer = 101;
	server.mostLords = 2;
	PlainClient stranger(server);
	const auto signIn = [&](const std::string& account) {
		return stranger.ask("loginMethodTwo", PlainClient::entry(account))["em_error"];
	};
	stranger.signIn("lv1-guanyu");
	// With one lord in a world for two, a new account may still come in. The next sign-in takes
	// the second place.
	EXPECT_EQ(signIn("zhangfei"), EMError::SUCCESS);
	stranger.signIn("lv1");
	EXPECT_EQ(signIn("lv1-zhaoyun"), EMError::REGISTER_MAX_LIMIT);
	EXPECT_EQ(signIn("zhangfei"), EMError::REGISTER_MAX_LIMIT);
	// Creating a figure is refused as well as logging in, while guanyu, who already has his
	// figure, gets in below.
	EXPECT_EQ(stranger.ask("createUser", {"张飞", 0, EMRoleType::MALE})["em_error"], EMError::REGISTER_MAX_LIMIT);
	EXPECT_EQ(signIn("lv1-guanyu"), EMError::SUCCESS);
	// Lords are counted for each world, so the full one doesn't keep him out of another.
	stranger.signIn("lv1-zhaoyun", otherServer);

	// This is 86401 seconds, one more than a day. Lords who stayed away that long no longer take
	// up a place.
	server.setAhead(24 * 60 * 60 + 1);
	stranger.signIn("zhangfei");
	EXPECT_EQ(stranger.ask("createUser", {"张飞", 0, EMRoleType::MALE})["em_error"], EMError::SUCCESS)
	    << "the others haven't come for a day";
}

TEST_F(Strangers, CantFillTheDiskWithAccounts)
{
	constexpr int hour = 60 * 60;
	// Uses up the accounts that may be created for now, before the first client connects.
	while (server.accounts().createGuest()) {
	}
	PlainClient guanyu(server);
	EXPECT_EQ(guanyu.ask("loginGuest")["em_error"], EMError::SUCCESS) << "a friend always gets in";
	EXPECT_EQ(guanyu.ask("loginGuest")["em_error"], EMError::REGISTER_MAX_LIMIT);
	constexpr int noServer = 0;
	PlainClient zhangfei(server);
	// Server 0 lets the sign-up fail only after the account has been made, which the second
	// attempt shows by its different error.
	const auto signUp = [&](const std::string& account) {
		return zhangfei.ask("loginMethodTwo", PlainClient::entry(account, "secret", noServer))["em_error"];
	};
	EXPECT_EQ(signUp("zhangfei"), EMError::FAILED);
	EXPECT_EQ(signUp("zhangfei-2"), EMError::ACCOUNT_PWD_FAILED) << "he has an account, though he can't play there";
	// New accounts are possible again after an hour.
	engine::deviceClock().advance(hour);
	EXPECT_EQ(guanyu.ask("loginGuest")["em_error"], EMError::SUCCESS);
}

TEST_F(Strangers, CantMakeListsLongByRepeatingRequests)
{
	constexpr int times = 3;
	PlainClient stranger(server);
	stranger.signIn("lv60");
	practice::Player& lord = server.player("lv60");
	const auto enter = [&](const char* code) {
		EXPECT_EQ(stranger.ask("enterCouponCode", {code})["em_error"], EMError::SUCCESS);
	};
	const int neighbour = server.world(PlainClient::newestServer).neighbours().front()->id;
	const auto progress = [&] { return stranger.ask("loadActivityDatas")["activityDataVOs"].size(); };
	// Taken before the loop, so that the checks below measure only what the repetitions add.
	const auto usualProgress = progress();
	const auto usualActivities = server.activities().size();
	for (int time = 0; time < times; ++time) {
		enter("begin CONSUME_MONEY");
		enter("begin BUY_MONEY");
		enter("charge 3");
		enter("end BUY_MONEY");
		stranger.ask("sayToUser", {neighbour, "hello"});
	}
	// CONSUME_MONEY is begun three times and never ended, yet counts once. BUY_MONEY is ended in
	// each round and leaves nothing.
	EXPECT_EQ(server.activities().size(), usualActivities + 1);
	enter("charge 3");
	EXPECT_EQ(progress(), usualProgress);
	// Forgets what was pushed so far. Three messages to the neighbour then bring a single chat
	// message once the clock has moved on.
	stranger.heard.clear();
	server.setAhead(1);
	stranger.listen();
	stranger.listen();
	EXPECT_EQ(std::ranges::count(stranger.heard, "pushChatMessage", &PlainClient::Heard::name), 1);

	constexpr int flood = 2000;
	for (int count = 0; count < flood; ++count) {
		sendReward(lord, EMReward::DEFAULT, {});
		practice::meetElf(lord, 1);
	}
	EXPECT_EQ(lord.mails.size(), 1000u);
	// The ids go on rising past 2000 while the list stays at 1000 mails, so the newest mail is
	// kept.
	EXPECT_GT(lord.mails.back().id, flood);
	EXPECT_EQ(stranger.ask("loadElfInfos")["elfInfos"].size(), 100u);
}

TEST_F(Strangers, CantGuessTheAccountOfAGuest)
{
	constexpr std::size_t guessable = 16;
	PlainClient client(server);
	const std::string one = client.ask("loginGuest")["account"].text();
	const std::string other = client.ask("loginGuest")["account"].text();
	EXPECT_GT(one.size(), guessable);
	// The names must differ in their last eight characters, too. If a name were shorter than that,
	// substr would throw.
	EXPECT_NE(one.substr(one.size() - 8), other.substr(other.size() - 8));
}

TEST_F(Strangers, CantStoreImpossibleNumbers)
{
	constexpr int highest = std::numeric_limits<int>::max();
	constexpr int city = 1;
	PlainClient cheat(server);
	cheat.signIn("lv60");
	EXPECT_EQ(cheat.ask("buyVIPGift", {highest})["em_error"], EMError::PARAM_ERROR);
	EXPECT_EQ(cheat.ask("startGCLDfight", {city})["em_error"], EMError::SUCCESS);
	EXPECT_EQ(cheat.ask("logGCLDfight", {city, highest, highest, true, 60, 10, 50, Value(), ""})["em_error"],
	          EMError::SUCCESS);
	// The number is taken as reported and must not have wrapped around on its way.
	EXPECT_EQ(server.player("lv60").gcldDailyData.hp, highest);
}

TEST_F(Strangers, CantMakeSumsOverflow)
{
	constexpr int highest = std::numeric_limits<int>::max();
	// One such amount fits into an int, but two make 2200000000, more than the 2147483647 that it
	// can hold.
	constexpr int most = 1'100'000'000;
	PlainClient rich(server);
	rich.signIn("lv60-busy");
	practice::Player& lord = server.player("lv60-busy");
	lord.money = lord.moneyBought = lord.vipExp = highest - 1;
	for (int time = 0; time < 2; ++time) {
		EXPECT_EQ(rich.ask("enterCouponCode", {"charge 8"})["em_error"], EMError::SUCCESS);
		lord.coin = most;
		EXPECT_EQ(rich.ask("donateCoin", {most})["em_error"], EMError::SUCCESS);
		EXPECT_EQ(rich.ask("donateMoney", {most})["em_error"], EMError::SUCCESS);
		// This only comes out if the purchase stopped at the highest int: from there, the donation
		// leaves 1047483647.
		EXPECT_EQ(lord.money, highest - most);
		lord.money = highest;
	}
	EXPECT_EQ(lord.moneyBought, highest);
	EXPECT_EQ(practice::guildOf(lord)->wealth, highest);
	EXPECT_EQ(lord.membership.totalContribution, highest);
	// An end that lies in the past makes the next frame change the day, when the guild gains its
	// exp.
	server.world(PlainClient::newestServer).dayEnds() = 0;
	running.frame(0.1);
	EXPECT_EQ(practice::guildOf(lord)->exp, highest);
}

TEST_F(Strangers, GetNothingForADefeat)
{
	constexpr int stage = 1;
	PlainClient cheat(server);
	cheat.signIn("lv60");
	const int exp = server.player("lv60").exp;
	const Value drops = cheat.ask("startPve", {stage})["rewards"];
	// A lost fight can't claim the drops. The refused report doesn't use them up either, since the
	// same drops are accepted with a victory below.
	EXPECT_EQ(cheat.ask("logPve", {stage, false, 60, 10, 50, drops, ""})["em_error"], EMError::PARAM_ERROR);
	EXPECT_EQ(server.player("lv60").exp, exp);
	EXPECT_EQ(cheat.ask("logPve", {stage, true, 60, 10, 50, drops, ""})["em_error"], EMError::SUCCESS);
	EXPECT_GT(server.player("lv60").exp, exp);
}
