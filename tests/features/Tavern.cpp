/*
 * Draws heroes in the tavern and checks what is paid, which heroes join and what the screens tell.
 * `visit` signs in, fills the purse and opens the tavern; `draw` then taps a button, watches the
 * reveal to its end and closes it. The shared `player` is the server's record, so prices and
 * counters are read where they are decided. Several tests tap twice at once or lose an answer, to
 * show that nothing is paid or granted a second time.
 */
#include "kq/dm/ActivityDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/interact/Activities.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "practice/answers/Activities.h"
#include "tests/Play.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/ActivityDiscount.h"
#include "vtk/packed/ActivityHero.h"
#include "vtk/packed/ActivityPeriod.h"
#include "vtk/packed/Hero.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

namespace {

// Both panels use the same button names, so the path has to name the panel: Panel_Critical_1 takes
// coin, Panel_Critical takes money. The ending _0 stands for ten draws.
constexpr const char* coinOne = "Panel_Critical_1/T_Btn_Recruit_3";
constexpr const char* coinTen = "Panel_Critical_1/T_Btn_Recruit_3_0";
constexpr const char* moneyOne = "Panel_Critical/T_Btn_Recruit_3";
constexpr const char* moneyTen = "Panel_Critical/T_Btn_Recruit_3_0";

class Tavern : public Play {
protected:
	void visit(const char* account)
	{
		play(account);
		player = &server.player(account);
		player->coin = 1'000'000;
		player->money = 10'000;
		wait(0.3);
		open("BarLayer");
	}

	// Watches the reveal until it can be closed, and returns how many heroes it has celebrated.
	int watch()
	{
		int heroes = 0;
		// Gives up after 300 steps of 0.2 s, about a minute. A reveal of new heroes waits for
		// taps, so each celebration has to be tapped away before the closing buttons can appear.
		for (int steps = 0; steps < 300 && !shown("Panel_Btn_Container"); ++steps) {
			wait(0.2);
			if (exists("TipsRecruit_Hero") && shown("T_Text_Congratuation")) {
				tap("TipsRecruit_Hero/Panel_Shade");
				++heroes;
			}
		}
		EXPECT_TRUE(shown("Panel_Btn_Container"));
		return heroes;
	}

	void draw(const char* button)
	{
		tap(button);
		wait(0.3);
		watch();
		tap("T_Btn_Cancel");
		wait(0.3);
	}

	// Having an entry for the hero isn't enough, since `owned` may be 0 in it.
	bool owns(int heroId) const
	{
		return std::ranges::any_of(player->heroes,
		                           [heroId](const packed::Hero& hero) { return hero.id == heroId && hero.owned; });
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Tavern, SingleDrawsAreFreeAtTimes)
{
	visit("lv20");
	EXPECT_TRUE(shown("Panel_Critical_1/T_Text_Free_3"));
	draw(coinOne);
	EXPECT_TRUE(owns(PubDesignGlobal::FIRST_COIN_RECRUIT_HERO_ID)) << "the first draw brings him";
	EXPECT_EQ(player->coin, 1'000'000);
	EXPECT_FALSE(shown("Panel_Critical_1/T_Text_Free_3"));
	EXPECT_EQ(text("T_Text_Remaining_1"), "(4/5)");
	// The free draw has just been used, so this one costs 10'000 coins.
	draw(coinOne);
	EXPECT_EQ(player->coin, 990'000) << "the next free draw comes after five minutes";

	// The first draw and these four use up the five free ones of the day. After that the waiting
	// time no longer helps, until the day ends.
	for (int more = 0; more < 4; ++more) {
		pass(PubDesignGlobal::COIN_RAFFLE_APART_TIME);
		EXPECT_TRUE(shown("Panel_Critical_1/T_Text_Free_3"));
		draw(coinOne);
	}
	pass(PubDesignGlobal::COIN_RAFFLE_APART_TIME);
	EXPECT_TRUE(shown("T_Text_NoFree_3"));
	player->world.dayEnds() = server.now();
	wait(2);
	EXPECT_TRUE(shown("Panel_Critical_1/T_Text_Free_3")) << "a new day has begun";
	EXPECT_EQ(text("T_Text_Number"),
	          ":" + std::to_string(static_cast<int>(player->timesAllowed(EmVipRight::coin_recruit_num))));

	player->money = 0;
	draw(moneyOne);
	EXPECT_TRUE(owns(PubDesignGlobal::FIRST_MONEY_RECRUIT_HERO_ID));
	// A free draw doesn't count as money spent.
	EXPECT_EQ(player->recruitTotalMoney, 0);
	EXPECT_TRUE(shown("Panel_Critical/T_Panel_Time_3"));
	expectSameRecords();
}

TEST_F(Tavern, RefusesWhoLacksSomething)
{
	visit("lv20");
	// Uses up the free draws, so that the later ones would have to be paid. They are counted
	// before `before` is read.
	draw(coinOne);
	draw(moneyOne);
	const int before = server.asked("recruit");
	const int allowed = static_cast<int>(player->timesAllowed(EmVipRight::coin_recruit_num));

	player->coinRecruitNum = allowed - 9;
	wait(0.3);
	tap(coinTen);
	wait(0.5);
	EXPECT_TRUE(exists("NewTipsWnd")) << "only nine draws are left";
	tap("NewTipsWnd/T_Btn_Cancel");
	wait(0.5);

	// One coin short of a single draw, and no draws are left either. Of the two, the coins have to
	// be reported.
	player->coin = 9'999;
	player->coinRecruitNum = allowed;
	wait(0.3);
	tap(coinOne);
	wait(0.5);
	EXPECT_TRUE(exists("ItemUnEnough")) << "the missing coins come first";
	tap("ItemUnEnough/T_Btn_Commit");
	wait(0.5);

	player->money = 97;
	wait(0.3);
	for (const char* button : {moneyOne, moneyTen}) {
		tap(button);
		wait(0.5);
		EXPECT_EQ(question(), LocaleGlobal::tip_goto_recharge);
		tap("T_Btn_Cancel");
		wait(0.5);
		EXPECT_EQ(question(), "");
	}
	// The client turned all of these down without asking the server.
	EXPECT_EQ(server.asked("recruit"), before);
}

TEST_F(Tavern, TenDrawsBringAPurpleHeroAndArePaidOnce)
{
	visit("lv60");
	server.dice.seed(7);
	tap(moneyTen);
	// The second tap comes before any answer to the first. It must not buy another ten draws.
	tapAtOnce(moneyTen);
	wait(0.3);
	EXPECT_EQ(player->money, 10'000 - PubDesignGlobal::MONEY_RAFFLE_TEN_COST);
	EXPECT_GE(watch(), 1);
	EXPECT_EQ(player->recruitTotalMoney, PubDesignGlobal::MONEY_RAFFLE_TEN_COST);

	tap("T_Btn_RecruitContinue");
	tapAtOnce("T_Btn_RecruitContinue");
	wait(0.3);
	watch();
	EXPECT_EQ(player->money, 10'000 - 2 * PubDesignGlobal::MONEY_RAFFLE_TEN_COST);
	expectSameRecords();
}

// A player who taps quickly through the celebrations hits the place where the button for ten more
// draws will appear. Such taps must not buy anything, at a fast, middling or slow pace.
TEST_F(Tavern, SellsNothingToWhoTapsTheNewHeroesAway)
{
	visit("lv60");
	for (const double pace : {0.2, 0.45, 0.6}) {
		player->money = 10'000;
		tap(moneyTen);
		wait(0.3);
		// The place is taken while the reveal still runs, as the taps begin before the button is
		// shown.
		const engine::Point again = control("T_Btn_RecruitContinue").worldBounds().centre();
		// Some go on for a while when the buttons appear.
		for (double seen = 0; seen < 1.8; seen += shown("Panel_Btn_Container") ? pace : 0) {
			tapAtOnce(again);
			wait(pace);
		}
		EXPECT_EQ(player->money, 10'000 - PubDesignGlobal::MONEY_RAFFLE_TEN_COST)
		    << "with a tap every " << pace << " s";
		tap("T_Btn_Cancel");
		wait(0.5);
	}
}

TEST_F(Tavern, NewHeroesJoinTheTeam)
{
	visit("lv20");
	// The first heroes of all don't join by themselves.
	draw(coinOne);
	draw(moneyOne);
	*player->usedHeroes[2] = {};
	wait(0.3);
	// The draws are random, so a suitable hero may take several rounds. Five rounds at 880 stay
	// well below the 10'000 money.
	for (int draws = 0; draws < 5 && player->usedHeroes[2]->id == 0; ++draws) {
		draw(moneyTen);
	}
	EXPECT_GT(player->usedHeroes[2]->id, 0);
	expectSameRecords();
}

TEST_F(Tavern, BlessesWhoHasSpentMuch)
{
	visit("lv60");
	player->recruitTotalMoney = 500;
	wait(0.3);
	tap("Panel_Hero_1");
	wait(0.3);
	EXPECT_EQ(server.asked("drawHeroByBless"), 0) << "he has to spend more than that";
	tap("ItemTips/T_Btn_Cancel");
	wait(0.5);

	player->recruitTotalMoney = 20'001;
	wait(0.3);
	for (const char* place : {"Panel_Hero_1", "Panel_Hero_2", "Panel_Hero_3", "Panel_Hero_4"}) {
		tap(place);
		// The second tap mustn't claim the blessing twice; the four requests counted below prove
		// it.
		tapAtOnce(place);
		for (int steps = 0; steps < 20 && !(exists("TipsRecruit_Hero") && shown("T_Text_Congratuation")); ++steps) {
			wait(0.2);
		}
		tap("TipsRecruit_Hero/Panel_Shade");
		wait(0.5);
	}
	EXPECT_EQ(server.asked("drawHeroByBless"), 4);
	EXPECT_TRUE(shown("T_Rewarded_4"));
	tap("Panel_Hero_4");
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::REWARD_ALREADY_ACCEPT));
	expectSameRecords();
}

TEST_F(Tavern, ALostConnectionLosesNoHero)
{
	visit("lv20");
	constexpr int hero = PubDesignGlobal::FIRST_MONEY_RECRUIT_HERO_ID;
	// Makes the hero new to this account, so that his reveal includes a celebration for watch() to
	// count.
	std::ranges::find(player->heroes, hero, &packed::Hero::id)->owned = 0;
	wait(0.3);
	// Has to be set before the tap. The server carries out the draw, but its answer never arrives,
	// and after the reconnection the client shows the reveal without asking again.
	loseAnswerTo("recruit");
	tap(moneyOne);
	wait(0.5);
	goOn("lv20");
	EXPECT_TRUE(owns(hero));
	ASSERT_TRUE(waitFor("Panel_Btn_Container"));
	EXPECT_EQ(watch(), 1) << "the player meets him all the same";
	EXPECT_EQ(server.asked("recruit"), 1);
	expectSameRecords();
}

TEST_F(Tavern, GoldDrawsAreCheaperDuringAnActivity)
{
	play("lv20");
	player = &server.player("lv20");
	const packed::ActivityPeriod period{server.now(), server.now() + 1000};
	// The period comes first and the discount follows it in the same bytes. A value of 80 means 80
	// percent of the price: 880 becomes 704, and the label shows 8, for eight tenths.
	const std::string datas = packed::write(period) + packed::write(packed::ActivityDiscount{80});
	server.startActivity(engine::Value::record(
	    {{"id", 9900}, {"em_activity", EMActivity::MONEY_RECRUIT_DISCOUNT}, {"datas", engine::Bytes{datas}}}));
	// Enough for two cheaper draws but not for a second one at full price: 1'500 - 704 = 796,
	// which is less than 880, and 796 - 704 = 92.
	player->money = 1'500;
	wait(0.3);
	open("BarLayer");
	EXPECT_EQ(text("T_Text_Discount"), "8");
	EXPECT_EQ(text("Panel_Critical/T_Panel_Btn_3_B/T_Value_RMB_3"), " 704");
	tap(moneyTen);
	wait(0.3);
	watch();
	EXPECT_EQ(player->money, 796);
	EXPECT_EQ(text("T_RMB_Cost"), "704");
	tap("T_Btn_RecruitContinue");
	wait(0.3);
	watch();
	EXPECT_EQ(player->money, 92) << "drawing again is cheaper, too";

	server.endActivity(9900);
	wait(1.1);
	// The price has to change on the result as well as on the tavern behind it, without either
	// being reopened.
	EXPECT_EQ(text("T_RMB_Cost"), "880");
	tap("T_Btn_Cancel");
	wait(0.3);
	EXPECT_EQ(text("Panel_Critical/T_Panel_Btn_3_B/T_Value_RMB_3"), " 880") << "the screen is still open";
}

TEST_F(Tavern, PromisesOnlyHeroesWhoCanBeDrawn)
{
	play("lv20");
	ASSERT_TRUE(server.of<practice::Calendar>().begin(server, EMActivity::RECRUIT_HERO_PROB_CHANGE));
	wait(0.3);
	const auto promised = Utils::findActivityDmByEm(EMActivity::RECRUIT_HERO_PROB_CHANGE)->heroDropChange;
	EXPECT_EQ(promised.size(), 2);
	for (const packed::ActivityHero& hero : promised) {
		// A weight of 0 would mean a promised hero who can never be drawn.
		EXPECT_GT(PubModel::getInstance().getHero(hero.heroId)->info->recruit_super_weight, 0) << hero.heroId;
	}
	// Ended so that the activity started below is the one on display.
	server.of<practice::Calendar>().end(server, EMActivity::RECRUIT_HERO_PROB_CHANGE);

	// A newer server may promise heroes whom this client doesn't know.
	const packed::ActivityPeriod period{server.now(), server.now() + 1000};
	// The unknown hero stands first on purpose: the client has to pass over him and show the next
	// one, not fail or leave the name empty.
	const std::string heroes =
	    packed::write(packed::ActivityHero{9999, 200}) + packed::write(packed::ActivityHero{101, 200});
	server.startActivity(engine::Value::record({{"id", 9901},
	                                            {"em_activity", EMActivity::RECRUIT_HERO_PROB_CHANGE},
	                                            {"datas", engine::Bytes{packed::write(period) + heroes}}}));
	wait(0.3);
	open("BarLayer");
	EXPECT_EQ(text("T_Text_Name"), "关羽" + std::string(LocaleGlobal::heroRateDouble));
}
