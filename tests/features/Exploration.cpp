#include "kq/interact/InteractUser.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/client/Message.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMError.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/DailyMission.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"

#include <algorithm>

namespace {

class Exploration : public Play {
protected:
	void visit(int energy, const std::string& account = "lv20")
	{
		play(account);
		lord = &server.player(account);
		lord->energy = {energy, energy < 24 ? server.now() + 1000 : 0};
		lord->energyAddedTimes = 0;
		lord->vip = 0;
		open("NewExploreLayer");
		wait(0.5);
	}
	std::string energy() { return text("Panel_Info_1/T_Cost_Energy"); }
	std::string countdown() { return shown("Panel_Info_2") ? text("Panel_Info_2/T_Cost_Energy") : ""; }
	int searchesToday() const
	{
		const auto task =
		    std::ranges::find(lord->dailyMission, EMDailyMission::EXPLORE, &packed::DailyMission::em_dailyMission);
		return task == lord->dailyMission.end() ? 0 : task->times;
	}

	// Searches an area until he meets an elf there.
	void meetElf(const std::string& area)
	{
		for (int search = 0; search < 200 && !exists("ElfAppearLayer"); ++search) {
			tapText(area);
			wait(0.2);
		}
		ASSERT_TRUE(exists("ElfAppearLayer"));
		wait(0.5);
	}

	void winFight()
	{
		waitForScene("SceneSpriteFight");
		wait(1);
		dynamic_cast<ZKGameScene&>(*engine::director().runningScene()).end(GAME_OVER_WIN, {{60, 40}, 1000});
		wait(0.5);
		EXPECT_TRUE(exists("MissionResultLayer"));
		wait(4);
		tapAt({20, 20});
		waitForScene("SceneMain");
		wait(2);
	}

	practice::Player* lord = nullptr;
};

} // namespace

TEST_F(Exploration, TellsOfAFindWhoseAnswerWasLost)
{
	visit(2);
	server.onAnswer = [this](const Message& request, const engine::Value&) {
		if (request.name == "doSearch") {
			server.disconnectClients();
		}
	};
	const int coin = lord->coin;
	tap("T_Btn_Explore");
	wait(0.5);
	agree();
	for (int waits = 0; waits < 20 && toast().empty(); ++waits) {
		wait(0.1);
	}
	EXPECT_GT(lord->coin, coin);
	EXPECT_EQ(server.asked("doSearch"), 1);
	EXPECT_EQ(toast(), "探索所得已放入背包");
}

TEST_F(Exploration, FindsThingsForEnergy)
{
	visit(2);
	EXPECT_EQ(energy(), "2/24");
	const int coin = lord->coin;
	const int searches = searchesToday();
	tap("T_Btn_Explore");
	tap("T_Btn_Explore");
	wait(0.5);
	ASSERT_TRUE(exists("SearchResultLayer"));
	EXPECT_EQ(server.asked("doSearch"), 1);
	EXPECT_EQ(energy(), "1/24");
	EXPECT_EQ(searchesToday(), searches + 1);
	const int found = lord->coin - coin;
	EXPECT_EQ(found, shown("TextDouble") ? 2000 : 1000);
	EXPECT_EQ(text("T_Text_MoneyNumber"), std::to_string(found));
	EXPECT_FALSE(shown("IconExp"));
	EXPECT_NE(text("Text_Conversation"), "");

	tapAt({30, 30});
	wait(0.2);
	EXPECT_FALSE(exists("SearchResultLayer"));

	server.refuse("doSearch", EMError::PACK_FULL);
	tap("T_Btn_Explore");
	wait(0.5);
	EXPECT_FALSE(exists("SearchResultLayer"));
	EXPECT_NE(toast(), "");
	EXPECT_EQ(energy(), "1/24");
	expectSameRecords();
}

TEST_F(Exploration, FindsTheFragmentsThatAreMissing)
{
	PlainClient guanyu(server);
	guanyu.signIn("lv30-guanyu");
	practice::Player& player = server.player("lv30-guanyu");
	player.energy = {1000, 0};
	for (packed::Beauty& beauty : player.beauty) {
		beauty.called = 1;
	}
	packed::Beauty& missing = *player.beauty[4];
	missing.called = 0;
	missing.fragments = 0;
	while (player.energy.amount > 0 && missing.fragments < 2) {
		guanyu.ask("doSearch");
	}
	EXPECT_GE(missing.fragments, 2);
	EXPECT_EQ(guanyu.ask("doSearch")["em_error"], EMError::SUCCESS);
	player.energy = {0, server.now() + 1000};
	EXPECT_EQ(guanyu.ask("doSearch")["em_error"], EMError::NOT_ENOUGH_ENERGY);
}

TEST_F(Exploration, EnergyGrowsByTheServersClock)
{
	visit(23);
	lord->energy.next = server.now() + 4;
	wait(1.2);
	EXPECT_EQ(countdown(), "00:00:03");
	wait(1);
	EXPECT_EQ(countdown(), "00:00:02");
	wait(3);
	EXPECT_EQ(energy(), "24/24");
	EXPECT_EQ(countdown(), "");

	lord->energy = {30, 0};
	wait(0.2);
	EXPECT_EQ(energy(), "30/24");
	const int asked = server.asked("updateEnergy");
	wait(5);
	EXPECT_LE(server.asked("updateEnergy"), asked + 1) << "only the heartbeat asks while the energy is full";
}

TEST_F(Exploration, SellsEnergyToWhoHasNone)
{
	visit(0);
	lord->money = 49;
	wait(0.2);
	tap("T_Btn_Explore");
	wait(0.5);
	EXPECT_EQ(question(), "主公元宝不足了，是否前往充值？");
	tap("T_Btn_Cancel");
	wait(0.5);

	lord->money = 50;
	wait(0.2);
	tap("T_Btn_Explore");
	wait(0.5);
	EXPECT_EQ(question(), "消耗50元宝恢复16精力，是否确定购买？");
	agree();
	wait(0.5);
	EXPECT_EQ(energy(), "16/24");
	EXPECT_EQ(lord->money, 0);
	EXPECT_EQ(server.asked("doSearch"), 0);

	tap("Button_add");
	wait(0.5);
	EXPECT_TRUE(exists("NewTipsWnd")) << "a higher VIP level allows more purchases";
	expectSameRecords();
}

TEST_F(Exploration, MeetsElvesAndOpensTheChestsOfTheDefeated)
{
	play("lv30");
	lord = &server.player("lv30");
	lord->energy = {1000, 0};
	lord->money = 50;
	open("ExploreLayer");
	wait(0.5);
	EXPECT_FALSE(shown("T_Panel_Save"));
	meetElf("涿郡桃园");
	EXPECT_EQ(text("T_Hero_Name"), "左慈");
	tap("T_Btn_Retreat");
	wait(0.5);
	EXPECT_EQ(text("T_SaveName"), "左慈");
	meetElf("洛阳近郊");
	tap("T_Btn_Retreat");
	wait(0.5);
	EXPECT_EQ(text("T_SaveName"), "夏侯惇") << "the latest one is shown";

	tap("T_Btn_Save");
	winFight();
	EXPECT_TRUE(exists("NewExploreLayer")) << "where the fight has begun";

	open("SpriteLayer");
	wait(0.5);
	tap("T_Btn_Reward");
	wait(0.2);
	EXPECT_EQ(text("T_RewardContainer/T_HeroName"), "夏侯惇");
	tap("T_RewardContainer/T_Btn_Surrender");
	wait(0.5);
	const int coin = lord->coin;
	tap("T_Btn_Chest_2");
	wait(0.5);
	EXPECT_EQ(lord->money, 0);
	EXPECT_EQ(lord->coin, coin + 24000);
	tap("TipsUi_Acquire/T_Btn_Commit");
	wait(0.5);
	tap("T_Btn_Chest_2");
	tap("T_Btn_Chest_3");
	wait(0.5);
	EXPECT_EQ(question(), "主公元宝不足了，是否前往充值？");
	EXPECT_EQ(server.asked("openActivityElfBossBoxReward"), 1);
	expectSameRecords();
}

TEST_F(Exploration, ElvesLeaveAfterTwoHours)
{
	play("lv30-busy");
	open("SpriteLayer");
	wait(0.5);
	EXPECT_TRUE(shown("T_EnchantressContainer/T_Text_Surrended")) << "the first has been defeated";
	tap("T_Btn_Reward");
	wait(0.2);
	EXPECT_TRUE(control("T_RewardContainer/T_Btn_Surrender").isEnabled());
	server.setAhead(2 * 3600);
	server.push("pushUpdateServerTime", {server.now()});
	wait(1.5);
	EXPECT_FALSE(control("T_RewardContainer/T_Btn_Surrender").isEnabled());
	tap("T_BtnEnchantress");
	wait(0.2);
	tap("T_EnchantressContainer/T_Btn_Surrender");
	wait(0.5);
	EXPECT_EQ(server.asked("startActivityElfBoss"), 0);
}
