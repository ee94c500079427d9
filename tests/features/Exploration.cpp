/*
 * Tests the search for finds: its cost in energy, its result on the page, an answer that gets
 * lost, the growth of energy with time and its sale. visit sets the server's player to known
 * values before it opens the page, and small helpers read the energy and its countdown from there.
 * The search for missing fragments needs many requests, so it uses a PlainClient instead of the
 * page.
 */
#include "kq/interact/InteractUser.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMError.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/DailyMission.h"

#include <algorithm>

namespace {

class Exploration : public Play {
protected:
	void visit(int energy, const std::string& account = "lv20")
	{
		play(account);
		lord = &server.player(account);
		// Below the full 24, the next point is due in 1000 seconds, too late to disturb a test.
		// From 24 on no time is set.
		lord->energy = {energy, energy < 24 ? server.now() + 1000 : 0};
		// No purchase today and VIP level 0 leave room for exactly one.
		lord->energyAddedTimes = 0;
		lord->vip = 0;
		open("NewExploreLayer");
		wait(0.5);
	}
	std::string energy() { return text("Panel_Info_1/T_Cost_Energy"); }
	// An empty text stands for a hidden countdown, as when the energy is full.
	std::string countdown() { return shown("Panel_Info_2") ? text("Panel_Info_2/T_Cost_Energy") : ""; }
	int searchesToday() const
	{
		// A task without an entry in the list counts as 0 searches.
		const auto task =
		    std::ranges::find(lord->dailyMission, EMDailyMission::EXPLORE, &packed::DailyMission::em_dailyMission);
		return task == lord->dailyMission.end() ? 0 : task->times;
	}

	practice::Player* lord = nullptr;
};

} // namespace

TEST_F(Exploration, TellsOfAFindWhoseAnswerWasLost)
{
	visit(2);
	loseAnswerTo("doSearch");
	const int coin = lord->coin;
	tap("T_Btn_Explore");
	wait(0.5);
	agree();
	// The message comes some time after the reconnection. This waits up to 2 seconds for it and
	// stops at once when it appears, before it can vanish again.
	for (int waits = 0; waits < 20 && toast().empty(); ++waits) {
		wait(0.1);
	}
	EXPECT_GT(lord->coin, coin);
	// The search was done although its answer was lost. Sending it again would take the second
	// point of energy.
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
	// Comes before the answer to the first tap and must not start another search: one request, one
	// point of energy and one counted search are expected.
	tapAtOnce("T_Btn_Explore");
	wait(0.5);
	ASSERT_TRUE(exists("SearchResultLayer"));
	EXPECT_EQ(server.asked("doSearch"), 1);
	EXPECT_EQ(energy(), "1/24");
	EXPECT_EQ(searchesToday(), searches + 1);
	const int found = lord->coin - coin;
	// Chance may double the 1000 coins, so the mark on the page decides which sum is right.
	EXPECT_EQ(found, shown("TextDouble") ? 2000 : 1000);
	EXPECT_EQ(text("T_Text_MoneyNumber"), std::to_string(found));
	EXPECT_FALSE(shown("IconExp"));
	EXPECT_NE(text("Text_Conversation"), "");

	tapAt({30, 30});
	wait(0.2);
	EXPECT_FALSE(exists("SearchResultLayer"));

	// A refused search costs nothing, so the energy stays at 1.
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
	// All others are called, so this is the one beauty who still needs fragments.
	packed::Beauty& missing = *player.beauty[4];
	missing.called = 0;
	missing.fragments = 0;
	// Stops at two fragments or when the energy is used up, and the check below tells which it
	// was.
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
	// The countdown shows 3 and then 2. After 5.2 seconds in all, the last point has come and the
	// countdown is gone.
	lord->energy.next = server.now() + 4;
	wait(1.2);
	EXPECT_EQ(countdown(), "00:00:03");
	wait(1);
	EXPECT_EQ(countdown(), "00:00:02");
	wait(3);
	EXPECT_EQ(energy(), "24/24");
	EXPECT_EQ(countdown(), "");

	// Energy above the maximum is kept and shown as it is.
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
	// One less than the price of 50.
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
	// The purchase doesn't go on to search by itself, though it began with a tap on that button.
	EXPECT_EQ(server.asked("doSearch"), 0);

	tap("Button_add");
	wait(0.5);
	EXPECT_TRUE(exists("NewTipsWnd")) << "a higher VIP level allows more purchases";
	expectSameRecords();
}
