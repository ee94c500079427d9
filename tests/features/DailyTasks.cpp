/*
 * Tests the daily tasks: their activity points, rewards and chests, the way from a task to its
 * screen, the start of a new day and the counting of what the player does. Most tests use visit,
 * which enters finished work into the server's record and then opens the page. Later changes to
 * that record need a short wait before the page shows them. The last test opens no page and sends
 * the requests itself.
 */
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractPve.h"
#include "kq/interact/InteractUser.h"
#include "practice/answers/Melee.h"
#include "tests/Play.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/DailyMission.h"

#include "engine/Lists.h"

namespace {

using Task = EMDailyMission;

class DailyTasks : public Play {
protected:
	// The work is counted before the page opens, so the page starts with the tasks in the wanted
	// state. An empty list leaves the progress of the account as it is.
	void visit(std::initializer_list<packed::DailyMission> done)
	{
		play("lv30");
		player = &server.player("lv30");
		for (const packed::DailyMission& task : done) {
			player->count(task.em_dailyMission, task.times);
		}
		wait(0.2);
		open("DailyTaskLayer");
		wait(0.5);
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(DailyTasks, BringRewardsAndOpenChests)
{
	visit({{Task::HERO_BREAKTHROUGH, 1},
	       {Task::EQUIP_UPGRADE, 50}, // Only 5 of them count.
	       {Task::EQUIP_ADVANCE, 1},
	       {Task::WEAR_WASH, 1},
	       {Task::SKILL_UP, 1},
	       {Task::RECRUITE_COIN, 1}});
	EXPECT_EQ(text("T_ActionNumber"), "30");
	// The second chest needs 60 points and 30 are reached, so 30 are missing.
	EXPECT_EQ(text("T_Text_Require"), "还需30活跃度");
	EXPECT_EQ(text("Number_2"), "60");
	// Finished tasks stand above the others.
	EXPECT_EQ(text("T_Text_Task"), "突破武将1次");
	const int soul = player->heroSoul;
	tap("T_Btn_Receive");
	wait(0.3);
	EXPECT_EQ(player->heroSoul, soul + 3000);
	EXPECT_FALSE(shown("T_Btn_Receive"));

	const int money = player->money;
	tap("T_Btn_Chest_1");
	wait(0.3);
	tap("T_Btn_RewardAll");
	wait(0.5);
	EXPECT_FALSE(exists("MissonUI_Chest_Tips"));
	EXPECT_EQ(player->money, money + 5);
	// An emptied chest must not open again. Neither this tap nor those on the second chest, whose
	// points are not reached, may send a request, which the count of 1 at the end confirms.
	tap("T_Btn_Chest_1");
	wait(0.3);
	EXPECT_FALSE(exists("MissonUI_Chest_Tips"));
	// The next chest shows what it will bring.
	tap("T_Btn_Chest_2");
	wait(0.3);
	tap("T_Btn_RewardAll");
	wait(0.3);
	EXPECT_EQ(server.asked("openDailyMissionReward"), 1);
}

TEST_F(DailyTasks, LeadToTheirScreens)
{
	visit({});
	tapText("前往");
	wait(1);
	EXPECT_TRUE(exists("MissionMainLayer"));
	EXPECT_FALSE(exists("DailyTaskLayer"));
}

TEST_F(DailyTasks, LeadToTheMeleeFromItsLevelOn)
{
	visit({});
	// Relies on the melee being the last row of the list. The row is scrolled into view before the
	// position of its button is read, because scrolling moves it.
	const auto go = [this] {
		auto& list = dynamic_cast<engine::ListView&>(control("T_List"));
		engine::Node& melee = *list.children().back();
		list.scrollToChild(melee);
		wait(0.3);
		tapAt(engine::control(melee, "T_Btn_Go").worldBounds().centre());
		wait(0.5);
	};
	go();
	// At level 30 both refusals would apply. While no melee runs, this one comes first, and the
	// level is mentioned only after beginMelee.
	EXPECT_EQ(toast(), LocaleGlobal::FUNNOTOPEN);
	practice::beginMelee(player->world);
	wait(0.5);
	go();
	EXPECT_EQ(toast(), LocaleGlobal::open_level(35));
	EXPECT_TRUE(exists("DailyTaskLayer"));
	// The limit is inclusive: level 35 is enough.
	player->level = 35;
	wait(0.2);
	go();
	EXPECT_TRUE(exists("ActivityMeleeLayer"));
}

TEST_F(DailyTasks, BeginAnewEachDay)
{
	visit({{Task::CASH_COW, 2}});
	player->shakeMoneyTreeTimes = 2;
	wait(0.3);
	EXPECT_EQ(text("T_ActionNumber"), "4");
	// Moves the end of the day to this moment. The new day must clear both the points of the tasks
	// and the player's own counter of shakes.
	player->world.dayEnds() = server.now();
	wait(0.3);
	EXPECT_EQ(text("T_ActionNumber"), "0");
	EXPECT_EQ(player->shakeMoneyTreeTimes, 0);
}

TEST_F(DailyTasks, CountWhatThePlayerDoes)
{
	play("lv30-busy");
	// Needs a reference that is not const, as the server's own entries are set to 0. Progress from
	// before can't hide the growth then.
	for (packed::DailyMission& task : server.player("lv30-busy").dailyMission) {
		task.times = 0;
	}
	wait(0.2);
	const InteractUser& user = InteractUser::getInstance();
	// Copies taken before and after the requests. Both must list the four tasks, as at() throws
	// for a missing one.
	const std::map<int, int> before = user.getDailyMissions();
	const Request requests[] = {InteractPve::getInstance().raidPve(1, 1), InteractPve::getInstance().raidElitePve(1, 1),
	                            InteractHero::getInstance().upgradeHeroByHeroSoul(true, 1),
	                            InteractEquip::getInstance().autoUpgradeEquip(1)};
	// All four are sent without a wait between them, and their answers arrive during the pause
	// that follows.
	for (const Request& request : requests) {
		EXPECT_EQ(request.send(), Sent::Yes);
	}
	wait(0.5);
	const std::map<int, int> after = user.getDailyMissions();
	for (const int task : {Task::PVE, Task::ELITE_PVE, Task::HERO_UPGRADE, Task::EQUIP_UPGRADE}) {
		EXPECT_GT(after.at(task), before.at(task)) << task;
	}
}
