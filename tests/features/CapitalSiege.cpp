/*
 * Plays a guild siege of a capital city against a practice server, from gathering in the square to
 * the fight, the ranking and the prizes. One player goes through the real screens, while plain
 * clients put requests to the same server, so that what he sees can be compared with what others
 * are told. The usual order is to sign in, join a guild, open the siege and let time pass. Some
 * cases silence the server instead and hand messages straight to InteractGuildBattle, which gives
 * exact numbers to check.
 */
#include "practice/answers/CapitalSiege.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/model/hub/Colors.h"
#include "kq/model/hub/SharedValues.h"
#include "practice/Guilds.h"
#include "tests/PlainClient.h"
#include "tests/features/WeeklyWar.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMBeforeFight.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMReward.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "host/ZKCreatureDisplayAPI.h"
#include "host/ZKGameScene.h"

#include "engine/Director.h"
#include "engine/Text.h"

#include <cmath>
#include <set>

using engine::Value;

namespace {

// Lists in a Value count from 1. So ranks[1] is the leading guild, and walkers(26, 26)[1] is the
// only record in its list.
class CapitalSiege : public Play {
protected:
	// A client whose player has been in a guild for a while.
	std::unique_ptr<PlainClient> ally(const std::string& account, int guild = 0)
	{
		auto client = std::make_unique<PlainClient>(server);
		client->signIn(account);
		join(server.player(account), guild);
		return client;
	}

	static void join(practice::Player& player, int guild = 0)
	{
		enterGuild(player, player.world.of<practice::Guilds>().all.at(guild));
		// Whoever joined today is turned away from the siege, so the time is set back to 0. This
		// comes after enterGuild, so that 0 is what remains.
		player.membership.joinedAt = 0;
	}

	// A failed assertion in here leaves only this function, and the calling test goes on.
	void enterSquare(const std::string& account = "lv60")
	{
		play(account);
		// He has fought elsewhere before.
		SharedValues::getInstance().BeforeFightViewType = EMBeforeFight::SEIGE;
		join(server.player(account));
		// The number is the lead in minutes. With 5, the fight begins 300 seconds later, which is
		// what pass(300) skips.
		ASSERT_TRUE(openCapitalSiege(server.player(account).world, 5));
		wait(5);
		tap("activityChangAn");
		waitForScene("SceneGuildPrepare");
		wait(1);
	}

	void cutOff()
	{
		// This cuts off every client, but only the player reconnects here. An ally has to be
		// replaced through returned() before the test can use him again.
		server.disconnectClients();
		reconnect();
	}

	std::unique_ptr<PlainClient> returned(const std::string& account)
	{
		// Unlike ally(), this doesn't join a guild, because the server still knows the membership
		// from before the connection was lost.
		auto client = std::make_unique<PlainClient>(server);
		client->signIn(account);
		return client;
	}

	void storm(int duration)
	{
		// storm(20) taps the same place 20 times and lets 20 seconds of the fight go by.
		for (int seconds = 0; seconds < duration; ++seconds) {
			tapAt({800, 300});
			wait(1);
		}
	}

	// How much a player has done to the city, as another member hears of it.
	static double memberDamage(PlainClient& member, const practice::Player& player)
	{
		const Value ranks = member.ask("queryBattleGuildMembersRank")["ranks"];
		const auto rank =
		    std::ranges::find(ranks.items(), Value(player.id), [](const Value& each) { return each["userId"]; });
		// A player who isn't in the ranking counts as one without damage. The check that blows
		// outside a fight are ignored relies on this 0.
		return rank == ranks.items().end() ? 0 : (*rank)["damage"].number();
	}

	// What the server tells a client of its guild's siege.
	static Value stateFor(PlainClient& client) { return client.ask("enterBattleChanganPreScene")["basicInfo"]; }

	// The cast throws if another scene is running, so wait for the fight scene first. The
	// reference is good only as long as that scene exists.
	ZKGameScene& fight() { return dynamic_cast<ZKGameScene&>(*engine::director().runningScene()); }

	// How many lords and beauties are in the square.
	static int figures()
	{
		// Hidden figures are counted too, and only those below the first child of the scene. The
		// number includes whoever stands there anyway, so compare it with an earlier count.
		int count = 0;
		const std::function<void(const engine::Node&)> visit = [&](const engine::Node& node) {
			count += dynamic_cast<const CreatureFigure*>(&node) ? 1 : 0;
			for (const engine::NodePtr& child : node.children()) {
				visit(*child);
			}
		};
		visit(*engine::director().runningScene()->children().front());
		return count;
	}

	static Value walkers(int first, int last)
	{
		// Both ends are included: walkers(1, 25) makes 25 records.
		Value records = Value::list();
		for (int id = first; id <= last; ++id) {
			records.append(Value::record({{"user_id", id}, {"user_name", "关羽" + std::to_string(id)}}));
		}
		return records;
	}
};

} // namespace

TEST_F(CapitalSiege, LastsAWholeEvening)
{
	// Guan Yu and the player share guild 0, and Zhang Fei is in guild 1. That gives a fellow
	// member to ask and a rival for the ranking.
	auto guanyu = ally("lv50-guanyu");
	auto zhangfei = ally("lv50-zhangfei", 1);
	enterSquare();
	practice::Player& player = server.player("lv60");

	// Before the start, the members gather. Whoever loses his connection is missed and comes back.
	const auto attendance = [&](int present) {
		wait(1.2);
		const auto members = membersOf(player.world, player.guild_id).size();
		EXPECT_EQ(text("T_Panel_attend/T_Text_Number"),
		          "(" + std::to_string(present) + "/" + std::to_string(members) + ")");
	};
	// This request also enters the square, so Guan Yu is among those present from here on. After
	// the cut one is missing until he signs in and asks again.
	const int present = stateFor(*guanyu)["inpreSceneNum"].toInt();
	attendance(present);
	tap("war");
	EXPECT_EQ(toast(), LocaleGlobal::guildFightNotOpen);
	cutOff();
	attendance(present - 1);
	guanyu = returned("lv50-guanyu");
	EXPECT_EQ(stateFor(*guanyu)["inpreSceneNum"], present);
	attendance(present);

	// A part of the fight happens after a lost connection. Everybody hears of the whole damage.
	pass(300);
	EXPECT_EQ(text("T_Text_BossName_0"), LocaleGlobal::COUNTDOWN_CHANGAN_END_TIME);
	tap("war");
	waitForScene("SceneGuildFughtFight");
	storm(20);
	cutOff();
	storm(20);
	// The value is read after both storms. The defeat screen and the ranking that Guan Yu receives
	// must show the same number, so nothing from before the cut may be lost or counted twice.
	const double damage = fight().getGuild_attack_castle_boss_hurt();
	fight().end(GAME_OVER_LOSE, {{60, 30}, 0, damage});
	waitForScene("SceneGuildPrepare");
	ASSERT_TRUE(waitFor("GuildFightFailedLayer"));
	EXPECT_EQ(text("AtlasLabel_12"), engine::numberText(damage));
	tap("T_Btn_SpecialResurrection");
	guanyu = returned("lv50-guanyu");
	EXPECT_EQ(memberDamage(*guanyu, player), damage);

	// He pays to fight at once, and for stronger attacks of all members.
	const int money = player.money;
	tap("war");
	wait(0.3);
	EXPECT_TRUE(shown("Image_Fight"));
	tap("btnRole");
	wait(0.5);
	tap("T_Btn_RMB_1");
	tapAtOnce("T_Btn_RMB_1");
	wait(0.3);
	tap("T_Bnt_Cancel");
	wait(0.5);
	// T_Btn_RMB_1 was tapped twice in quick succession, yet the total is just one fee for the
	// waiting time and one boost.
	EXPECT_EQ(player.money,
	          money - PubDesignGlobal::CLEAR_FAILED_CD_TIME_MONEY - PubDesignGlobal::ATTACK_CHANGAN_INCEMTIVE_ONCE);
	EXPECT_EQ(text("T_Text_Buff"), "20%");
	EXPECT_EQ(stateFor(*guanyu)["promoteTimes"], 1);

	// The other guild breaks its city. Nobody does that with a single blow, whatever his client reports, unless the
	// guild has paid a fortune for stronger attacks.
	zhangfei = returned("lv50-zhangfei");
	EXPECT_EQ(zhangfei->ask("enterBattleFightScene")["error"], EMError::SUCCESS);
	zhangfei->send("hurtCityDamage", {1e12});
	// Being let into the fight again shows that the city still stands after the huge blow.
	EXPECT_EQ(zhangfei->ask("enterBattleFightScene")["error"], EMError::SUCCESS);
	pass(60);
	// The money has to cover a hundred purchases. After them the same 1e12 breaks the city, so the
	// limit for a single blow grows with the boosts.
	server.player("lv50-zhangfei").money = 1'000'000;
	for (int purchase = 0; purchase < 100; ++purchase) {
		zhangfei->send("buyGuildPromote", {2});
	}
	zhangfei->send("hurtCityDamage", {1e12});
	EXPECT_EQ(zhangfei->ask("enterBattleFightScene")["error"], EMError::GUILD_BATTLE_CITY_BREAK);
	EXPECT_TRUE(std::ranges::any_of(zhangfei->heard, [](const auto& push) {
		return push.name == "pushBattleCityEndHint" && push.list[1] == true;
	}));
	tap("Btn_Under");
	wait(1);
	const Value ranks = guanyu->ask("queryBattleGuildRank")["ranks"];
	ASSERT_EQ(ranks.size(), 2);
	EXPECT_EQ(text("ListView_25/Label_29_1"), ranks[1]["guildName"].text());
	EXPECT_EQ(ranks[1]["guildId"], server.player("lv50-zhangfei").guild_id);

	// The time ends during a fight. The player sees the result and the guilds that play for the city king.
	tap("war");
	waitForScene("SceneGuildFughtFight");
	practice::endCapitalSiege(player.world);
	ASSERT_TRUE(waitFor("GuildFightResultLayer"));
	tap("T_Btn_SpecialResurrection");
	waitForScene("SceneGuildPrepare");
	// The siege is over by now, so the button for the finalists has to appear from what the server
	// says after a new connection.
	cutOff();
	EXPECT_TRUE(shown("btnShortlistedGuild"));
	tap("btnShortlistedGuild");
	EXPECT_TRUE(waitFor("GuildBattleCityFinalListLayer"));
	guanyu = returned("lv50-guanyu");
	EXPECT_EQ(guanyu->ask("queryBattleCityFinalist")["finalist"][1]["guildId"], ranks[1]["guildId"]);
	waitForScene("SceneMain");
	wait(1);
	// enterSquare() left BeforeFightViewType at SEIGE. Back in the city, that old value must not
	// open the layer of another kind of fight.
	EXPECT_FALSE(exists("SeigeLayer"));
	const auto prizeOf = [](const practice::Player& fighter) {
		EXPECT_EQ(fighter.mails.back().em_reward, EMReward::BATTLE_CHANGAN_RANK);
		return fighter.mails.back().goods.at(1).count;
	};
	// The guild that broke its city gets 60 and the second one 50. Both prizes come by mail, as
	// the second item.
	EXPECT_EQ(prizeOf(server.player("lv50-zhangfei")), 60);
	EXPECT_EQ(prizeOf(player), 50) << "his guild is the second one";
	pass(60);
	EXPECT_EQ(guanyu->ask("enterBattleChanganPreScene")["error"], EMError::GUILD_BATTLE_CITY_FINALIST_HINT);
}

// At first 20 of 25 are shown, and number 26 makes six who wait. When 3 leaves, one of them moves
// up; 22 and 24 leave the line itself, so the square stays full. Three still wait when 4 to 8 go,
// which leaves 20 - 5 + 3 = 18.
TEST_F(CapitalSiege, ShowsTwentyOtherPlayersAtATime)
{
	enterSquare();
	InteractGuildBattle& battle = InteractGuildBattle::getInstance();
	battle.enterBattleChanganPreSceneResponse(EMError::SUCCESS, Value::record({{"battleStatus", 1}}));
	// From here on only the messages handed over below may change the square, otherwise the counts
	// would not be exact.
	server.setSilent(true);
	const int alone = figures();
	battle.loadPreSceneUsersResponse(walkers(1, 25));
	EXPECT_EQ(figures(), alone + 20);
	battle.pushNotifyUserEnterInPreScene(walkers(26, 26)[1]);
	// Others take the places of those who leave, but not of those who leave the line.
	for (const int id : {3, 22, 24}) {
		battle.pushNotifyUserRemoveInPreScene(id);
		EXPECT_EQ(figures(), alone + 20) << id;
	}
	for (int id = 4; id <= 8; ++id) {
		battle.pushNotifyUserRemoveInPreScene(id);
	}
	EXPECT_EQ(figures(), alone + 18);
	EXPECT_TRUE(shown("hidden"));
	tap("hidden");
	EXPECT_FALSE(shown("hidden"));
	tap("According");
	EXPECT_TRUE(shown("hidden"));
	server.setSilent(false);
}

// Checks how the numbers of a state message become bars, labels and colours. The messages bypass
// the server, so any mixture of values can be shown.
TEST_F(CapitalSiege, TellsHowTheCityStands)
{
	enterSquare();
	const auto show = [](int em_activitystage, int leftTime, double hp, const Value& more = {}) {
		Value record = Value::record({{"battleStatus", em_activitystage},
		                              {"leftTime", leftTime},
		                              {"cityHP", hp},
		                              {"maxHP", 1000},
		                              {"guildMemberNum", 30},
		                              {"inpreSceneNum", 31}});
		// Extra fields are set last, so they add to the defaults or replace them.
		for (const auto& [name, value] : more.fields()) {
			record.set(name, value);
		}
		InteractGuildBattle::getInstance().pushSynPreSceneBattleInfo(record);
	};
	struct Case {
		double hp;
		double lowest;
		double highest;
		const char* bars;
	};
	// With 1000 at most, the five lower bars hold 160 each and the top one the remaining 200. So
	// 150 fills 150/160 = 93.75% of the lowest bar, exactly 160 already counts as two bars, and
	// 900 is half of the top one: (900 - 800) / 200. The first element names its type so that the
	// others can be plain braces.
	for (const auto& [hp, lowest, highest, bars] :
	     {Case{0, 0, 0, "0"}, {150, 93.75, 0, "1"}, {160, 100, 0, "2"}, {900, 100, 50, "6"}, {1000, 100, 100, "6"}}) {
		show(EMActivitystage::RUNNING, 100, hp);
		EXPECT_NEAR(control("T_BossHPred").percent(), lowest, 0.01) << hp;
		EXPECT_NEAR(control("T_BossHPpurple").percent(), highest, 0.01) << hp;
		EXPECT_EQ(text("T_Value_BossHP"), bars);
		EXPECT_EQ(shown("Text_BreakCity"), hp == 0);
	}
	// The message claims 31 present of 30 members, and the label stops at the number of members.
	EXPECT_EQ(text("T_Panel_attend/T_Text_Number"), "(30/30)");
	tap("war");
	EXPECT_EQ(server.asked("enterBattleFightScene"), 1);

	// In the last minute, the countdown is red and the stronger attacks are for sale.
	server.setSilent(true);
	// 3660 seconds are one hour and one minute. The colour must depend on the whole time left, not
	// on the minutes that the clock displays.
	show(EMActivitystage::COUNTDOWN, 3660, 1000);
	EXPECT_EQ(control("T_Text_BossName_0_1").textColor(), Colors::ColorWhite) << "the minutes alone are 1";
	show(EMActivitystage::COUNTDOWN, 59, 1000, Value::record({{"percent", 0.125}, {"damage", 980}, {"myRank", 3}}));
	EXPECT_EQ(control("T_Text_BossName_0_1").textColor(), Colors::ColorRed);
	EXPECT_TRUE(shown("btnRole"));
	EXPECT_EQ(text("T_Text_PersonalInjury"), "980(12.50%)");
	// A rank of 3 is sent along, but during the countdown the label says that there is none.
	EXPECT_EQ(text("T_Text_GuildNumber"), LocaleGlobal::NONOW);
	server.setSilent(false);
}

TEST_F(CapitalSiege, AdmitsMembersOfGuildsWhileItIsOn)
{
	auto guanyu = ally("lv50-guanyu");
	practice::Player& player = server.player("lv50-guanyu");
	const auto enter = [&] { return guanyu->ask("enterBattleChanganPreScene")["error"]; };
	const auto fight = [&] { return guanyu->ask("enterBattleFightScene")["error"]; };
	EXPECT_EQ(enter(), EMError::GUILD_BATTLE_ACTIVITE_END);
	ASSERT_TRUE(openCapitalSiege(player.world, 1));
	// A siege that is already open can't be opened a second time.
	EXPECT_FALSE(openCapitalSiege(player.world, 1));
	EXPECT_EQ(enter(), EMError::SUCCESS);
	EXPECT_EQ(fight(), EMError::GUILD_BATTLE_ACTIVITE_END) << "it hasn't begun";
	EXPECT_EQ(guanyu->ask("quitGuild")["em_error"], EMError::GUILD_BATTLE_CHANGAN_IN_ACTIVITY);
	// Joining just now is enough to be turned away. The time is reset below, or the fights that
	// follow would be refused too.
	player.membership.joinedAt = server.now();
	EXPECT_EQ(enter(), EMError::GUILD_TODAY_JOIN_NOT_TO_PLAY_ACTIVITY);
	player.membership.joinedAt = 0;
	PlainClient late(server);
	late.signIn("lv60-busy");
	EXPECT_GT(stateFor(late)["cityHP"].number(), 0) << "his guild was founded after the opening";

	// The lead was one minute, so 61 seconds are just past the start.
	pass(61);
	// Only damage from a fight counts, and nobody fights on at once after a defeat.
	guanyu->send("hurtCityDamage", {1000});
	EXPECT_EQ(memberDamage(*guanyu, player), 0);
	EXPECT_EQ(fight(), EMError::SUCCESS);
	// Only the 1000 may count. A negative number would heal the city, and NaN would spoil every
	// sum it gets into.
	for (const double damage : {1000.0, -5.0, std::nan("")}) {
		guanyu->send("hurtCityDamage", {damage});
	}
	// The argument reports a defeat, which starts the waiting time checked below.
	guanyu->send("leaveBattleFightScene", {true});
	EXPECT_EQ(memberDamage(*guanyu, player), 1000);
	EXPECT_EQ(fight(), EMError::GUILD_BATTLE_CITY_DEAD_CD);
	const int money = player.money;
	EXPECT_EQ(guanyu->ask("clearDeadCDLimit")["error"], EMError::SUCCESS);
	// The second request succeeds as well but costs nothing, since no waiting time is left to
	// clear.
	EXPECT_EQ(guanyu->ask("clearDeadCDLimit")["error"], EMError::SUCCESS);
	EXPECT_EQ(player.money, money - PubDesignGlobal::CLEAR_FAILED_CD_TIME_MONEY);
	EXPECT_EQ(fight(), EMError::SUCCESS);

	// The clock of the device can be set back.
	const double hp = stateFor(*guanyu)["cityHP"].number();
	// An hour back puts the clock before the start of the siege. The city must not regain strength
	// from a negative span of time.
	server.setAhead(-60 * 60);
	guanyu->send("hurtCityDamage", {1000});
	pass(2);
	EXPECT_LE(stateFor(*guanyu)["cityHP"].number(), hp);
}

// Each siege is opened and ended without a blow from a client, so the results are the server's
// own. Two different ones in five weeks are enough to pass.
TEST_F(CapitalSiege, EndsDifferentlyEachWeek)
{
	auto guanyu = ally("lv50-guanyu");
	practice::World& world = server.player("lv50-guanyu").world;
	std::set<double> results;
	constexpr int weeks = 5;
	for (int week = 0; week < weeks; ++week) {
		ASSERT_TRUE(openCapitalSiege(world, 0));
		practice::endCapitalSiege(world);
		const Value best = guanyu->ask("queryBattleGuildRank")["ranks"][1];
		// The sum tells results apart in either case: by the time if the city was broken, by the
		// strength left if it wasn't.
		results.insert(best["costTime"].number() + best["leftHPPercent"].number());
		engine::deviceClock().advance(7 * 24 * 60 * 60);
	}
	EXPECT_GT(results.size(), 1);
}

// Also while nobody plays.
TEST_F(CapitalSiege, IsOnAlsoForThoseWhoMissTheAnnouncement)
{
	play("lv60");
	// The reference is taken before the connection is lost. The same object has to change once the
	// client is back, although no announcement could reach it.
	const TimedBattle& siege = *TimedBattles::getInstance().find(EMFunction::activityChangAn);
	EXPECT_FALSE(siege.isOn());
	server.disconnectClients();
	ASSERT_TRUE(openCapitalSiege(server.player("lv60").world, 5));
	reconnect();
	EXPECT_TRUE(siege.isOn());
}

TEST_F(CapitalSiege, IsHeldOnTuesdays)
{
	play("lv60");
	practice::Player& player = server.player("lv60");
	join(player);
	expectWeeklyWar(*this, player.world, 2, EMFunction::activityChangAn, practice::isCapitalSiegeOn);
	PlainClient guanyu(server);
	guanyu.signIn("lv50-guanyu");
	const Value ranks = guanyu.ask("queryBattleGuildRank")["ranks"];
	EXPECT_EQ(ranks.size(), 2);
	// With many absent members, the time isn't enough for the whole city.
	const double needed = ranks[1]["costTime"].number();
	// A time of 0 is accepted for a city that wasn't broken. Otherwise it must be neither trivial
	// nor endless.
	EXPECT_TRUE(needed == 0 || (needed > 60 && needed < 600)) << needed;
	EXPECT_LT(ranks[1]["leftHPPercent"].number(), 0.5);
}
