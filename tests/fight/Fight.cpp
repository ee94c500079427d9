/*
 * Runs fights without a screen and checks their rules, their balance and their obedience to
 * orders. Fights loads the design tables, and its tests mostly build a plan from stage names with
 * planOf, put the player's troop in front using with, and let endOf run the fight to its end.
 * FightersOnTheField instead places single fighters and calls the steps of combat and field
 * directly. Fights depend on a seed, so results can be repeated, and tests about chance count the
 * wins over several seeds.
 */
#include "host/Fight.h"
#include "host/FightSetup.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFightDM.h"
#include "kq/dm/HeroFightSublevels.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Duelists.h"
#include "kq/util/Globals.h"
#include "practice/SamplePlayer.h"
#include "practice/Snapshot.h"
#include "vtk/dp/GCLDCityData.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <optional>

using Kind = FightEvent::Kind;

namespace {

// Loads the design tables anew for each test, as the stages, players and skills are built from
// them.
class Fights : public testing::Test {
protected:
	Fights()
	{
		for (const std::string& table : PubModel::tables()) {
			EXPECT_EQ(PubModel::getInstance().load(table), "");
		}
		globals().SKIP_RELATIONCS = true;
	}

	// Members are made before the body of the constructor runs, so the engine is there when the
	// tables are read.
	engine::Engine running{{.application = "app"}};
	PubModel& design = PubModel::getInstance();
};

// Fighters whom the test puts on the field. All are ready to strike.
class FightersOnTheField : public testing::Test {
protected:
	// add returns references into this list, and tests keep them while they add more. With room
	// for 20 fighters the list doesn't move; a test that adds more would be left with dangling
	// references.
	FightersOnTheField() { combat.field.fighters.reserve(20); }

	// Lets a troop of one enter, then overrides the place it was given and clears the cooling of
	// its skills. The list has one entry for each skill.
	Fighter& add(bool isOwn, engine::Point at, Warrior warrior = {})
	{
		combat.enter({std::move(warrior)}, isOwn);
		Fighter& fighter = combat.field.fighters.back();
		fighter.at = at;
		fighter.cooling.assign(fighter.skills.size(), 0);
		return fighter;
	}

	const Warrior leader{.rank = Warrior::Rank::Lord, .speed = 150, .skills = {{.area = FightSkill::Area::Around}}};
	const FightPlan plan;
	// Built from plan, which therefore has to be declared first. The seed is fixed.
	FightCombat combat{plan, 1};
};

// A troop and the fight value of its lord, by which tests scale opponents to him.
struct Side {
	Troop troop;
	double fightValue;
};

// Goes through the client's own user data, which are shared. Each call replaces the current user,
// and RoleProp then describes this player until the next call.
Side sideOf(const practice::PlayerRecord& player)
{
	InteractUser::getInstance().updateUser(player.toValue(0));
	const auto& lord = RoleProp::getRoleProperties();
	return {troopOf(lord, RoleProp::getPartners()), lord.fightValue};
}

// A well-equipped player of the practice server.
Side player(int level)
{
	return sideOf(practice::samplePlayer(level, PubModel::getInstance()));
}

// Works on a copy. Only hit points, attack and defence change; speed, reach, skills and
// percentages stay as they are.
Troop scaled(Troop troop, double factor)
{
	for (Warrior& warrior : troop) {
		CreatureSheet& sheet = warrior.sheet;
		for (double* value :
		     {&sheet.hp, &sheet.attack_magic, &sheet.attack_physics, &sheet.defence_magic, &sheet.defence_physics}) {
			*value *= factor;
		}
	}
	return troop;
}

// In duels, the lords have ten times their hit points.
Troop duellist(const Troop& troop)
{
	// The lord is the first of his troop. His partners keep their hit points.
	Troop tougher = troop;
	tougher.front().sheet.hp *= 10;
	return tougher;
}

std::vector<std::string> names(const engine::Value& stage_levels)
{
	std::vector<std::string> all;
	std::ranges::transform(stage_levels.items(), std::back_inserter(all), &engine::Value::text);
	return all;
}

// The plan of a stage may bring fighters of its own for the player's side. The troop goes in front
// of them, so that the lord is fighter 0, as the tests on events expect.
FightPlan with(const Troop& own, FightPlan plan)
{
	plan.own.insert(plan.own.begin(), own.begin(), own.end());
	return plan;
}

bool isEnd(const FightEvent& event)
{
	return event.kind == Kind::Won || event.kind == Kind::Lost || event.kind == Kind::TimeUp;
}

// Runs until the end, or gives up after ten minutes.
std::optional<Kind> endOf(Fight& fight, const std::function<void(const FightEvent&)>& handle = nullptr)
{
	constexpr double patience = 600;
	while (fight.time() < patience) {
		// Loops over a copy, because handle may change the fight, for example with join.
		for (const FightEvent& event : std::vector(fight.advance(0.1))) {
			if (isEnd(event)) {
				// Events after the end in the same step are not passed on to handle.
				return event.kind;
			}
			if (handle) {
				handle(event);
			}
		}
	}
	// No result means that the fight was still going on, which some tests expect.
	return std::nullopt;
}

// The same plan and seed give the same fight, so a test that passes no seed has a fixed result.
std::optional<Kind> endOf(const FightPlan& plan, bool isAutomatic = true, std::uint64_t seed = 1)
{
	Fight fight(plan, seed);
	fight.setAutomatic(isAutomatic);
	return endOf(fight);
}

} // namespace

TEST_F(Fights, AreTheSameAtAnyFrameRate)
{
	const FightPlan plan = with(player(20).troop, planOf({"copy_3_1_1", "copy_3_1_2", "copy_3_1_3"}));
	// Records the whole course of a fight for a given length of frame, to be compared exactly,
	// including the damage of each blow.
	const auto course = [&](double frame, std::uint64_t seed) {
		Fight fight(plan, seed);
		fight.setAutomatic(true);
		std::vector<std::tuple<Kind, int, int, double>> events;
		// The check for an empty list comes first, as back needs an event to look at.
		while (events.empty() || (std::get<Kind>(events.back()) != Kind::Won && fight.time() < 600)) {
			for (const FightEvent& event : fight.advance(frame)) {
				events.emplace_back(event.kind, event.who, event.other, event.damage);
			}
		}
		return std::tuple(events, fight.time(), fight.lord().hp, fight.bestCombo());
	};
	const auto usual = course(1.0 / 60, 7);
	EXPECT_EQ(course(0.7, 7), usual);
	// A single frame of 300 seconds must end with the same time as many short ones, so the clock
	// has to stop at the victory and not at the end of the frame.
	EXPECT_EQ(course(300, 7), usual);
	// Another seed has to change something, or the comparisons above would prove little.
	EXPECT_NE(course(1.0 / 60, 8), usual);
}

// A player mostly wins with the suggested fight value, easily with more, and hardly ever with much less.
TEST_F(Fights, KeepWhatTheSuggestedFightValuePromises)
{
	struct Stage {
		std::string name;
		engine::Value levels;
		double fightValue;
	};
	std::vector<Stage> stages;
	// The rows have different types, but all have stage_levels and fightValue.
	const auto add = [&](const std::string& name, const auto& row) {
		stages.push_back({name, row->stage_levels, static_cast<double>(row->fightValue)});
	};
	add("campaign", design.getLevel(13));
	add("elite", design.getCopy(2)->elite_level);
	add("hero boss", design.hero_fights[1]->sublevels[3]);
	add("castle attack", design.castle_attacks[1]->sublevels[3]);
	add("castle defence", design.castle_defences[1]->sublevels[3]);
	add("endless", design.enemy_attacks[1]->sublevels[3]);

	constexpr int fights = 10;
	for (const Side& side : {player(1), player(10), sideOf(practice::busyPlayer(34, design, 0)), player(80)}) {
		for (const Stage& stage : stages) {
			// Fits the stage to the player instead of the player to the stage. The strength is the
			// share of the lord's fight value that the opponents are made for: with 1 he meets
			// them exactly as suggested, with 2 they would suit a lord twice as strong.
			const auto wins = [&](double strength) {
				FightPlan plan = planOf(names(stage.levels));
				// A stage for 2000 and a lord with 1000 give 0.5 at strength 1, so the opponents
				// are halved.
				const double factor = strength * side.fightValue / stage.fightValue;
				// Helpers that the stage gives to the player are scaled like the opponents. The
				// player's own troop joins later, in with, and stays as it is.
				plan.own = scaled(plan.own, factor);
				std::ranges::transform(plan.waves, plan.waves.begin(),
				                       [factor](const Troop& wave) { return scaled(wave, factor); });
				int won = 0;
				for (int seed = 1; seed <= fights; ++seed) {
					// Each victory adds 1, as the comparison is a bool.
					won += endOf(with(side.troop, plan), true, seed) == Kind::Won;
				}
				return won;
			};
			SCOPED_TRACE(stage.name + ", fight value " + std::to_string(side.fightValue));
			// Of ten fights, all are won at 0.7, at least six at 1 and at most one at 2.
			EXPECT_EQ(wins(0.7), fights);
			EXPECT_GE(wins(1), fights - 4);
			EXPECT_LE(wins(2), 1);
		}
	}
}

TEST_F(Fights, OfTheCampaignGrowWithTheLord)
{
	const auto wins = [](const LevelDM& stage, const Side& side) {
		return endOf(with(side.troop, planOf(names(stage.stage_levels)))) == Kind::Won;
	};
	const auto check = [&](const LevelDM& stage) {
		SCOPED_TRACE(stage.name);
		// The weakest lord who may enter the stage, with the equipment of a sample player.
		const Side lord = player(stage.min_level);
		// Some elite stages wait for stronger lords than those who can open them.
		const double asked = stage.fightValue / lord.fightValue;
		// A stage for 3000 and a lord with 2000 give 1.5: he has to win at 1.5 and to lose at 0.6.
		// If the stage asks for just 1000, he wins as he is and loses at 0.2.
		const double strong = std::max(1.0, asked);
		EXPECT_TRUE(wins(stage, {scaled(lord.troop, strong), strong * lord.fightValue}));
		const double weak = 0.4 * asked;
		EXPECT_FALSE(wins(stage, {scaled(lord.troop, weak), weak * lord.fightValue}));
	};
	for (const auto& chapter : design.copys) {
		for (const auto& stage : chapter->levels) {
			check(*stage);
		}
		check(*chapter->elite_level);
	}
}

TEST_F(Fights, EndInTheWaysOfTheirKind)
{
	const auto never = std::nullopt;
	const Troop strong = player(80).troop;
	const Troop weak = player(1).troop;
	// The strong lord without his partners. He also gets no orders below, so the last column shows
	// what happens if nobody plays.
	const Troop idle{strong.front()};
	// The expected ends for a strong, a weak and an idle side. Where never stands, the fight has
	// to last longer than the patience of endOf.
	const struct {
		std::vector<std::string> levels;
		std::optional<Kind> strongEnd;
		std::optional<Kind> weakEnd;
		std::optional<Kind> idleEnd;
	} kinds[] = {
	    {{"copy_2_1_1", "copy_2_1_2", "copy_2_1_3"}, Kind::Won, Kind::Lost, never},
	    {{"elite_2_1", "elite_2_2", "elite_2_3"}, Kind::Won, Kind::Lost, never},
	    {{"elf_3"}, Kind::Won, Kind::Lost, Kind::Won},
	    {{"hero_1_3"}, Kind::Won, Kind::Lost, Kind::Won},
	    {{"castle_attack_2"}, Kind::Won, Kind::Lost, Kind::TimeUp},
	    {{"castle_defence_2"}, Kind::Won, Kind::Lost, Kind::Lost},
	    {{"enemy_attack_2"}, Kind::Won, Kind::Lost, Kind::TimeUp},
	    {{"style_1_1"}, Kind::Won, Kind::Lost, Kind::Won},
	    {{"GuildBoss"}, Kind::TimeUp, Kind::TimeUp, Kind::TimeUp},
	    {{"weigong_1"}, Kind::Lost, Kind::Lost, never},
	    {{"zhucheng1"}, never, never, never},
	};
	for (const auto& [levels, strongEnd, weakEnd, idleEnd] : kinds) {
		SCOPED_TRACE(levels.front());
		const FightPlan plan = planOf(levels);
		EXPECT_EQ(endOf(with(strong, plan)), strongEnd);
		EXPECT_EQ(endOf(with(weak, plan)), weakEnd);
		// Not automatic, so the lord only defends himself.
		EXPECT_EQ(endOf(with(idle, plan), false), idleEnd);
	}
}

// Opponents who can't be felled lose no hit points, but the damage counts.
TEST_F(Fights, CountTheDamageToBeastsAndCastles)
{
	for (const char* level : {"GuildBoss", "weigong_1"}) {
		Fight fight(with(player(34).troop, planOf({level})), 1);
		fight.setAutomatic(true);
		double damage = 0;
		endOf(fight, [&](const FightEvent& event) {
			// The event names the fighter who was hit by his index. Hits on others, including
			// those on the player's side, must not count.
			const bool counts = event.kind == Kind::Hit && fight.fighters()[event.who].endures;
			damage += counts ? event.damage : 0;
		});
		EXPECT_GT(damage, 1000) << level;
		// The fight's own total has to equal the sum of the events exactly.
		EXPECT_EQ(fight.damage(), damage) << level;
	}
}

TEST_F(Fights, BetweenEqualLordsCanEndEitherWay)
{
	const Troop lord = duellist(player(20).troop);
	int won = 0;
	for (int seed = 1; seed <= 20; ++seed) {
		const auto end = endOf({.own = lord, .waves = {lord}}, true, seed);
		ASSERT_NE(end, std::nullopt);
		// Equal lords have to win between 4 and 17 of the 20 fights, so neither side of the field
		// has a great advantage.
		won += end == Kind::Won;
	}
	EXPECT_GT(won, 3);
	EXPECT_LT(won, 18);
	// Unlike equality, a difference of a quarter decides the duel, here with one fixed seed.
	EXPECT_EQ(endOf({.own = lord, .waves = {scaled(lord, 0.8)}}), Kind::Won);
	EXPECT_EQ(endOf({.own = lord, .waves = {scaled(lord, 1.25)}}), Kind::Lost);
	EXPECT_EQ(endOf({.own = lord, .waves = {lord}, .timeLimit = 5}), Kind::TimeUp);
}

// The blows of a replay are real, so it tells how strong both lords are. Only an upset needs luck.
TEST_F(Fights, ReachTheEndThatAReplayHas)
{
	const Troop lord = duellist(player(20).troop);
	// Each row forces an outcome and gives the limits for the seconds that the duel takes and for
	// the share of hit points that the winner keeps. The first six rows are results that fit the
	// strengths, the last four are upsets, whose limits are wider.
	const struct {
		double strength; // of the opponent
		bool wins;
		double shortest, longest;
		double leastLeft, mostLeft; // of the winner's hit points
	} duels[] = {
	    {1.0 / 60, true, 1, 8, 0.99, 1}, {0.5, true, 8, 20, 0.6, 0.95}, {1, true, 15, 40, 0.01, 0.6},
	    {1, false, 15, 40, 0.01, 0.6},   {2, false, 8, 20, 0.6, 0.95},  {60, false, 1, 8, 0.99, 1},
	    {0.5, false, 10, 40, 0.01, 0.8}, {2, true, 10, 40, 0.01, 0.8},  {60, true, 1, 40, 0.01, 1},
	    {1e4, true, 1, 40, 0, 1},
	};
	for (const auto& duel : duels) {
		SCOPED_TRACE(std::to_string(duel.strength) + (duel.wins ? " won" : " lost"));
		// The outcome is fixed beforehand, and the blows have to lead there, even against an
		// opponent who is 10000 times as strong.
		Fight fight({.own = lord, .waves = {scaled(lord, duel.strength)}, .outcome = duel.wins}, 1);
		fight.setAutomatic(true);
		EXPECT_EQ(endOf(fight), duel.wins ? Kind::Won : Kind::Lost);
		EXPECT_GT(fight.time(), duel.shortest);
		EXPECT_LT(fight.time(), duel.longest);
		// Finds the first fighter on the winning side, who is its lord: own fighters if the duel
		// is won, otherwise the opponents.
		const Fighter& winner = *std::ranges::find(fight.fighters(), duel.wins, &Fighter::isOwn);
		EXPECT_GE(winner.hp / winner.sheet.hp, duel.leastLeft);
		EXPECT_LE(winner.hp / winner.sheet.hp, duel.mostLeft);
	}
}

TEST_F(Fights, AskForOpponentsUntilNobodyIsLeft)
{
	const Troop weak = duellist(player(10).troop);
	// There are no waves at the start, so the fight asks for opponents right away.
	Fight fight({.own = duellist(player(50).troop), .asksForOpponents = true}, 1);
	fight.setAutomatic(true);
	int requests = 0;
	int kills = 0;
	const auto answer = [&](const FightEvent& event) {
		// Counts lords only, as their partners fall too.
		kills += event.kind == Kind::Fell && fight.fighters()[event.who].rank == Warrior::Rank::Lord;
		if (event.kind != Kind::NeedsOpponents) {
			return;
		}
		++requests;
		// The first two requests stay unanswered, so the fight has to ask again. The third brings
		// two opponents, and no request may come between them. Requests 4 and 5 are ignored again,
		// and the sixth ends the fight: 6 requests, 2 lords.
		if (requests == 3) {
			// Two opponents join, who fight one after the other.
			fight.join(weak);
			fight.join(weak);
		} else if (requests == 6) {
			fight.noMoreOpponents();
		}
	};
	EXPECT_EQ(endOf(fight, answer), Kind::Won);
	EXPECT_EQ(requests, 6);
	EXPECT_EQ(kills, 2);
}

TEST_F(Fights, RaiseTheHitPointsByTheirPercentage)
{
	// A new fight of the lord alone shows the hit points that he starts with.
	const auto hpOf = [](const RoleRecord& lord) { return Fight({.own = troopOf(lord, {})}, 1).lord().hp; };
	ZKGameScene::Role role;
	role.record.hp = role.record.levelCreature.hp = 1000;
	EXPECT_EQ(hpOf(role.record), 1000);
	// The blessing of a lord without other bonuses.
	role.record.levelCreature.hp_percent = 0.05;
	// 1000 and 5 percent of it make 1050.
	EXPECT_EQ(hpOf(role.record), 1050);
	// The percentage from above must no longer count here, or the result would be 3150.
	setHp(role, 3000);
	EXPECT_EQ(hpOf(role.record), 3000) << "the hit points of a duel are final";
}

// The bonuses on the pages of the main heroes count for players and their opponents.
TEST_F(Fights, LetHeroesStrengthenTheirLord)
{
	practice::PlayerRecord player = practice::samplePlayer(60, design);
	// Changes the player as well: the hero stays at his place after the call. So the troop that is
	// built after three calls has all three bonuses, and a later call for the same place replaces
	// the hero there.
	const auto bonusOf = [&player](int place, int hero) {
		player.usedHeroes[place]->id = hero;
		return LevelHeroDM(PubModel::getInstance().getHero(hero), place, *player.usedHeroes[place]).getHeroBuff().value;
	};
	constexpr int guanyu = 101;
	constexpr int zhangfei = 102;
	constexpr int zhaoyun = 103;
	constexpr int zhugeliang = 104;
	const double defence = bonusOf(1, guanyu);
	const double magicDefence = bonusOf(2, zhangfei);
	const double magic = bonusOf(3, zhugeliang);
	const Warrior own = sideOf(player).troop.front();
	// RoleProp still describes the player of the sideOf call above. These values don't contain the
	// bonuses of the heroes, so they serve as the base for the comparison.
	const CreatureSheet& usual = RoleProp::getRoleProperties().levelCreature;
	EXPECT_EQ(own.sheet.defence_physics, usual.defence_physics + defence);
	EXPECT_EQ(own.sheet.defence_magic, usual.defence_magic + magicDefence);
	EXPECT_EQ(own.sheet.attack_magic, usual.attack_magic + magic);
	// The same player as others meet him, rebuilt from his snapshot, has to be as strong as when
	// he fights himself.
	const ZKGameScene::Role opponent = opponentFrom(GCLDCityData(practice::snapshotOf(player)));
	EXPECT_EQ(troopOf(opponent.record, {}).front().sheet.attack_magic, own.sheet.attack_magic);

	// This one heals.
	const double recovery = bonusOf(1, zhaoyun);
	Fight fight({.own = {sideOf(player).troop.front()}}, 1);
	const double hp = fight.lord().hp;
	// One and a half recoveries are missing. After ten seconds one has come back and half is
	// missing; after twenty the lord is full, and the other half is lost instead of raising him
	// above his maximum.
	fight.setLordHp(hp - 1.5 * recovery);
	fight.advance(10);
	EXPECT_NEAR(fight.lord().hp, hp - 0.5 * recovery, 0.01);
	fight.advance(10);
	EXPECT_EQ(fight.lord().hp, hp);
}

TEST_F(Fights, GoOnAfterARevival)
{
	const Troop weak = player(1).troop;
	Fight fight(with(weak, planOf({"copy_4_1_1"})), 1);
	fight.setAutomatic(true);
	EXPECT_EQ(endOf(fight), Kind::Lost);
	// After a defeat the fight stands still and reports nothing until the revival.
	EXPECT_TRUE(fight.advance(10).empty());

	const double time = fight.time();
	// The lord comes back with the values of a much stronger one, so that the second part can be
	// won.
	CreatureSheet blessed = player(50).troop.front().sheet;
	blessed.hp_percent += 0.05;
	fight.revive(blessed);
	// He starts with all his hit points, including the percentage of his sheet.
	EXPECT_DOUBLE_EQ(fight.lord().hp, blessed.hp * (1 + blessed.hp_percent));
	EXPECT_EQ(endOf(fight), Kind::Won);
	// The clock goes on from the defeat and doesn't begin anew.
	EXPECT_GT(fight.time(), time);
}

TEST_F(Fights, ObeyThePlayer)
{
	const FightPlan plan = with({player(10).troop.front()}, planOf({"copy_5_1_1"}));
	Fight fight(plan, 1);
	// Lets the time pass while it counts, so each check begins where the last one ended. Fighter 0
	// is the lord.
	const auto count = [&](Kind kind, double seconds) {
		return std::ranges::count_if(fight.advance(seconds),
		                             [kind](const FightEvent& event) { return event.kind == kind && event.who == 0; });
	};
	fight.go({100, 20});
	// On his way he strikes nobody.
	EXPECT_EQ(count(Kind::Struck, 3), 0);
	EXPECT_EQ(fight.lord().at, (engine::Point{100, 20}));

	// Without an order, he strikes those who come near, but uses no skill.
	fight.advance(5);
	EXPECT_GT(count(Kind::Struck, 3), 0);
	EXPECT_EQ(count(Kind::UsedSkill, 3), 0);
	EXPECT_EQ(fight.lord().at.x, 100);
	fight.useSkill(0);
	// One tap means one use, even if six seconds would allow more.
	EXPECT_EQ(count(Kind::UsedSkill, 6), 1);

	// A new fight, as the first lord has been sent away from his starting place.
	Fight attack(plan, 1);
	const double start = attack.lord().at.x;
	attack.attack();
	attack.advance(5);
	EXPECT_GT(attack.lord().at.x, start);
}

TEST_F(Fights, LetTheLordStayWhereHeIsSent)
{
	const engine::Point corner{100, 20};
	// Gives the orders at the very start, before any time has passed, so only their sequence makes
	// a difference.
	const auto placeAfter = [&](const std::function<void(Fight&)>& order) {
		Fight fight(with({player(10).troop.front()}, planOf({"copy_5_1_1"})), 1);
		order(fight);
		fight.advance(3);
		return fight.lord().at;
	};
	const auto skillThenGo = [&](Fight& fight) {
		fight.useSkill(0);
		fight.go(corner);
	};
	const auto goThenSkill = [&](Fight& fight) {
		fight.go(corner);
		fight.useSkill(0);
	};
	// The later order wins: sent away after the tap, he goes to the corner and stays there.
	EXPECT_EQ(placeAfter(skillThenGo), corner);
	EXPECT_NE(placeAfter(goThenSkill), corner) << "a skill that is tapped later makes him attack";
}

TEST_F(Fights, LetTheLordThroughACrowd)
{
	const FightPlan plan = with({player(60).troop.front()}, planOf({"copy_5_1_1"}));
	for (const double depth : {0, 60, 110, 160, 220}) {
		Fight fight(plan, 1);
		// Gives the opponents time to come, so that they stand in his way.
		fight.advance(2);
		fight.go({720, depth});
		fight.advance(6);
		// He has to arrive exactly, not just close by, and within six seconds.
		EXPECT_EQ(fight.lord().at, (engine::Point{720, depth}));
	}
}

TEST_F(Fights, UseAllSkillsThatThePlayerTaps)
{
	FightPlan plan = with({player(80).troop.front()}, planOf({"copy_12_5_1"}));
	for (Warrior& opponent : plan.waves.front()) {
		// The opponents have to outlive all four skills, otherwise the later ones would have no
		// target.
		opponent.sheet.hp *= 1000;
	}
	Fight fight(plan, 1);
	fight.attack();
	fight.advance(4);
	std::vector<const FightSkill*> used;
	const auto watch = [&](double seconds) {
		// Advances by single steps, because the event doesn't tell which skill was used. After a
		// longer stretch the lord might already have another one.
		for (int step = 0; step < seconds / fightStep; ++step) {
			for (const FightEvent& event : fight.advance(fightStep)) {
				if (event.kind == Kind::UsedSkill && event.who == 0) {
					used.push_back(fight.lord().skill);
				}
			}
		}
	};
	// A reference to the skills inside the fight, so that the addresses can be compared with those
	// that were collected.
	const std::vector<FightSkill>& skills = fight.lord().skills;
	// The taps follow each other after 0.3 seconds. Skills that can't start at once have to wait
	// and keep their sequence, for which the six seconds below leave time.
	for (const int skill : {2, 0, 3, 1}) {
		fight.useSkill(skill);
		watch(0.3);
	}
	watch(6);
	EXPECT_EQ(used, (std::vector{&skills[2], &skills[0], &skills[3], &skills[1]}));
}

TEST_F(Fights, StandAnyOrders)
{
	const Troop own = player(34).troop;
	engine::Random dice;
	for (const char* level : {"copy_2_1_3", "castle_attack_3", "castle_defence_3", "weigong_1", "GuildBoss_2"}) {
		Fight fight(with(own, planOf({level})), 1);
		for (int frame = 0; frame < 300; ++frame) {
			// Numbers from 5 to 8 give no order, so about half of the frames just let the fight go
			// on.
			switch (dice.whole(1, 8)) {
			// The targets range from (-100, -100) to (1100, 300) if the dice give 0 to 1. Many lie
			// off the ground, but the lord must stay within the limits checked below.
			case 1: fight.go({dice.real() * 1200 - 100, dice.real() * 400 - 100}); break;
			case 2: fight.attack(); break;
			case 3: fight.useSkill(static_cast<int>(dice.whole(0, 3))); break;
			case 4: fight.setAutomatic(dice.whole(0, 1) == 1); break;
			default: break;
			}
			// A copy, as the revival changes the fight during the loop.
			for (const FightEvent& event : std::vector(fight.advance(dice.real()))) {
				if (event.kind == Kind::Lost) {
					// Without this, the remaining orders would go to a fight that stands still.
					fight.revive(own.front().sheet);
				}
			}
			const engine::Point lord = fight.lord().at;
			ASSERT_TRUE(lord.x >= 0 && lord.x <= 960 && lord.y >= 0 && lord.y <= 300) << lord.x << " " << lord.y;
		}
	}
}

TEST_F(FightersOnTheField, StrikeWhomTheyReachFromWhereTheyStand)
{
	Fighter& lord = add(true, {300, 110}, leader);
	// 60 away from the lord, while the other opponent is 200 away.
	const Fighter& near = add(false, {360, 110});
	add(false, {500, 110});
	// The other opponent would be the better choice for somebody who walks.
	for (int friends = 0; friends < 5; ++friends) {
		// Five friends already crowd around the near opponent, which makes him a bad choice to
		// walk to.
		add(true, {400, 110}).turnTo(near.id);
	}
	combat.attack(lord, false);
	EXPECT_EQ(lord.state, Fighter::State::Striking);
	EXPECT_EQ(lord.struck, near.id);
}

TEST_F(FightersOnTheField, UseSkillsAgainstWhoeverIsInReach)
{
	Fighter& lord = add(true, {300, 110}, leader);
	// Within reach of the skill, unlike the target, who is 400 away.
	const Fighter& near = add(false, {360, 110});
	Fighter& target = add(false, {700, 110});
	lord.turnTo(target.id);
	EXPECT_TRUE(combat.useSkill(lord, 0));
	EXPECT_EQ(lord.struck, near.id);
	// The skill hits somebody else but must not change whom the lord was sent against.
	EXPECT_EQ(lord.target, target.id) << "he doesn't go on as ordered";

	EXPECT_FALSE(combat.useSkill(lord, 0)) << "the skill has to cool";
	// The leader has one skill, so there is one value to clear.
	lord.cooling = {0};
	target.at = {220, 110};
	EXPECT_TRUE(combat.useSkill(lord, 0));
	// Both are now in reach, at 60 on the right and 80 on the left. The chosen target goes first,
	// though he is farther away.
	EXPECT_EQ(lord.struck, target.id);
}

TEST_F(FightersOnTheField, HitBuildingsAtAnyDepth)
{
	using Area = FightSkill::Area;
	const Fighter& gate = add(false, {870, 110}, {.rank = Warrior::Rank::Building});
	for (const double depth : {0, 110, 220}) {
		const Fighter& lord = add(true, {790, depth}, leader);
		EXPECT_TRUE(FightField::reaches(lord, gate));
		for (const Area area : {Area::Around, Area::Ahead, Area::Target}) {
			// The gate is 80 ahead. From the depths 0 and 220 it is another 110 to the side, about
			// 136 in all, which is beyond the range of 100. So the depth must not count for
			// buildings.
			const FightSkill skill{.area = area, .range = 100};
			EXPECT_TRUE(FightField::isInArea(skill, lord, gate, gate)) << depth << " " << static_cast<int>(area);
		}
	}
}

// The player's side awaits those who enter, but follows those who back away.
TEST_F(FightersOnTheField, FollowRetreatingArchers)
{
	Fighter& lord = add(true, {600, 110}, leader);
	Fighter& archer = add(false, {800, 110}, {.reach = 300});
	// The archer takes a step towards x, then the lord reacts. The lord stands to the left of him,
	// so looking right means following.
	const auto followsAfterStepTo = [&](double x) {
		FightField::walk(archer, {x, 110});
		combat.field.approach(lord, archer);
		return !lord.looksLeft;
	};
	// From 800 towards 700 the archer comes closer, and the lord waits for him instead.
	EXPECT_FALSE(followsAfterStepTo(700));
	EXPECT_TRUE(followsAfterStepTo(900));
}

TEST_F(FightersOnTheField, FaceTheNextWave)
{
	Fighter& lord = add(true, {600, 110}, leader);
	// The first step shows the direction, as he turns the way he walks.
	FightField::regroup(lord);
	EXPECT_TRUE(lord.looksLeft) << "he walks back";
	// Three seconds in single steps are enough to arrive, and there he has to turn to the right
	// again.
	for (int step = 0; step < 3 / fightStep; ++step) {
		FightField::regroup(lord);
	}
	EXPECT_FALSE(lord.looksLeft);
}

// Only the places to the left of an archer at the edge are on the ground. Here, the heroes have taken all of them.
TEST_F(FightersOnTheField, ShareAPlaceWithTheirLord)
{
	const Fighter& archer = add(false, {920, 110}, {.reach = 300});
	for (const int place : {0, 1, 2}) {
		Fighter& hero = add(true, {850, 55.0 + 55 * place}, {.rank = Warrior::Rank::Hero});
		hero.turnTo(archer.id);
		// Each hero claims one of the places 0 to 2, so none on the ground is free for the lord.
		hero.place = place;
	}
	Fighter& lord = add(true, {600, 110}, leader);
	constexpr double seconds = 2.5;
	// Stops as soon as the archer is in reach. If the lord kept waiting for a free place, the time
	// would run out and the check below would fail.
	for (int step = 0; step < seconds / fightStep && !FightField::reaches(lord, archer); ++step) {
		combat.field.approach(lord, archer);
		combat.field.spread();
	}
	EXPECT_TRUE(FightField::reaches(lord, archer));
}

// A player who only attacks wins the very first fight.
TEST_F(Fights, CanBeWonByBeginners)
{
	RoleRecord record = untrainedLord("", "man");
	// So many hit points that he can't fall early: the test is about whether attacking alone is
	// enough, and how long it takes.
	record.levelCreature.hp = 999999;
	Fight fight(with(troopOf(record, {}), planOf({"NewBee_1"})), 1);
	// Nothing is automatic here, and no skill is tapped.
	fight.attack();
	EXPECT_EQ(endOf(fight), Kind::Won);
	EXPECT_LT(fight.time(), 90);
}

// tools/fights.py has to run again after a change of the design tables.
TEST_F(Fights, KnowAllStagesAndSkills)
{
	const engine::Value fights = *engine::readJson(*engine::files().read("res/fights.json"));
	const auto expect = [&](const char* kind, const engine::Value& name) {
		EXPECT_TRUE(fights[kind][name.text()]) << kind << " " << name;
	};
	// Walks through a table at any depth, both lists and fields, since stages and skills also
	// occur inside other rows. The type is written out because the function calls itself.
	const std::function<void(const engine::Value&)> search = [&](const engine::Value& row) {
		for (const engine::Value& level : row["stage_levels"].items()) {
			expect("levels", level);
		}
		for (const engine::Value& state : row["stateAnimations"].items()) {
			expect("skills", state["animation"]);
		}
		// Only rows with a description are taken as skills; a field named skill elsewhere is not
		// looked up.
		if (row["skill_desc"]) {
			expect("skills", row["skill"]);
		}
		std::ranges::for_each(row.items(), search);
		for (const auto& [name, value] : row.fields()) {
			search(value);
		}
	};
	for (const std::string& table : PubModel::tables()) {
		search(*engine::readJson(*engine::files().read("res/datas/" + table + ".json")));
	}
	// These levels are checked by name, whether or not a row of the tables mentions them.
	for (const char* level : {"zhucheng1", "weigongbz_1", "daluandou1", "hczb_1", "weigong_1", "pvp", "NewBee_1",
	                          "GuildBoss", "GuildBoss_1", "GuildBoss_2", "GuildBoss_3"}) {
		expect("levels", level);
	}
}
