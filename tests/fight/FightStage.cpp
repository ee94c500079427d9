/*
 * Lets whole fights run in simulated time and checks the events they raise, what the window shows
 * and what is played. The fixture registers the events that end a fight, start() lets a callback
 * prepare a new scene before the director runs it, and next() advances frames until an event is
 * heard. Most tests therefore read as a preparation, some actions of the player and the event
 * names expected in order. The scene of the latest start() stays in a shared field, through which
 * tests revive, stop or question it.
 */
#include "host/FightSetup.h"
#include "host/MissingArt.h"
#include "host/ZKCreatureDisplayAPI.h"
#include "host/ZKEnum.h"
#include "host/ZKGameDataCache.h"
#include "host/ZKGameScene.h"
#include "tests/Screen.h"

#include "engine/Audio.h"
#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Files.h"

#include <functional>

using engine::director;
using Names = std::vector<std::string>;
using Role = ZKGameScene::Role;

namespace {

class OnStage : public Screen {
protected:
	OnStage() : Screen({.application = "app"})
	{
		engine::files().addSearchPath("res");
		paintMissingArt();
		for (const auto event :
		     {GAME_OVER_WIN, GAME_OVER_LOSE, GAME_OVER_TIMEUP, ZK_GAME_EVENT_GAME_QUIT, ZK_GAME_EVENT_CHAOS_KILLROLE}) {
			hear(event);
		}
	}

	// The lord is as strong as if his fight value were this.
	static Role lord(double fightValue)
	{
		Role role{untrainedLord("赵云", "man"), {}};
		CreatureSheet& sheet = role.record.levelCreature;
		sheet.hp = role.record.hp = fightValue;
		// Strength follows from the one number: 3000 gives 3000 hit points, 150 attack and 75
		// defence.
		sheet.attack_magic = sheet.attack_physics = fightValue / 20;
		sheet.defence_magic = sheet.defence_physics = fightValue / 40;
		return role;
	}

	// Calls prepare before the director gets the scene, so kind, level and fighters are set when
	// it begins to run. Auto attack is then switched on, which is why tests that steer the lord
	// themselves first tap T_Check_Auto. A second call in the same test replaces the fight.
	void start(const std::function<void(ZKGameScene&)>& prepare)
	{
		fight = ZKGameScene::create();
		prepare(*fight);
		fight->setAutoAttackChecked(true);
		director().replaceScene(fight);
		wait(0.1);
	}

	// Runs until something is heard, for a simulated quarter of an hour at most.
	Names next()
	{
		// At most 900 / 0.5 = 1800 frames. heard() has to forget the names it returns, or the
		// following call would report the same ending again.
		constexpr double step = 0.5;
		for (double time = 0; time < 900; time += step) {
			running.frame(step);
			if (Names names = heard(); !names.empty()) {
				return names;
			}
		}
		// Empty means a quarter of an hour of silence, which tests use to show that a fight
		// doesn't end.
		return {};
	}

	// Where somebody stands in the window.
	static engine::Point placeOf(std::string_view skeleton)
	{
		const CreatureFigure* const figure = find(*director().runningScene(), skeleton);
		// EXPECT rather than ASSERT, because a fatal assertion can't leave a function that returns
		// a value. A missing figure fails the test and yields the default point instead of a null
		// access.
		EXPECT_TRUE(figure) << skeleton;
		return figure ? figure->worldPosition() : engine::Point();
	}

	// Searches depth first, a node before its children, and passes through nodes that aren't
	// figures. Of several figures with the same skeleton the first one reached is returned, and
	// null if there is none.
	static const CreatureFigure* find(const engine::Node& node, std::string_view skeleton)
	{
		const auto* found = dynamic_cast<const CreatureFigure*>(&node);
		found = found && found->skeleton() == skeleton ? found : nullptr;
		for (auto child = node.children().begin(); !found && child != node.children().end(); ++child) {
			found = find(**child, skeleton);
		}
		return found;
	}

	// Shared with the director, so the scene can still be called after another one has replaced
	// it.
	std::shared_ptr<ZKGameScene> fight;
};

constexpr double strong = 1e6;
constexpr double weak = 100;

} // namespace

TEST_F(OnStage, EndsAsItsKindMust)
{
	const auto at = [](int type, const char* level, double fightValue) {
		// Captures copies, since the parameters of at() are gone by the time start() calls the
		// result.
		return [=](ZKGameScene& scene) {
			scene.setStageType(type);
			scene.setLevelByName(level);
			scene.addRole(lord(fightValue));
		};
	};
	const struct {
		const char* name;
		std::function<void(ZKGameScene&)> prepare;
		Names ends;
	} kinds[] = {
	    {"won campaign", at(ZK_STAGE_TYPE_FIGHT, "copy_1_1_3", strong), {"GAME_OVER_WIN"}},
	    {"lost campaign", at(ZK_STAGE_TYPE_FIGHT, "copy_1_1_3", weak), {"GAME_OVER_LOSE"}},
	    {"castle attack", at(ZK_STAGE_TYPE_ATTACK_CASTLE, "castle_attack_1", strong), {"GAME_OVER_WIN"}},
	    {"castle defence", at(ZK_STAGE_TYPE_DEFENCE_CASTLE, "castle_defence_1", weak), {"GAME_OVER_LOSE"}},
	    {"beast", at(ZK_STAGE_TYPE_GUILD_BOSS, "GuildBoss", weak), {"GAME_OVER_TIMEUP"}},
	    {"castle siege", at(ZK_STAGE_TYPE_GUILD_ATTACK_CASTLE, "weigong_1", strong), {"GAME_OVER_LOSE"}},
	    {"nobody to fight", at(ZK_STAGE_TYPE_FIGHT, "zhucheng1", strong), {}},
	    {"won replay",
	     [](ZKGameScene& scene) {
		     scene.setLevelByName("pvp");
		     // The weaker lord comes first and still wins: the flag decides a replay, not the
		     // strength. The lost replay below is the reverse.
		     scene.pvp(lord(weak), lord(strong), true);
	     },
	     {"GAME_OVER_WIN"}},
	    {"lost replay",
	     [](ZKGameScene& scene) {
		     scene.setLevelByName("pvp");
		     scene.pvp(lord(strong), lord(weak), false);
	     },
	     {"GAME_OVER_LOSE"}},
	    {"short duel",
	     [](ZKGameScene& scene) {
		     scene.setLevelByName("hczb_1");
		     scene.setTotalTime(1);
		     // Equal lords with 1e6 hit points and 50000 attack don't settle it in a total time of
		     // 1, so the clock does.
		     scene.guild(lord(strong), lord(strong));
	     },
	     {"GAME_OVER_TIMEUP"}},
	};
	for (const auto& [name, prepare, ends] : kinds) {
		SCOPED_TRACE(name);
		start(prepare);
		EXPECT_EQ(next(), ends);
		// An ending must be raised once only. Where none is expected, the first call has already
		// waited the full time.
		if (!ends.empty()) {
			EXPECT_EQ(next(), Names());
		}
	}
}

TEST_F(OnStage, AsksForOpponentsInAMelee)
{
	// The first request stays unanswered, so the scene has to ask again. The second brings two
	// opponents, hence two kills, and the third ends the supply, which turns the last kill into a
	// victory.
	int requests = 0;
	const engine::Handle listener = engine::events().listen(ZK_GAME_EVENT_LOAD_CHAOS_ROLES, [&](const engine::Value&) {
		switch (++requests) {
		case 1: break; // the answer takes its time
		case 2:
			fight->addRoleProperties(lord(weak));
			fight->addRoleProperties(lord(weak));
			break;
		default: fight->noMoreOpponents();
		}
	});
	start([](ZKGameScene& scene) {
		scene.setStageType(ZK_STAGE_TYPE_CHAOS);
		scene.setLevelByName("daluandou1");
		scene.chaos(lord(strong), 20);
	});
	EXPECT_EQ(next(), Names{"ZK_GAME_EVENT_CHAOS_KILLROLE"});
	EXPECT_EQ(next(), Names{"ZK_GAME_EVENT_CHAOS_KILLROLE"});
	EXPECT_EQ(next(), Names{"GAME_OVER_WIN"});
	EXPECT_EQ(requests, 3);
	// The listener refers to a local counter and must not outlive it.
	engine::events().remove(listener);
}

// The client sets up a fight while the loading overlay covers it.
TEST_F(OnStage, BeginsWhenEverythingIsReady)
{
	const auto campaign = [](ZKGameScene& scene) {
		scene.push_level("copy_1_1_1");
		scene.push_level("copy_1_1_3");
		scene.setLevelByName("copy_1_1_1");
		scene.sceneUnscheduleUpdateWithPriority();
	};
	start(campaign);
	director().setNotificationNode(engine::make<engine::Layer>());
	// Three things hold the fight back: the stopped update, the missing lord and the notification
	// node. They are removed one at a time, and the fight has to stay silent until the last is
	// gone.
	EXPECT_EQ(next(), Names());
	fight->sceneScheduleUpdateWithPriority(0);
	EXPECT_EQ(next(), Names());
	fight->addRole(lord(strong));
	EXPECT_EQ(next(), Names());
	director().setNotificationNode(nullptr);
	EXPECT_EQ(next(), Names{"GAME_OVER_WIN"});
	EXPECT_GT(fight->getStatistics().time, 5);
	EXPECT_GT(fight->getStatistics().combo, 1);
}

TEST_F(OnStage, IsHeard)
{
	// Counts all plays so far, so an unchanged number means that nothing was added.
	const auto count = [](const char* sound) { return std::ranges::count(engine::audio().effects(), sound); };
	start([](ZKGameScene& scene) {
		scene.setLevelByName("copy_1_1_1");
		scene.addRole(lord(weak));
	});
	wait(6);
	EXPECT_EQ(engine::audio().music(), "battle");
	EXPECT_EQ(count("fight_wave"), 1);
	const auto blows = count("fight_hit");
	EXPECT_GT(blows, 2);

	ZKGameDataCache& host = ZKGameDataCache::getInstance();
	host.setEffectEnable(false);
	host.setMusicEnable(false);
	wait(1);
	EXPECT_EQ(count("fight_hit"), blows);
	EXPECT_EQ(engine::audio().music(), "");
	host.setEffectEnable(true);
	host.setMusicEnable(true);
	// No frame runs in between: the music must return with the setting itself.
	EXPECT_EQ(engine::audio().music(), "battle");
	fight->gameOver();
	EXPECT_EQ(engine::audio().music(), "");
}

TEST_F(OnStage, GoesOnAfterARevival)
{
	start([](ZKGameScene& scene) {
		scene.setLevelByName("copy_1_1_3");
		scene.addRole(lord(weak));
	});
	EXPECT_EQ(next(), Names{"GAME_OVER_LOSE"});
	EXPECT_EQ(fight->getTargetCurrentHP(), 0);
	// Each revival opens the fight again and allows one more ending. The weak lord loses a second
	// time, the strong one wins.
	fight->relive(lord(weak).record);
	EXPECT_EQ(next(), Names{"GAME_OVER_LOSE"});
	fight->relive(lord(strong).record);
	EXPECT_EQ(next(), Names{"GAME_OVER_WIN"});
	// More than the weak lord's 100 can only remain if the hit points came from the new record.
	EXPECT_GT(fight->getTargetCurrentHP(), weak);
}

TEST_F(OnStage, StartsWithTheHitPointsOfTheFightBefore)
{
	constexpr double hp = 200000;
	start([](ZKGameScene& scene) {
		scene.setStageType(ZK_STAGE_TYPE_PVP_GCLD);
		scene.setLevelByName("copy_1_1_3");
		scene.gcld(lord(strong), lord(weak));
		// Follows gcld(), which brings a lord with 1e6 hit points. Had he kept those, he would
		// beat the weak opponent with far more than 200000 left and fail the first check below.
		scene.setTargetCurrentHP(hp);
	});
	EXPECT_EQ(next(), Names{"GAME_OVER_WIN"});
	EXPECT_LE(fight->getTargetCurrentHP(), hp);
	EXPECT_GT(fight->getTargetCurrentHP(), hp / 2);
}

// Other players damage the castle as well, so only the server knows when it falls.
TEST_F(OnStage, LeavesTheEndOfASiegeToTheServer)
{
	const auto siege = [](ZKGameScene& scene) {
		scene.setStageType(ZK_STAGE_TYPE_GUILD_ATTACK_CASTLE);
		scene.setLevelByName("weigong_1");
		scene.setGuild_attack_castle_boss_maxhp(5000);
		scene.setGuild_attack_castle_boss_hp(100);
		scene.addRole(lord(strong));
	};
	start(siege);
	wait(15);
	// More damage than the 100 hit points that were left: the lord goes on striking, and the
	// surplus is counted.
	EXPECT_GT(fight->getGuild_attack_castle_boss_hurt(), 100);
	fight->setGuild_attack_castle_boss_hp(0);
	EXPECT_EQ(engine::control(*fight, "Panel_Opponent/T_Text_HP").text(), "0");
	EXPECT_EQ(next(), Names());
	start(siege);
	// Stopping the siege this way raises no event either.
	fight->gameOver();
	EXPECT_EQ(next(), Names());
}

TEST_F(OnStage, GivesAllItemsToTheWinner)
{
	start([](ZKGameScene& scene) {
		scene.setLevelByName("copy_1_1_1");
		scene.addRole(lord(strong));
		std::vector<ZKGameScene::DropItem> items(20);
		// Keys run from 1 to 20, so the last one picked up must be 20.
		for (int key = 1; ZKGameScene::DropItem & item : items) {
			item.key = key++;
		}
		scene.setDropItems(items);
	});
	EXPECT_EQ(next(), Names{"GAME_OVER_WIN"});
	EXPECT_EQ(fight->getDropItems().size(), 20);
	EXPECT_EQ(fight->getDropItems().back(), 20);
}

// All scenes share their listeners.
TEST_F(OnStage, RaisesNothingOnceItLeaves)
{
	start([](ZKGameScene& scene) {
		scene.setLevelByName("copy_1_1_3");
		scene.addRole(lord(weak));
	});
	wait(1);
	director().replaceScene(engine::make<engine::Scene>());
	wait(1);
	// The test still owns the scene, but a scene that has left the director must not reach the
	// shared listeners.
	fight->end(GAME_OVER_WIN, {});
	EXPECT_EQ(next(), Names());
}

TEST_F(OnStage, ObeysThePlayer)
{
	const auto campaign = [](ZKGameScene& scene) {
		scene.setLevelByName("copy_1_1_1");
		scene.addRole(lord(3000));
	};
	start(campaign);
	// Switches off the auto attack that start() has switched on, so the lord waits for orders and
	// the hint appears.
	tap("T_Check_Auto");
	wait(2);
	EXPECT_TRUE(shown("T_Text_Hint"));
	tapAt({200, 180});
	wait(0.1);
	EXPECT_FALSE(shown("T_Text_Hint"));
	wait(3);
	EXPECT_NEAR(placeOf("man").x, 200, 5);
	EXPECT_NEAR(placeOf("man").y, 180, 5);

	// After the first opponent, he attacks the others.
	tapAt(placeOf("huangjinzu") + engine::Point{0, 20});
	EXPECT_EQ(next(), Names{"GAME_OVER_WIN"});
	EXPECT_FALSE(shown("T_Btn_Quit"));

	start(campaign);
	tap("T_Check_Auto");
	wait(6);
	// An empty text means that the skill is ready; after its use the cooling time stands there.
	EXPECT_EQ(text("Panel_Skill_4/T_Text_Cooling"), "");
	// The whole board of a skill is its button, to the corners.
	tapAt(control("Panel_Skill_4").worldBounds().centre() + engine::Point{-40, -40});
	wait(3);
	EXPECT_NE(text("Panel_Skill_4/T_Text_Cooling"), "");
	tap("T_Check_Auto");
	EXPECT_EQ(next(), Names{"GAME_OVER_WIN"});
}

TEST_F(OnStage, KeepsFightersInFrontOfTheGate)
{
	start([](ZKGameScene& scene) {
		scene.setStageType(ZK_STAGE_TYPE_GUILD_ATTACK_CASTLE);
		scene.setLevelByName("weigong_1");
		scene.addRole(lord(strong));
	});
	tap("T_Check_Auto");
	const auto standing = [](std::string_view skeleton) {
		// Compares the parents, whose z decides the drawing order among the nodes on the field.
		return find(*director().runningScene(), skeleton)->parent();
	};
	const engine::Point gate = placeOf("chengmen");
	tapAt(gate + engine::Point{-90, 60});
	wait(5);
	// Unless he stands beyond the gate, the order checked next would prove nothing.
	ASSERT_GT(placeOf("man").y, gate.y);
	EXPECT_GT(standing("man")->z(), standing("chengmen")->z());
}

TEST_F(OnStage, KeepsAutomaticFightsAwayFromTheEdges)
{
	start([](ZKGameScene& scene) {
		scene.setStageType(ZK_STAGE_TYPE_ATTACK_CASTLE);
		scene.setLevelByName("castle_attack_1");
		scene.addRole(lord(30000));
	});
	// The castle stands at the right end of the field.
	wait(20);
	// These are window coordinates, so a lord who fights near the right end is in the middle only
	// if the view follows him.
	EXPECT_NEAR(placeOf("man").x, director().centre().x, 120);
}

TEST_F(OnStage, AsksBeforeThePlayerQuits)
{
	start([](ZKGameScene& scene) {
		scene.setLevelByName("weigong_1");
		scene.addRole(lord(strong));
	});
	tap("T_Btn_Quit");
	wait(4);
	tap("T_Btn_Quit");
	// heard() instead of next(), which would let the fight run on. Tapping the quit button, even
	// twice, raises nothing; the confirmation does.
	EXPECT_EQ(heard(), Names());
	tap("T_Btn_Sure");
	EXPECT_EQ(heard(), Names{"ZK_GAME_EVENT_GAME_QUIT"});
}

TEST_F(OnStage, PlaysReplaysWithoutThePlayer)
{
	start([](ZKGameScene& scene) {
		scene.setLevelByName("pvp");
		// Both lords are equal, so the victory must come from the flag, whatever the player taps.
		scene.pvp(lord(strong), lord(strong), true);
		scene.setAutoAttackChecked(false);
	});
	wait(1);
	EXPECT_TRUE(exists("FightUI_Status"));
	EXPECT_FALSE(exists("FightUI_Controls"));
	tapAt({100, 150});
	EXPECT_EQ(next(), Names{"GAME_OVER_WIN"});
}

// Leaders speak to those who meet them for the first time.
TEST_F(OnStage, PlaysScriptsOnce)
{
	// Not among the events of the fixture, so next() wouldn't stop at it otherwise.
	hear(ZK_GAME_EVENT_COMPLETE_SCRIPT);
	const auto campaign = [](ZKGameScene& scene) {
		scene.setLevelByName("copy_1_5_3");
		scene.addRole(lord(300));
	};
	start(campaign);
	EXPECT_EQ(fight->getScriptIds(), std::vector{5});
	EXPECT_EQ(next(), Names{"ZK_GAME_EVENT_COMPLETE_SCRIPT"});
	// Marks script 5 as seen. The second fight then goes straight to the defeat, without a script
	// event before it.
	ZKGameDataCache::getInstance().completeScripts({5});
	start(campaign);
	EXPECT_EQ(next(), Names{"GAME_OVER_LOSE"});
}
