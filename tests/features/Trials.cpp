/*
 * Plays the daily trials from their hub to the fight and its reward, and compares the screens with
 * the records of the practice server. A test logs in with visit, writes the fights of the day
 * straight into the server's TrialRecord with setFought, and then opens the hub to see the result.
 * The ids from activityOf are the keys of those records. The button names mislead: T_Btn_HeroKill
 * leads to GONG_CHENG, T_Btn_CityDefend to ZHAN_JIANG and T_Btn_100Kill to SHA_DI.
 */
#include "practice/answers/Trials.h"
#include "kq/dm/ActivityDM.h"
#include "practice/Player.h"
#include "tests/Play.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Slot.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"

namespace {

using Copy = EMActivityCopy;

class Trials : public Play {
protected:
	// Has to come before setFought and whatever else uses player, which is null until then.
	void visit(const std::string& account)
	{
		play(account);
		player = &server.player(account);
	}
	// The player leaves and comes back.
	void openHub()
	{
		open("DailymissionLayer");
		wait(0.3);
	}

	// Each chapter of a trial is an activity with an id of its own, so both have to match. Returns
	// 0 if none does.
	int activityOf(int em_activityCopy, int chapter = 1) const
	{
		for (const engine::Value& record : server.activities()) {
			const ActivityDM activity(record);
			if (activity.em_activityCopy == em_activityCopy && activity.level_id == chapter) {
				return record["id"].toInt();
			}
		}
		return 0;
	}
	// The player has fought today, and can fight again after so many seconds.
	void setFought(int activity, int fights, int cooldown = 0, int bought = 0)
	{
		// Replaces the whole record of the activity, so won falls back to its default, and a test
		// that needs it has to set it afterwards. With a cooldown of 0, the player is ready at
		// once.
		player->of<practice::TrialRecord>().days[activity] = {
		    .fights = fights, .bought = bought, .readyAt = server.now() + cooldown};
	}

	practice::Player* player = nullptr;
};

} // namespace

// The chapters of a newer server.
TEST_F(Trials, LeaveOutUnknownChapters)
{
	constexpr char unknown = 9;
	visit("lv60");
	server.startActivity(engine::Value::record(
	    {{"id", 1}, {"em_activity", EMActivity::COPY}, {"datas", engine::Bytes{{char(Copy::ZHAN_JIANG), unknown}}}}));
	wait(0.3);
	open("KillsHeroesLayer");
	wait(0.3);
	tap("T_Btn_HeroKill_1");
	EXPECT_TRUE(shown("T_Btn_Difficult_1"));
}

TEST_F(Trials, ShowWhatIsLeftForToday)
{
	visit("lv60");
	openHub();
	EXPECT_EQ(text("T_Value_Residual_1"), "2");
	EXPECT_EQ(text("T_Value_Residual_3"), "6") << "three chapters";
	EXPECT_FALSE(shown("T_Value_Hour_1"));

	// 3723 seconds are 1 hour, 2 minutes and 3 seconds. The check below leaves out the last digit,
	// as a moment passes before the text is read.
	setFought(activityOf(Copy::GONG_CHENG), 1, 3723);
	// Two fights of the day and two from the purchase make four. All are used, so 0 is left and no
	// countdown appears.
	setFought(activityOf(Copy::SHOU_CHENG), 4, 100, 1);
	setFought(activityOf(Copy::ZHAN_JIANG, 1), 1, 100);
	// Three chapters with two fights each, less one here and one above, leave 4. The hub counts
	// down the shorter wait: 100 seconds, or 00:01:40, and not 300.
	setFought(activityOf(Copy::ZHAN_JIANG, 2), 1, 300);
	openHub();
	EXPECT_EQ(text("T_Value_Residual_1"), "1");
	EXPECT_TRUE(text("T_Value_Hour_1").starts_with("01:02:0")) << text("T_Value_Hour_1");
	EXPECT_EQ(text("T_Value_Residual_2"), "0");
	EXPECT_FALSE(shown("T_Value_Hour_2")) << "waiting brings nothing";
	EXPECT_EQ(text("T_Value_Residual_3"), "4");
	EXPECT_TRUE(text("T_Value_Hour_3").starts_with("00:01:")) << text("T_Value_Hour_3");

	// The next day brings new fights.
	player->world.dayEnds() = server.now();
	wait(0.2);
	openHub();
	EXPECT_EQ(text("T_Value_Residual_2"), "2");
}

TEST_F(Trials, OpenWithTheirMission)
{
	visit("lv10");
	openHub();
	EXPECT_EQ(text("T_Label_NotOpened_1"), LocaleGlobal::not_open_now(18));
	EXPECT_FALSE(shown("T_Value_Residual_1"));
	tap("T_Btn_HeroKill");
	EXPECT_FALSE(exists("CityAttackLayer"));
}

TEST_F(Trials, OpenWithTheirActivity)
{
	visit("lv30");
	server.endActivity(activityOf(Copy::GONG_CHENG));
	openHub();
	tap("T_Btn_HeroKill");
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::ACTIVITY_ALREADY_FINISHED));
	tap("T_Btn_CityAttack");
	EXPECT_TRUE(exists("CityDefendLayer"));
	EXPECT_TRUE(control("T_Btn_Difficult_2").isEnabled());
	EXPECT_FALSE(control("T_Btn_Difficult_3").isEnabled());
	EXPECT_EQ(text("T_TextLevel3"), LocaleGlobal::levelUnlock(40));
	// The level changes on the server while the layer is open, and the button has to follow
	// without a new visit.
	player->level = 40;
	wait(0.3);
	EXPECT_TRUE(control("T_Btn_Difficult_3").isEnabled());
}

TEST_F(Trials, AreFoughtAfterARest)
{
	visit("lv60");
	const int coin = player->coin;
	const int activity = activityOf(Copy::SHA_DI);
	setFought(activity, 1, 90);
	openHub();
	tap("T_Btn_100Kill");
	wait(0.5);
	tap("T_Btn_Difficult_3");
	wait(0.5);
	tap("T_Btn_Fight");
	EXPECT_EQ(toast(), LocaleGlobal::fightCooling);
	// The client turns the player away by itself, without a request.
	EXPECT_EQ(server.asked("startActivityCopy"), 0);
	wait(91);
	EXPECT_FALSE(shown("T_Text_Time"));
	tap("T_Btn_Fight");
	waitForScene("SceneHeroFight");
	EXPECT_EQ(player->of<practice::TrialRecord>().days[activity].fights, 2);
	wait(1);
	EXPECT_TRUE(shown("FightUI_Controls"));
	EXPECT_FALSE(shown("T_Check_Auto")) << "the lord has to be led in trials";

	dynamic_cast<ZKGameScene&>(*engine::director().runningScene()).end(GAME_OVER_WIN, {{50, 30}, 1000});
	wait(4);
	EXPECT_GT(player->coin, coin);
	// The record keeps the difficulty that was beaten, here the third.
	EXPECT_EQ(player->of<practice::TrialRecord>().days[activity].won, 3);
	tapAt({20, 20});
	waitForScene("SceneMain");
	wait(1);
	EXPECT_EQ(text("T_Value_Residual_4"), "0") << "the city opens the trials again";
}

TEST_F(Trials, BeginOnceEvenIfTheAnswerIsLost)
{
	visit("lv60");
	const int activity = activityOf(Copy::SHA_DI);
	setFought(activity, 1);
	openHub();
	tap("T_Btn_100Kill");
	wait(0.5);
	tap("T_Btn_Difficult_3");
	wait(0.5);
	loseAnswerTo("startActivityCopy");
	tap("T_Btn_Fight");
	reconnect();
	waitForScene("SceneHeroFight");
	// One fight comes from setFought and one from this tap. If the request counted twice, there
	// would be 3.
	EXPECT_EQ(player->of<practice::TrialRecord>().days[activity].fights, 2);
}

TEST_F(Trials, CanBeSweptOnceTheyAreWon)
{
	visit("lv60");
	player->vip = 4;
	player->money = 1000;
	// Clears the pack and gives it empty places again, so that the three tickets traded in below
	// are the only ones.
	player->items = {};
	player->items.resize(player->itemPackNum);
	player->trade({}, {{.em_properties = EMProperties::PROP, .id = EMProp::SAO_DANG_QUAN, .count = 3}});
	const int activity = activityOf(Copy::GONG_CHENG);
	setFought(activity, 0, 90);
	// Set after setFought, which would reset it. The second difficulty can now be swept but the
	// third can't, and the rest of 90 seconds doesn't hold up a sweep.
	player->of<practice::TrialRecord>().days[activity].won = 2;
	openHub();
	tap("T_Btn_HeroKill");
	wait(0.5);
	tap("T_Btn_Difficult_3");
	wait(0.5);
	EXPECT_FALSE(shown("T_Btn_Cancel")) << "this one hasn't been won";
	tap("Button_Arrow");
	wait(0.5);

	tap("T_Btn_Difficult_2");
	wait(0.5);
	EXPECT_EQ(text("T_Text_SweepNumber"), "3");
	tap("Panel_MissionOpenUI/T_Btn_Cancel");
	wait(2);
	EXPECT_EQ(text("T_Text_RemainNumber"), "1");
	tap("T_Btn_GiveUp");
	wait(2);
	EXPECT_EQ(text("T_Text_RemainNumber"), "0");
	EXPECT_EQ(server.asked("raidActivityCopy"), 2) << "one sweep for each tap";

	// No fight is left, so the player buys more and goes on.
	tap("T_Btn_GiveUp");
	wait(0.5);
	EXPECT_EQ(server.asked("raidActivityCopy"), 2);
	tap("T_Btn_Commit");
	wait(1);
	// The purchase costs 60 and brings two fights, of which the next sweep takes one.
	EXPECT_EQ(player->money, 940);
	tap("Panel_MissionOpenUI/T_Btn_Cancel");
	wait(2);
	EXPECT_EQ(text("T_Text_RemainNumber"), "1");
	// A fight is left, but three sweeps have taken the three tickets, so no fourth request goes
	// out.
	tap("T_Btn_GiveUp");
	wait(0.5);
	EXPECT_TRUE(exists("NewTipsWnd")) << "the tickets are used up";
	EXPECT_EQ(server.asked("raidActivityCopy"), 3);
}

TEST_F(Trials, ArePaidOnceIfTheAnswerIsLost)
{
	visit("lv60");
	player->vip = 4;
	player->money = 1000;
	setFought(activityOf(Copy::GONG_CHENG), 2);
	openHub();
	tap("T_Btn_HeroKill");
	wait(0.5);
	EXPECT_TRUE(shown("Button_17"));
	tap("Button_17");
	wait(0.5);
	loseAnswerTo("buyCopyActivity");
	tap("T_Btn_Commit");
	wait(0.5);
	agree();
	wait(1);
	// 1000 less one price of 60. Paying twice would leave 880.
	EXPECT_EQ(player->money, 940);
	EXPECT_EQ(text("T_Text_Times_0"), "2");
	EXPECT_FALSE(shown("Button_17")) << "nothing is left to buy";
}

TEST_F(Trials, CloseSingleChaptersForADay)
{
	visit("lv60");
	setFought(activityOf(Copy::ZHAN_JIANG, 1), 2);
	// Chapter 1 has no fights left but can buy some, chapter 3 is closed altogether, and chapter 2
	// still has its two.
	server.endActivity(activityOf(Copy::ZHAN_JIANG, 3));
	openHub();
	tap("T_Btn_CityDefend");
	wait(0.5);
	EXPECT_EQ(text("T_Text_Times_0"), "0");
	EXPECT_TRUE(shown("Button_17"));
	tap("T_Btn_HeroKill_3");
	wait(0.5);
	EXPECT_TRUE(shown("T_Condition"));
	EXPECT_FALSE(shown("T_Btn_Difficult_1"));
	EXPECT_FALSE(shown("Button_17")) << "there is nothing to buy";
	tap("T_Btn_HeroKill_2");
	wait(0.5);
	EXPECT_EQ(text("T_Text_Times_0"), "2");
	tap("T_Btn_Difficult_1");
	EXPECT_TRUE(exists("DailyChooseLayer"));
}
