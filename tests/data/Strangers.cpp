#include "engine/Clock.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "tests/PlainClient.h"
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
	engine::Engine running{{.application = "app"}};
	practice::Server server;
};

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
	EXPECT_EQ(registrationOf(stranger, longest + "x"), EMError::STRING_ILLEGAL);
	stranger.signIn("lv60");
	EXPECT_EQ(stranger.ask("saveSearchTeam", {1, Value::list({longest + "x"})})["em_error"], EMError::STRING_ILLEGAL);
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
	server.onAnswer = [&](const Message&, const Value&) {
		++answers;
		engine::deviceClock().advance(answering);
	};
	for (int request = 0; request < flood; ++request) {
		stranger.send("syncStatus");
	}
	running.frame(0.1);
	EXPECT_GT(answers, 0);
	EXPECT_LT(answers, 20);
	EXPECT_EQ(guanyu.ask("sayToWorld", {"hello"})["em_error"], EMError::SUCCESS);
	EXPECT_LT(answers, flood);
	for (int frame = 0; frame < flood; ++frame) {
		running.frame(0.1);
	}
	EXPECT_EQ(answers, flood + 1);
}

TEST_F(Strangers, GiveWayWhenTheServerIsFull)
{
	constexpr int crowd = 600;
	PlainClient guanyu(server);
	guanyu.signIn("lv1-guanyu");
	PlainClient zhangfei(server);
	EXPECT_EQ(zhangfei.ask("loginMethodTwo", PlainClient::entry("zhangfei"))["em_error"], EMError::SUCCESS);
	std::deque<PlainClient> strangers;
	while (std::ssize(strangers) < crowd) {
		strangers.emplace_back(server);
	}
	running.frame(0.1);
	running.frame(0.1);
	EXPECT_TRUE(strangers.front().isCut());
	EXPECT_FALSE(strangers.back().isCut());

	PlainClient zhaoyun(server);
	zhaoyun.signIn("lv1-zhaoyun");
	EXPECT_EQ(guanyu.ask("syncStatus")["em_error"], EMError::SUCCESS);
	// He has taken his time to choose a figure.
	EXPECT_EQ(zhangfei.ask("createUser", {"张飞", 0, EMRoleType::MALE})["em_error"], EMError::SUCCESS);
}

TEST_F(Strangers, CantGuessTheAccountOfAGuest)
{
	constexpr std::size_t guessable = 16;
	PlainClient client(server);
	const std::string one = client.ask("loginGuest")["account"].text();
	const std::string other = client.ask("loginGuest")["account"].text();
	EXPECT_GT(one.size(), guessable);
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
	EXPECT_EQ(server.player("lv60").gcldDailyData.hp, highest);
}

TEST_F(Strangers, GetNothingForADefeat)
{
	constexpr int stage = 1;
	PlainClient cheat(server);
	cheat.signIn("lv60");
	const int exp = server.player("lv60").exp;
	const Value drops = cheat.ask("startPve", {stage})["rewards"];
	EXPECT_EQ(cheat.ask("logPve", {stage, false, 60, 10, 50, drops, ""})["em_error"], EMError::PARAM_ERROR);
	EXPECT_EQ(server.player("lv60").exp, exp);
	EXPECT_EQ(cheat.ask("logPve", {stage, true, 60, 10, 50, drops, ""})["em_error"], EMError::SUCCESS);
	EXPECT_GT(server.player("lv60").exp, exp);
}
