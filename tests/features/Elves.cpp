/*
 * Follows the elves from the meeting in an explored area through retreat, fight and surrender to
 * their chests, and checks that their time runs out. The helpers work through the screens: meetElf
 * searches until chance brings an elf, and winFight ends the battle with a fixed result and
 * returns to the city. A test has to leave the layer of one elf before it looks for the next,
 * because meetElf stops as soon as that layer exists.
 */
#include "tests/Play.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"

namespace {

class Elves : public Play {
protected:
	// Searches an area until he meets an elf there.
	void meetElf(const std::string& area)
	{
		// The bound keeps bad luck from searching forever.
		for (int search = 0; search < 200 && !exists("ElfAppearLayer"); ++search) {
			tapText(area);
			wait(0.2);
		}
		// A failure returns from this helper only, and the test that called it goes on.
		ASSERT_TRUE(exists("ElfAppearLayer"));
		wait(0.5);
	}

	void winFight()
	{
		waitForScene("SceneSpriteFight");
		wait(1);
		// The cast throws unless a battle is the running scene, so waitForScene has to come first.
		dynamic_cast<ZKGameScene&>(*engine::director().runningScene()).end(GAME_OVER_WIN, {{60, 40}, 1000});
		wait(0.5);
		EXPECT_TRUE(exists("MissionResultLayer"));
		wait(4);
		tapAt({20, 20});
		waitForScene("SceneMain");
		wait(2);
	}
};

} // namespace

TEST_F(Elves, AreMetInAreasAndLeaveTheirChests)
{
	play("lv30");
	practice::Player* const lord = &server.player("lv30");
	// Enough for two hunts of up to 200 searches.
	lord->energy = {1000, 0};
	// Pays for one chest exactly: the second chest leaves 0, so the third must lead to the
	// question about recharging.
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
	// This chest is open already. The count of 1 below shows that neither this tap nor the one on
	// the third chest sent a request.
	tap("T_Btn_Chest_2");
	tap("T_Btn_Chest_3");
	wait(0.5);
	EXPECT_EQ(question(), "主公元宝不足了，是否前往充值？");
	EXPECT_EQ(server.asked("openActivityElfBossBoxReward"), 1);
	expectSameRecords();
}

TEST_F(Elves, LeaveAfterTwoHours)
{
	play("lv30-busy");
	open("SpriteLayer");
	wait(0.5);
	EXPECT_TRUE(shown("T_EnchantressContainer/T_Text_Surrended")) << "the first has been defeated";
	tap("T_Btn_Reward");
	wait(0.2);
	EXPECT_TRUE(control("T_RewardContainer/T_Btn_Surrender").isEnabled());
	// Moves the server's clock on by 7200 seconds. The push tells the client at once.
	server.setAhead(2 * 3600);
	server.push("pushUpdateServerTime", {server.now()});
	wait(1.5);
	EXPECT_FALSE(control("T_RewardContainer/T_Btn_Surrender").isEnabled());
	tap("T_BtnEnchantress");
	wait(0.2);
	// The defeated elf can't be fought again either, so this tap must send nothing.
	tap("T_EnchantressContainer/T_Btn_Surrender");
	wait(0.5);
	EXPECT_EQ(server.asked("startActivityElfBoss"), 0);
}
