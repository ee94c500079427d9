/*
 * Plays the siege through its pages: fights won and lost, rewards, the reset and the sweep.
 * visit() writes the lord's record on the server and then opens the page, and the tests compare
 * what the page shows with what the record holds afterwards. The record names the city that he has
 * reached, so at 4 the cities 1 to 3 are behind him. One test talks to the server without pages,
 * to place a fight exactly across the change of day.
 */
#include "kq/rules/GameDay.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/SiegeDay.h"

#include "host/ZKGameScene.h"

#include "engine/Clock.h"
#include "engine/Director.h"

namespace {

class Siege : public Play {
protected:
	// The account has to be signed in before its record can be changed. The wait gives the client
	// time to learn of the change before the page opens.
	void visit(int city)
	{
		play("lv60");
		player = &server.player("lv60");
		player->gcldDailyData = {.city = city, .hp = 3000};
		wait(0.3);
		open("SeigeLayer");
		wait(1);
	}

	bool canEnter(int city)
	{
		return engine::control(control("T_Panel_City_" + std::to_string(city)), "T_Btn_Main").isEnabled();
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Siege, GoesFromCityToCity)
{
	visit(4);
	EXPECT_TRUE(canEnter(3));
	EXPECT_TRUE(canEnter(4));
	EXPECT_FALSE(canEnter(5));
	EXPECT_FALSE(shown("Btn_Sweeping"));
	EXPECT_NE(text("T_Text_HP"), "100%") << "the lord keeps his wounds";
}

TEST_F(Siege, LetsTheLordKeepHisHitPointsFromCityToCity)
{
	visit(4);
	const int coin = player->coin;
	const int hp = player->gcldDailyData.hp;
	tap("T_Panel_City_4/T_Btn_Main");
	wait(0.5);
	EXPECT_EQ(text("T_text_Percent"), "4/15");
	tap("T_Btn_Fight");
	waitForScene("SceneSeigeFight");
	auto& fight = dynamic_cast<ZKGameScene&>(*engine::director().runningScene());
	EXPECT_EQ(fight.getTargetCurrentHP(), hp);
	fight.end(GAME_OVER_LOSE, {{50, 3}, 0});
	wait(0.5);
	// The fight ended with 0 hit points for him, yet the record keeps the 3000 he came with. A
	// defeat adds a failure, and neither moves him on nor pays coins.
	EXPECT_EQ(player->gcldDailyData, (packed::SiegeDay{.city = 4, .failures = 1, .hp = hp}));
	EXPECT_EQ(player->coin, coin);
	wait(2);
	tapAt({20, 20});
	waitForScene("SceneMain");
	tap("AdvanceRecommandLayer/T_Btn_Cancel");
	open("SeigeLayer");
	wait(1);

	tap("T_Panel_City_4/T_Btn_Main");
	wait(0.5);
	tap("T_Btn_Fight");
	waitForScene("SceneSeigeFight");
	auto& second = dynamic_cast<ZKGameScene&>(*engine::director().runningScene());
	// The connection is lost before the result arrives.
	server.disconnectClients();
	// The result has to reach the server after reconnect(). Cutting 1000.7 down to 1000 and adding
	// nothing would fail the check on his hit points below.
	second.end(GAME_OVER_WIN, {{50, 30}, 1000.7});
	reconnect();
	EXPECT_TRUE(exists("MissionResultLayer"));
	EXPECT_EQ(player->gcldDailyData.city, 5);
	EXPECT_GT(player->gcldDailyData.hp, 1000);
	EXPECT_GT(player->coin, coin);
	wait(2);
	tapAt({20, 20});
	waitForScene("SceneMain");
	EXPECT_TRUE(waitFor("SeigeLayer")) << "the city leads back";
}

TEST_F(Siege, NeverGivesTheLordMoreThanAllHisHitPoints)
{
	visit(4);
	// He had a stronger team in the last city.
	player->gcldDailyData.hp = 1'000'000'000;
	const int coin = player->coin;
	wait(0.3);
	EXPECT_EQ(text("T_Text_HP"), "100%");
	tap("T_Panel_City_4/T_Btn_Main");
	wait(0.5);
	tap("T_Btn_Fight");
	waitForScene("SceneSeigeFight");
	auto& fight = dynamic_cast<ZKGameScene&>(*engine::director().runningScene());
	// Reports as many hit points as the fight itself gave him, not the huge number in the record,
	// and the win must be paid.
	fight.end(GAME_OVER_WIN, {{50, 30}, fight.getTargetCurrentHP()});
	wait(0.5);
	EXPECT_TRUE(exists("MissionResultLayer"));
	EXPECT_GT(player->coin, coin);
}

// The siege begins anew at five in the morning.
TEST_F(Siege, CountsEachFightForTheDayOnWhichItBegan)
{
	PlainClient client(server);
	client.signIn("lv60");
	practice::Player& lord = server.player("lv60");
	// Both fights begin a minute before the new day and are reported after it. The win is paid,
	// but the new day's record stays at city 1. A fight in city 1 is the harder case, because the
	// new day starts there too and the win could be taken for one of today, which would move him
	// to city 2.
	for (const int city : {4, 1}) {
		engine::Clock& clock = engine::deviceClock();
		const auto morning = static_cast<double>(Utils::getGameNextDayTime(clock.now()));
		clock.set(morning - 60);
		lord.gcldDailyData = {.city = city};
		const int coin = lord.coin;
		client.ask("startGCLDfight", {city, 1000, 2000});
		clock.set(morning);
		wait(2);
		client.ask("logGCLDfight", {city, 1000, 2000, true, 60, 20, 50, pack(lord.fight.drops), ""});
		EXPECT_GT(lord.coin, coin);
		EXPECT_EQ(lord.gcldDailyData, packed::SiegeDay{.city = 1});
	}
}

TEST_F(Siege, OffersNoFightInTakenCities)
{
	visit(4);
	for (const int city : {3, 4}) {
		tap("T_Panel_City_" + std::to_string(city) + "/T_Btn_Main");
		wait(0.5);
		tap("SeigeOpenLayer/T_Btn_Empty_1");
		wait(0.5);
		// City 3 is already taken, so its heroes can be looked at but not sent to fight. Both
		// layers are closed again afterwards to uncover the map for the next city.
		EXPECT_EQ(shown("HeroesUI_New/T_Btn_Fight"), city == 4);
		tap("HeroesMainUI_Formation/T_Btn_Cancel");
		wait(0.5);
		tap("SeigeOpenLayer/T_Btn_Back");
		wait(0.5);
	}
}

TEST_F(Siege, RewardsEveryThirdCity)
{
	visit(4);
	const int money = player->money;
	tap("T_Panel_SpecialEffects_3");
	// A second tap doesn't open it again.
	tap("T_Panel_SpecialEffects_3");
	wait(2);
	EXPECT_EQ(server.asked("receiveGcldReward"), 1);
	EXPECT_GT(player->money, money);
	tap("T_Btn_RewardAll");
	wait(1);
	// With city 4 reached, the reward at 3 was due but the one at 6 is not. The tap brings up a
	// question, and the count of requests stays at 1.
	tap("T_Panel_SpecialEffects_6");
	EXPECT_EQ(question(), LocaleGlobal::shenmi_jiangli(6, 5));
	EXPECT_EQ(server.asked("receiveGcldReward"), 1);
}

TEST_F(Siege, KeepsItsResetWhileNoCityIsTaken)
{
	visit(1);
	// The same VIP level permits the reset in the next test, so it is the city that makes the
	// difference here.
	player->vip = 10;
	wait(0.3);
	tap("T_Btn_Reset");
	EXPECT_EQ(toast(), LocaleGlobal::tip_suggest_not_reset);
	EXPECT_EQ(question(), "");
}

TEST_F(Siege, CanBeResetAndSweptOnceADay)
{
	visit(6);
	player->vip = 10;
	wait(0.3);
	tap("T_Btn_Reset");
	EXPECT_EQ(question(), LocaleGlobal::tip_reset_gcld);
	agree();
	wait(0.3);
	EXPECT_EQ(player->gcldDailyData.city, 1);
	EXPECT_EQ(text("T_Text_HP"), "100%");
	EXPECT_EQ(text("T_Number"), "0");
	// He stands before city 1 again, yet the toast names the used-up resets and not the missing
	// progress, so that check has to come first.
	tap("T_Btn_Reset");
	EXPECT_EQ(toast(), LocaleGlobal::lackResetTimes);

	const int coin = player->coin;
	tap("Btn_Sweeping");
	wait(4);
	// The sweep brings him back to city 6, where he stood before the reset, and no further.
	EXPECT_EQ(player->gcldDailyData.city, 6);
	EXPECT_GT(player->coin, coin);
	EXPECT_TRUE(shown("T_Text_Determine"));
	tap("T_Btn_GiveUp");
	wait(0.5);
	EXPECT_FALSE(exists("fightUI_SweepRoll"));
	EXPECT_FALSE(shown("Btn_Sweeping"));
	EXPECT_EQ(text("T_Text_HP"), "100%") << "sweeping hurts nobody";
	EXPECT_EQ(server.asked("raidGcldCitys"), 1);
}
