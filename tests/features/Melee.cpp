/*
 * Checks the daily melee from its countdown to its rewards, through the screens and through bare
 * requests. A melee is started either by practice::beginMelee or, when the server's Calendar is
 * followed, by moving the device clock to a time of day. Results are read from the player's
 * MeleeRecord, which holds kills and fights, from the mails with MELEE_RANK and from the ranking.
 * PlainClient sends requests without screens, which allows repeated, late or false reports that
 * the game itself would hardly send.
 */
#include "practice/answers/Melee.h"
#include "practice/answers/Activities.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMReward.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/DailyMission.h"

#include "host/ZKGameScene.h"

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Events.h"

#include <algorithm>

using engine::deviceClock;
using engine::Value;

namespace {

constexpr int minute = 60;

// Tests that use player, directly or through timesDone(), must call enter() first.
class Melee : public Play {
protected:
	// The round sum of 1000 lets the tests check prices exactly.
	void enter()
	{
		play("lv60");
		player = &server.player("lv60");
		player->money = 1000;
	}

	// Moves the clock to this time of the day.
	void setTime(int hour, int minutes)
	{
		// Keeps the date and changes only the time, so an earlier hour turns the clock back within
		// the same day.
		engine::Calendar time = deviceClock().calendar(deviceClock().now());
		time.hour = hour;
		time.minute = minutes;
		time.second = 0;
		deviceClock().set(static_cast<double>(deviceClock().seconds(time)));
		// Gives the server and the open layer time to act on the new hour before anything is
		// checked.
		wait(3);
	}

	// A mission without a record yet counts as done 0 times.
	int timesDone(int em_dailyMission) const
	{
		const auto task =
		    std::ranges::find(player->dailyMission, em_dailyMission, &packed::DailyMission::em_dailyMission);
		return task == player->dailyMission.end() ? 0 : task->times;
	}

	// Points to the player that the server owns, and is null until enter() has run.
	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Melee, LeadsFromTheCityIntoAFightAndBack)
{
	enter();
	practice::beginMelee(player->world);
	waitFor("btnMelee");
	wait(9);
	tap("btnMelee");
	wait(1.5);
	EXPECT_EQ(text("T_Text_Challenge"), "3/3");
	EXPECT_EQ(text("T_Value_Ranking_4"), "0");
	tap("T_Btn_Refresh");
	waitForScene("SceneChaosFight");
	wait(2);
	// Reports five kills by event instead of fighting. They follow each other quickly enough to
	// make one combo of 5, which fulfils the missions for two and five kills but not the one for
	// ten.
	for (int kills = 0; kills < 5; ++kills) {
		engine::events().dispatch(ZK_GAME_EVENT_CHAOS_KILLROLE);
		wait(0.2);
	}
	// Even a lost fight keeps its kills: the ranking shows 5 afterwards.
	dynamic_cast<ZKGameScene&>(*engine::director().runningScene()).end(GAME_OVER_LOSE, {});
	wait(0.5);
	EXPECT_EQ(text("MeleeOverLayer/T_Value_MaxCombo"), "5");
	tapAt({20, 20});
	wait(0.2);
	EXPECT_TRUE(exists("MeleeOverLayer")) << "until its animation has ended";
	wait(2.5);
	tapAt({20, 20});
	waitForScene("SceneMain");
	waitFor("ActivityMeleeLayer");
	wait(1);
	EXPECT_EQ(text("T_Text_Challenge"), "2/3");
	EXPECT_EQ(text("T_Value_Combat_4"), "5");
	EXPECT_EQ(text("T_Value_Name_1"), player->name);
	EXPECT_FALSE(shown("T_Value_Ranking_4")) << "the best ones have medals";
	EXPECT_FALSE(shown("T_Panel_Competitor_2"));
	EXPECT_EQ(timesDone(EMDailyMission::MELEE_DOUBLE_KILL), 1);
	EXPECT_EQ(timesDone(EMDailyMission::MELEE_FIVE_KILL), 1);
	EXPECT_EQ(timesDone(EMDailyMission::MELEE_TEN_KILL), 0);

	tap("T_Panel_Competitor_1");
	wait(1);
	EXPECT_TRUE(exists("RoleRankInfo"));
	expectSameRecords();
}

// The id of a fight is a time, which will need more than 32 bits.
TEST_F(Melee, CountsVictoriesAfter2038)
{
	// 32 bits with a sign count seconds only until January 2038.
	deviceClock().set(static_cast<double>(deviceClock().seconds({.year = 2040, .month = 5, .day = 7, .hour = 12})));
	PlainClient client(server);
	client.signIn("lv60");
	practice::Player& lord = server.player("lv60");
	practice::beginMelee(lord.world);
	const Value fight = client.ask("startFight")["copyUnId"];
	// The report must carry the id of the running fight. An id that lost its upper bits on the way
	// would not match, and the kills would stay 0.
	client.ask("finishOnceMeleeRound", {true, 2, fight});
	EXPECT_EQ(lord.of<practice::MeleeRecord>().kills, 2);
}

TEST_F(Melee, BeginsOnTheNextEveningAfterTheClockWasWrong)
{
	constexpr int day = 24 * 60 * minute;
	enter();
	// From now on the time of day starts and ends the melee, without beginMelee.
	server.of<practice::Calendar>().isFollowed = true;
	setTime(19, 35);
	player->of<practice::MeleeRecord>() = {.kills = 1000};
	// The melee of 19:35 is still open when the clock falls back ten days. At 21:00 of that
	// earlier date it has to be closed and paid, once.
	deviceClock().advance(-10 * day);
	setTime(21, 0);
	EXPECT_EQ(std::ranges::count(player->mails, static_cast<int>(EMReward::MELEE_RANK), &practice::Mail::em_reward), 1);
	deviceClock().advance(day);
	setTime(19, 35);
	PlainClient guanyu(server);
	guanyu.signIn("lv60-guanyu");
	// An id instead of an error shows that a new melee runs, although the last one had begun at a
	// later date.
	EXPECT_FALSE(guanyu.ask("startFight")["copyUnId"].isNone());
}

TEST_F(Melee, FollowsTheDay)
{
	// A fixed zone of eight hours makes the hours below independent of the machine.
	deviceClock().setZone(8 * 60 * minute);
	deviceClock().set(static_cast<double>(deviceClock().seconds({.year = 2024, .month = 5, .day = 7, .hour = 18})));
	enter();
	server.of<practice::Calendar>().isFollowed = true;
	wait(2);
	open("ActivityMeleeLayer");
	wait(1);
	EXPECT_FALSE(shown("T_Text_Time"));
	EXPECT_GT(std::stoi(text("T_Value_Combat_1")), 0) << "the others have fought yesterday, too";
	setTime(19, 1);
	EXPECT_TRUE(shown("T_Image_Yesterday"));
	EXPECT_EQ(text("Text_Time"), LocaleGlobal::COUNTDOWN_BEGIN_TIME);
	// The melee begins at 19:30. From 19:01 and the few seconds of waiting, 28 full minutes are
	// left.
	EXPECT_EQ(text("T_Text_Time").substr(0, 5), "00:28");
	EXPECT_EQ(text("T_Text_Challenge"), "3/3");
	tap("T_Btn_Refresh");
	EXPECT_EQ(toast(), LocaleGlobal::canNotFight);
	tap("T_Btn_Record");
	EXPECT_EQ(toast(), LocaleGlobal::canNotRecord);

	setTime(19, 30);
	EXPECT_TRUE(shown("T_Image_TopThree"));
	EXPECT_EQ(text("Text_Time"), LocaleGlobal::COUNTDOWN_MELEE_END_TIME);
	EXPECT_EQ(text("T_Text_Time").substr(0, 5), "00:59");
	// Puts the player in first place and uses up his three fights, which gives the 1000 and the
	// 0/3 below.
	player->of<practice::MeleeRecord>() = {.kills = 1000, .fights = 3};
	tap("T_Btn_Billboard");
	wait(1.5);
	EXPECT_EQ(text("RankMainLayer/T_Text_Combat"), "1000");
	tap("RankMainLayer/T_Btn_Back");
	wait(1.5);

	setTime(20, 30);
	EXPECT_FALSE(shown("T_Text_Time")) << "the last fights may end, and then the result is counted";
	EXPECT_EQ(text("T_Value_Combat_1"), "1000");
	EXPECT_EQ(text("T_Text_Challenge"), "0/3");
	const auto rewards = [this] {
		return std::ranges::count(player->mails, static_cast<int>(EMReward::MELEE_RANK), &practice::Mail::em_reward);
	};
	// The reward comes between 20:30 and 20:35, and later hours must not pay it again.
	EXPECT_EQ(rewards(), 0);
	setTime(20, 35);
	EXPECT_FALSE(shown("T_Text_Time"));
	EXPECT_EQ(rewards(), 1);
	setTime(23, 0);
	EXPECT_EQ(rewards(), 1);
}

TEST_F(Melee, PaysForThePlacesThatItHasShown)
{
	server.neighbours = 60;
	enter();
	practice::beginMelee(player->world);
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	// Gives the other lords time to gather kills, so that the comparison is not one of empty
	// places.
	deviceClock().advance(20 * minute);
	const Value before = guanyu.ask("findMeleeKillRank")["meleeRankList"];
	EXPECT_GT(before[1]["killNum"].integer(), 0);
	practice::endMelee(player->world);
	EXPECT_TRUE(sameContent(guanyu.ask("findMeleeKillRank")["meleeRankList"], before));
	// Had the others gone on gathering kills after the end, the places would differ from those
	// that were paid.
	deviceClock().advance(20 * minute);
	EXPECT_TRUE(sameContent(guanyu.ask("findMeleeKillRank")["meleeRankList"], before));
}

TEST_F(Melee, SellsBoostsOnce)
{
	enter();
	practice::beginMelee(player->world);
	open("ActivityMeleeLayer");
	wait(1);
	tap("T_Btn_Record");
	wait(1);
	EXPECT_EQ(text("T_Btn_RMB_1/T_Text_RMB"), "20");
	EXPECT_EQ(text("T_Btn_RMB_2/T_Text_RMB"), "200");
	tap("T_Btn_RMB_1");
	// The second tap comes before the reply to the first. Only one boost may be paid: 1000 - 20 =
	// 980.
	tapAtOnce("T_Btn_RMB_1");
	wait(0.5);
	EXPECT_EQ(player->money, 980);
	EXPECT_EQ(text("T_Text_Number_3"), "20%");
	EXPECT_EQ(text("T_Btn_RMB_1/T_Text_RMB"), "30");
	EXPECT_EQ(text("T_Btn_RMB_2/T_Text_RMB"), "250");
	EXPECT_EQ(text("T_Text_Buff"), "20%");

	// The server has sold them, but the client loses the connection before the reply.
	loseAnswerTo("promoteAttack");
	tap("T_Btn_RMB_2");
	reconnect();
	// The second kind cost 250 of the 980 and adds 100% to the 20%. The client learns this only
	// after the new connection.
	EXPECT_EQ(player->money, 730);
	EXPECT_EQ(text("T_Text_Number_3"), "120%");
	EXPECT_EQ(text("T_Text_Buff"), "120%");

	player->money = 100;
	wait(0.5);
	tap("T_Btn_RMB_2");
	wait(0.5);
	// With 100 left the client itself refuses, so the count stays at the two earlier purchases.
	EXPECT_EQ(server.asked("promoteAttack"), 2) << "he is told what he lacks";
}

TEST_F(Melee, CountsEachFightAndEachVictoryOnce)
{
	enter();
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	// This lord belongs to the plain client, while player is the one of the game's client.
	practice::Player& lord = server.player("lv40-guanyu");
	EXPECT_EQ(guanyu.ask("startFight")["error"], EMError::ACTIVITY_ALREADY_FINISHED);
	practice::beginMelee(lord.world);

	guanyu.ask("startFight");
	const Value fight = guanyu.ask("startFight");
	EXPECT_EQ(lord.of<practice::MeleeRecord>().fights, 1) << "the first reply may have been lost";
	// Three opponents come at the start and five with the next request, which makes the eight
	// below.
	EXPECT_EQ(fight["targetUsers"].size(), 3);
	guanyu.ask("receiveNextFiveTargets");
	// A report gives the total of the fight so far, not an addition. The first 2 counts, the
	// second 2 and the 1 add nothing, and 9 is more than the eight who came.
	for (const int kills : {2, 2, 1, 9}) {
		guanyu.ask("finishOnceMeleeRound", {true, kills, fight["copyUnId"]});
	}
	EXPECT_EQ(lord.of<practice::MeleeRecord>().kills, 2) << "only eight opponents have come";
	guanyu.ask("finishOnceMeleeRound", {true, 3, 1});
	EXPECT_EQ(lord.of<practice::MeleeRecord>().kills, 2) << "that is another fight";

	int opponents = 8;
	// The limit of 100 ends the loop if the last round is not announced. Normally five more groups
	// of five follow: 8 + 25 = 33.
	for (Value next; !next["lastRound"].flag() && opponents < 100;) {
		next = guanyu.ask("receiveNextFiveTargets");
		opponents += static_cast<int>(next["targetUsers"].size());
	}
	EXPECT_EQ(opponents, 33);
	guanyu.ask("finishMeleeAllRounds", {true});
	// Fights two and three use up the day's three, so the next one is refused.
	for (int number = 2; number <= 3; ++number) {
		const Value next = guanyu.ask("startFight");
		EXPECT_EQ(next["error"], EMError::SUCCESS);
		guanyu.ask("finishOnceMeleeRound", {true, 3, next["copyUnId"]});
	}
	EXPECT_EQ(guanyu.ask("startFight")["error"], EMError::NOT_ENOUGH_CHALLENGE_TIME);

	// Another melee begins before the rewards were paid, for example because the program was closed.
	player->of<practice::MeleeRecord>().kills = 5;
	const std::size_t mails = lord.mails.size();
	practice::beginMelee(lord.world);
	// The old result is paid by one mail before the record is cleared for the new melee.
	ASSERT_EQ(lord.mails.size(), mails + 1);
	EXPECT_EQ(lord.of<practice::MeleeRecord>().fights, 0);
}
