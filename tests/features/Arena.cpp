/*
 * Plays the arena's screens against a practice server: duels and their records, refusals, the
 * reward for ranks, the billboard and the honour shop. Most tests sign a lord in, open a layer,
 * tap controls by name and compare the texts on the screen with the lord's record on the server.
 * That record is also changed directly to set up a case, and a short wait then lets the screen
 * catch up. Where a second lord is needed, a PlainClient asks the server for him without any
 * screen.
 */
#include "kq/interact/InteractInfo.h"
#include "practice/Item.h"
#include "practice/answers/HonourShop.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMReward.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/Refusal.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/Skill.h"
#include "vtk/packed/Slot.h"

#include "host/ZKGameScene.h"

#include "engine/Clock.h"
#include "engine/Director.h"

#include <algorithm>

using engine::Value;

namespace {

// The player is a lord of level 40 who has just joined a ladder of ten others.
class Arena : public Play {
protected:
	// The round 1000 is the base of the sums that the tests expect later, such as 950 after a fee
	// of 50.
	void visit()
	{
		play("lv40");
		player = &server.player("lv40");
		player->money = 1000;
		open("ArenaLayer");
		wait(0.5);
	}

	// Nobody can lose a duel against a lord without heroes, skills and equipment.
	static void disarm(practice::Player& lord)
	{
		// The reference leads to the server's own record, so the lord stays this weak for the
		// later duels of the test.
		lord.level = 1;
		lord.skills = {};
		lord.usedHeroes = {};
		lord.usedEquips = {};
		lord.usedWears = {};
		lord.beauty = {};
		lord.hero_style = {};
	}

	// Belongs to the server and is null until visit() has run. Writing through it changes the
	// server's state without any request.
	practice::Player* player = nullptr;
};

// Ten lords are ahead of the player. A challenge names the opponent and also the rank at which he
// was seen, so this has to match the player's place when the rival attacks.
constexpr int ownRank = 11;

} // namespace

TEST_F(Arena, LetsTwoLordsClimbPastEachOther)
{
	visit();
	EXPECT_EQ(text("T_Ranking"), "11");
	EXPECT_TRUE(shown("T_Image_Invalid"));
	PlainClient guanyu(server);
	guanyu.signIn("lv80-guanyu");
	practice::Player& rival = server.player("lv80-guanyu");
	// The rival attacks from below and takes rank 11, which pushes the player down to 12. The
	// player's screen is asked to load the ladder again before the new rank is read.
	const Value lost = guanyu.ask("pvpMethodTwo", {player->id, ownRank});
	EXPECT_TRUE(lost["win"].flag());
	tap("T_Btn_Refresh");
	wait(0.5);
	EXPECT_EQ(text("T_Ranking"), "12");
	EXPECT_EQ(text("T_Value_Name_5"), rival.name);

	// Without this the outcome of the player's own duel would depend on the strength of both
	// lords.
	disarm(rival);
	const int honour = player->pvpPoint;
	tap("T_Btn_Challenge_5");
	waitForScene("ScenePvpFight");
	// Honour and the used attempt are already booked when the fight scene opens, before the fight
	// has been played to its end.
	EXPECT_EQ(player->pvpPoint, honour + 100);
	EXPECT_EQ(player->pvpTimes, 1);
	// Ends the fight at once instead of playing it. The cast to a reference throws if another
	// scene is running.
	dynamic_cast<ZKGameScene&>(*engine::director().runningScene()).end(GAME_OVER_WIN, {{50, 30}, 0});
	wait(3);
	tapAt({20, 20});
	waitForScene("SceneMain");
	waitFor("showRewardsLayer");
	EXPECT_GT(player->money, 1000) << "a new best rank brings yuanbao";
	// The player had exactly 1000, so whatever is above that must be the number which the reward
	// layer shows.
	EXPECT_EQ(text("showRewardsLayer/T_Text_Number"), std::to_string(player->money - 1000));
	wait(0.5);
	tap("showRewardsLayer/T_Btn_Commit");
	wait(0.5);
	EXPECT_EQ(text("T_Ranking"), "11");
	EXPECT_EQ(text("T_Record"), "11");

	tap("T_Btn_Record");
	wait(0.5);
	// The newest duel comes first: the win that led back to 11, then the defeat that led to 12.
	EXPECT_EQ(text("T_TextResult_1"), LocaleGlobal::tip_pvp_win);
	EXPECT_EQ(text("T_TextRankChange_1"), LocaleGlobal::tip_change_rank(11));
	EXPECT_EQ(text("T_TextResult_2"), LocaleGlobal::tip_pvp_fail);
	EXPECT_EQ(text("T_TextRankChange_2"), LocaleGlobal::tip_change_rank(12));
	EXPECT_FALSE(shown("Panel_ResultUnit_3"));
	expectSameRecords();
}

TEST_F(Arena, TellsWhyADuelIsNotPossible)
{
	visit();
	// Five used attempts exhaust the day. The cooldown set below is reported instead of the
	// missing attempts as soon as it is there.
	player->pvpTimes = 5;
	wait(0.3);
	tap("T_Btn_Challenge_4");
	EXPECT_EQ(toast(), LocaleGlobal::lackFightTime);
	// 3725 seconds are 1 hour, 2 minutes and 5 seconds. The seconds are cut off before comparing
	// because they run on, and the five spare ones keep the minute from changing during the wait.
	player->pvpNextTime = server.now() + 3725;
	wait(0.3);
	tap("T_Btn_Challenge_4");
	EXPECT_EQ(toast(), LocaleGlobal::fightCooling);
	EXPECT_EQ(text("T_Value_Hour").substr(0, 6), "01:02:");
	EXPECT_FALSE(shown("T_Btn_Buy"));
	// The client has turned down both challenges itself, without asking the server.
	EXPECT_EQ(server.asked("pvpMethodTwo"), 0);

	tap("T_Btn_Clear");
	EXPECT_EQ(question(), LocaleGlobal::tip_clearCD_arena(50));
	agree();
	wait(0.3);
	// Clearing the cooldown costs 50 of the 1000. The attempt bought below costs another 10, which
	// leaves 940.
	EXPECT_EQ(player->money, 950);
	EXPECT_TRUE(shown("T_Btn_Buy"));
	EXPECT_EQ(text("T_Value_Residual"), "0");

	tap("T_Btn_Buy");
	wait(0.5);
	tap("NewTipsWnd/T_Btn_Commit");
	wait(0.5);
	EXPECT_EQ(player->money, 940);
	EXPECT_EQ(text("T_Value_Residual"), "1");

	// The refusal holds for one request: the rival's challenge of the same kind succeeds further
	// down.
	server.refuse("pvpMethodTwo", EMError::PARAM_ERROR);
	tap("T_Btn_Challenge_5");
	wait(0.3);
	EXPECT_EQ(question(), refusalText(EMError::PARAM_ERROR));
	agree();
	wait(0.5);

	// Somebody else has taken the opponent's place in the meantime.
	PlainClient guanyu(server);
	guanyu.signIn("lv80-guanyu");
	const Value opponents = guanyu.ask("loadPvpOpps")["pvpOpps"];
	// The player is at 11, so the lord at rank 10 is the one behind his fifth button. The iterator
	// points into opponents, which therefore has to outlive it.
	const auto next = std::ranges::find(opponents.items(), Value(10), [](const Value& each) { return each["rank"]; });
	ASSERT_NE(next, opponents.items().end());
	EXPECT_TRUE(guanyu.ask("pvpMethodTwo", {(*next)["user_id"], 10})["win"].flag());
	// The screen still offers the lord who was at rank 10, but that place now belongs to the
	// rival.
	tap("T_Btn_Challenge_5");
	wait(0.3);
	EXPECT_EQ(player->pvpTimes, 5);
	EXPECT_NE(question(), "");
	agree();
	wait(0.5);
	// The fifth entry is the lord directly ahead of the player. The rival appears in the fourth
	// because his win moved the old tenth to 11 and the player to 12, rather than swapping two
	// places.
	EXPECT_EQ(text("T_Value_Name_4"), server.player("lv80-guanyu").name);
	expectSameRecords();
}

// Other servers leave new lords out of the ladder.
TEST_F(Arena, OffersAllOpponentsToALordWithoutAPlace)
{
	visit();
	PlainClient guanyu(server);
	guanyu.signIn("lv80-guanyu");
	const Value opponents = guanyu.ask("loadPvpOpps")["pvpOpps"];
	// Keeps the server from answering the refresh, so that the answer made up below is the one the
	// layer gets. Rank 0 in it means no place.
	server.setSilent(true);
	tap("T_Btn_Refresh");
	InteractInfo& info = InteractInfo::getInstance();
	info.dispatchEvent({InteractInfo::INFO_LOADPVPOPPSRESPONSE, {{"rank", 0}, {"pvpOpps", opponents}}});
	wait(0.5);
	EXPECT_EQ(text("T_Ranking"), "--");
	EXPECT_TRUE(shown("T_Btn_Challenge_1"));
	EXPECT_TRUE(shown("T_Btn_Challenge_4"));
}

TEST_F(Arena, RewardsRanksAtTheTurnOfTheDay)
{
	visit();
	PlainClient newcomer(server);
	newcomer.signIn("lv2-newcomer");
	player->pvpTimes = 3;
	// Moves the end of the day to this moment, so the server turns the day during the following
	// wait.
	player->world.dayEnds() = server.now();
	wait(1);
	// Stops the test here if there is no mail, since back() must not be called on an empty
	// container.
	ASSERT_FALSE(player->mails.empty());
	const practice::Mail& mail = player->mails.back();
	EXPECT_EQ(mail.em_reward, EMReward::PVP_RANK);
	ASSERT_EQ(mail.goods.size(), 2);
	EXPECT_EQ(mail.goods[0].count, 65);
	EXPECT_EQ(mail.goods[1].count, 1200);
	// The three used attempts are forgotten with the new day, so all five are left again.
	EXPECT_EQ(text("T_Value_Residual"), "5");
	EXPECT_EQ(text("T_Text_RMB"), "65");
	EXPECT_EQ(std::ranges::count(server.player("lv2-newcomer").mails, static_cast<int>(EMReward::PVP_RANK),
	                             &practice::Mail::em_reward),
	          0)
	    << "his missions haven't led him to the arena yet";
}

// Whoever is first would otherwise never fight again.
TEST_F(Arena, LetsOthersChallengeThePlayerWhileHeIsAway)
{
	visit();
	PlainClient guanyu(server);
	guanyu.signIn("lv100-guanyu");
	practice::Player& first = server.player("lv100-guanyu");
	// Lords with a client are spared: these are the player and the challenger himself.
	for (practice::Player* const lord : first.world.players()) {
		if (!lord->hasClient()) {
			disarm(*lord);
		}
	}
	// Asks the server anew at every call, so the loops below see the place after the latest duel.
	const auto rank = [&] { return guanyu.ask("loadMyPvpRank")["rank"].integer(); };
	// The limit of 100 ends the loop if the climb gets stuck, and the assertion after it then
	// reports that.
	for (int duels = 0; duels < 100 && rank() > 1; ++duels) {
		const Value best = guanyu.ask("loadPvpOpps")["pvpOpps"][1];
		guanyu.ask("pvpMethodTwo", {best["user_id"], best["rank"]});
		// Lifts the daily limit and the cooldown, which would stop the climb after a few duels.
		first.pvpTimes = first.pvpNextTime = 0;
	}
	ASSERT_EQ(rank(), 1);
	EXPECT_EQ(guanyu.ask("pvpMethodTwo", {first.id, 1})["em_error"], EMError::PVP_OPPINFO_OUTOFDATE)
	    << "he challenges himself";

	constexpr int day = 24 * 60 * 60;
	const auto attacks = [&] {
		const Value logs = guanyu.ask("loadPvpLog")["pvpLogs"];
		return std::ranges::count_if(logs.items(), [](const Value& log) { return log["beAttacked"].flag(); });
	};
	// The clock moves a day at a time until somebody has beaten the first lord, for at most 30
	// days. He stays signed in but doesn't fight during this time.
	for (int days = 0; days < 30 && rank() == 1; ++days) {
		engine::deviceClock().advance(day);
		wait(1.5);
		EXPECT_GE(attacks(), 4);
	}
	EXPECT_GT(rank(), 1);
	EXPECT_LE(rank(), 10);
	const Value logs = guanyu.ask("loadPvpLog")["pvpLogs"];
	EXPECT_EQ(logs[1]["user_id"], first.id);
	// The latest record must carry the time of the attack, which lies within the last simulated
	// day.
	EXPECT_GT(logs[1]["time"].integer(), server.now() - day);
}

TEST_F(Arena, FightsOnceIfTheConnectionIsLost)
{
	visit();
	// The duel is fought on the server, but the client loses the connection before it learns the
	// result. After the return it must find out its new rank, 10, without fighting a second time.
	loseAnswerTo("pvpMethodTwo");
	tap("T_Btn_Challenge_5");
	wait(0.5);
	goOn("lv40");
	wait(1);
	EXPECT_EQ(server.asked("pvpMethodTwo"), 1);
	EXPECT_EQ(player->pvpTimes, 1);
	EXPECT_EQ(text("T_Ranking"), "10");
}

TEST_F(Arena, ShowsTheBestLordsBesideTheirDetails)
{
	visit();
	tap("T_Btn_Billboard");
	wait(0.5);
	const auto shownLord = [this] { return text("Panel_Detail/T_Value_Name"); };
	// The billboard opens with the player's own details. Tapping a row moves both the details and
	// the highlight there.
	EXPECT_EQ(shownLord(), player->name);
	EXPECT_EQ(text("Panel_RankUser/T_Value_Ranking"), "11");
	EXPECT_TRUE(shown("T_CompetitorContainer/T_RankerIcon")) << "the first one has a medal";
	const std::string best = text("T_CompetitorContainer/T_Value_Name");
	tap("T_CompetitorContainer/Panel_RankUnit");
	EXPECT_EQ(shownLord(), best);
	EXPECT_FALSE(shown("Panel_RankUser/Panel_Light"));
	tap("Panel_RankUser");
	EXPECT_EQ(shownLord(), player->name);
	tap("ArenaRankLayer/T_Btn_Close");
	EXPECT_FALSE(exists("ArenaRankLayer"));
}

TEST_F(Arena, SellsAFewThingsADayForHonour)
{
	play("lv20");
	practice::Player& lord = server.player("lv20");
	lord.vip = 0;
	// The price is 80: 200 falls to 120, and the second purchase is still affordable. The third
	// attempt fails at the daily limit, not at the price, and isn't sent to the server.
	lord.pvpPoint = 200;
	open("ArenaShopLayer");
	wait(0.5);
	EXPECT_EQ(text("T_Text_Number"), LocaleGlobal::dailyLeftBuyTimes(2));
	tap("Btn_Reward");
	wait(0.5);
	EXPECT_EQ(lord.pvpPoint, 120);
	EXPECT_EQ(text("T_Text_Number"), LocaleGlobal::dailyLeftBuyTimes(1));
	tap("Btn_Reward");
	wait(0.5);
	EXPECT_EQ(text("T_Text_Number"), LocaleGlobal::hadBuyMaxTimes);
	tap("Btn_Reward");
	wait(0.5);
	EXPECT_EQ(question(), LocaleGlobal::vipNext_addRight(3, 1));
	EXPECT_EQ(server.asked("buyItemOfPropShopMethodTwo"), 2);

	lord.vip = 15;
	// One less than the price. The number of purchases left doesn't depend on the honour: five
	// remain after the two that were made.
	lord.pvpPoint = 79;
	wait(0.5);
	EXPECT_EQ(text("ScrollView_Items/T_Text_Number"), LocaleGlobal::dailyLeftBuyTimes(5));
	expectSameRecords();
}

TEST_F(Arena, OffersTheSameAllDayWhateverHeroesComeAndGo)
{
	PlainClient(server).signIn("lv40");
	practice::Player& lord = server.player("lv40");
	// Taken while the lord still owns his heroes. The offers are loaded again after each hero is
	// removed and must stay equal to these.
	const Value offers = practice::loadHonourShop(lord).values;
	for (packed::Hero& hero : lord.heroes) {
		hero.owned = 0;
		EXPECT_TRUE(sameContent(practice::loadHonourShop(lord).values, offers));
	}
}

TEST_F(Arena, OffersNewThingsAfterYesterdaysWereRefused)
{
	play("lv20");
	practice::Player& lord = server.player("lv20");
	lord.pvpPoint = 200;
	open("ArenaShopLayer");
	wait(0.5);
	// The open layer keeps yesterday's offers. The first purchase is refused for that reason and
	// makes the layer load new ones, so the second tap succeeds and costs 80.
	engine::deviceClock().advance(24 * 60 * 60);
	wait(0.5);
	const std::string yesterday = text("T_Text_NameDetail");
	tap("Btn_Reward");
	wait(0.1);
	EXPECT_EQ(toast(), refusalText(EMError::SHOP_OUT_TIME));
	wait(0.5);
	EXPECT_NE(text("T_Text_NameDetail"), yesterday);
	tap("Btn_Reward");
	wait(0.5);
	EXPECT_EQ(lord.pvpPoint, 120);
	expectSameRecords();
}
