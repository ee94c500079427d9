/*
 * Plays through the gifts that a player can take: for a new level, for time online, for the first
 * days and from the money fund. In most tests a game client plays against a practice server; the
 * record on the server, kept in `lord`, is changed or read directly, and the screen or the count
 * of requests is compared with it. One test leaves the screen out and sends its requests through a
 * PlainClient, so that the server's own checks decide.
 */
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "kq/scene/SceneManager.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMMoneyFundType.h"

#include "engine/Clock.h"

namespace {

class Packs : public Play {
protected:
	void visit(const char* account)
	{
		play(account);
		// Points at the server's own record, so a test can raise a level or read the money without
		// a request. It is null until the player has been looked up.
		lord = &server.player(account);
	}

	practice::Player* lord = nullptr;
};

} // namespace

TEST_F(Packs, ANewLevelBringsAPackWhichIsPaidOnce)
{
	visit("lv4");
	constexpr int unlocking = 10;
	lord->mission.id = unlocking;
	wait(0.3);
	open("LevelRewadsLayer");
	wait(0.5);
	const int money = lord->money;
	tap("T_Btn_Reward");
	wait(0.3);
	EXPECT_EQ(server.asked("acceptLevelPackReward"), 0) << "the first pack is for level 5";
	lord->level = 5;
	wait(0.3);
	EXPECT_TRUE(exists("T_Btn_Reward/Panel_Attention_Icon"));
	// The tap below has to wait until the level-up screen has gone.
	while (exists("RoleLevelUp")) {
		wait(0.5);
	}

	// The reply is lost, but the record tells that the pack has been taken.
	loseAnswerTo("acceptLevelPackReward");
	tap("T_Btn_Reward");
	// The second tap comes before any answer, yet the server may count just one request.
	tapAtOnce("T_Btn_Reward");
	wait(0.5);
	goOn("lv4");
	wait(1);
	EXPECT_EQ(lord->money, money + 20);
	EXPECT_EQ(server.asked("acceptLevelPackReward"), 1);
	EXPECT_TRUE(shown("T_Text_Rewarded"));
	expectSameRecords();
}

TEST_F(Packs, ClientAndServerCountTheSameTimeOnline)
{
	visit("lv40");
	open("OnlineRewadsLayer");
	pass(170);
	EXPECT_FALSE(exists("T_Btn_Reward/Panel_Attention_Icon"));
	// 170 seconds are too few and 200 are enough, so the first gift is due somewhere between.
	pass(30);
	EXPECT_TRUE(exists("T_Btn_Reward/Panel_Attention_Icon"));
	tap("T_Btn_Reward");
	tapAtOnce("T_Btn_Reward");
	wait(0.5);
	EXPECT_TRUE(shown("T_Text_Rewarded"));
	tap("T_Btn_Reward");
	wait(0.3);
	EXPECT_EQ(server.asked("acceptOnlineReward"), 1);
	// Both sides count for themselves, so the two sums may differ by some seconds.
	EXPECT_NEAR(InteractUser::getInstance().record().onlineTime_reward, lord->onlineTime_reward, 12);
}

// A client can ask for anything.
TEST_F(Packs, NothingIsPaidBeforeItsTimeOrTwice)
{
	PlainClient client(server);
	client.signIn("lv40");
	lord = &server.player("lv40");
	lord->vip = 1;
	const auto ask = [&](const char* request, std::vector<engine::Value> arguments = {}) {
		return client.ask(request, std::move(arguments))["em_error"].integer();
	};
	const int money = lord->money;
	EXPECT_EQ(ask("acceptOnlineReward"), EMError::PARAM_ERROR);
	EXPECT_EQ(ask("acceptLevelPackReward", {100}), EMError::PARAM_ERROR);
	EXPECT_EQ(ask("acceptSevenDayPackReward", {2}), EMError::PARAM_ERROR);
	EXPECT_EQ(ask("acceptSevenDayPackReward", {8}), EMError::PARAM_ERROR);
	EXPECT_EQ(ask("drawSevenFoundRewards", {1}), EMError::PARAM_ERROR);
	EXPECT_EQ(ask("acceptMonthCardReward"), EMError::PARAM_ERROR);
	EXPECT_EQ(ask("acceptMoneyFundReward", {EMMoneyFundType::NORMAL}), EMError::PARAM_ERROR);
	EXPECT_EQ(ask("buyMoneyFund", {EMMoneyFundType::NORMAL}), EMError::NOT_ENOUGH_VIP);
	// A refusal must not touch the money, whichever check has caused it.
	EXPECT_EQ(lord->money, money);

	lord->vip = 2;
	EXPECT_EQ(ask("buyMoneyFund", {EMMoneyFundType::NORMAL}), EMError::SUCCESS);
	EXPECT_EQ(ask("buyMoneyFund", {EMMoneyFundType::NORMAL}), EMError::PARAM_ERROR);
	EXPECT_EQ(ask("acceptMoneyFundReward", {EMMoneyFundType::NORMAL}), EMError::SUCCESS);
	EXPECT_EQ(ask("acceptMoneyFundReward", {EMMoneyFundType::NORMAL}), EMError::REWARD_ALREADY_ACCEPT);
	EXPECT_EQ(ask("acceptSevenDayPackReward", {1}), EMError::SUCCESS);
	EXPECT_EQ(ask("acceptSevenDayPackReward", {1}), EMError::REWARD_ALREADY_ACCEPT);
	// The fund costs 300, and the two gifts bring 60 together: 1000 would become 760. A second
	// payment of either gift would show here.
	EXPECT_EQ(lord->money, money - 300 + 60);
}

TEST_F(Packs, OffersGreetThePlayerOnceInARun)
{
	reachLogin();
	signIn("lv40");
	waitFor("T_Btn_login");
	tap("T_Btn_login");
	waitFor("LoadingUIQuick");
	waitForScene("SceneMain");
	frames();
	EXPECT_TRUE(exists("SignInLayer"));
	EXPECT_FALSE(exists("FirstChargeTipsLayer")) << "the tick on the calendar can be seen";
	tap("FuliMainLayer/T_Btn_Back");
	wait(0.5);
	EXPECT_TRUE(exists("FirstChargeTipsLayer") && exists("SevenDaysTipsLayer"));
	closeGreetings();
	EXPECT_FALSE(exists("FirstChargeTipsLayer") || exists("SevenDaysTipsLayer") || exists("FuliMainLayer"));
	// Entering the main scene again in the same run must not bring the greetings back.
	SceneManager::relpaceScene("SceneMain");
	frames(5);
	waitForScene("SceneMain");
	frames();
	EXPECT_FALSE(exists("FirstChargeTipsLayer") || exists("SevenDaysTipsLayer") || exists("FuliMainLayer"));
}
