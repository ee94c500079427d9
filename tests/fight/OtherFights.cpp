/*
 * Puts a signed-in player straight into a fight and compares what the screen shows with the
 * requests that the practice server has counted. play() comes first because the fights use that
 * player's data; begin() then replaces the scene and waits for it. A fight runs by itself or is
 * finished by end() with a chosen event. The counts of server.asked() add up over a test, so a
 * second fight is checked against the sum.
 */
#include "kq/interact/InteractHero.h"
#include "kq/scene/SceneManager.h"
#include "practice/Snapshot.h"
#include "tests/Play.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"
#include "engine/Events.h"

using engine::Value;

namespace {

// Fights of the melee, the hero temple and the guild wars. They begin without the screens that lead to them.
class OtherFights : public Play {
protected:
	template <class... Arguments>
	void begin(const std::string& scene, Arguments... arguments)
	{
		SceneManager::relpaceScene(scene, arguments...);
		waitForScene(scene);
		wait(1);
	}

	void end(std::string_view event, const ZKGameScene::Result& result = {})
	{
		// The cast to a reference throws std::bad_cast if the running scene is no fight, so end()
		// must come while the fight still runs.
		dynamic_cast<ZKGameScene&>(*engine::director().runningScene()).end(event, result);
		wait(0.5);
	}
};

} // namespace

TEST_F(OtherFights, InTheMeleeBringOneOpponentAfterTheOther)
{
	play("lv60");
	begin("SceneChaosFight", 500, Value::list({strangerFor(server.player("lv60"), 1)}), 1);
	for (int seconds = 0; seconds < 300 && !exists("MeleeOverLayer"); ++seconds) {
		wait(1);
	}
	EXPECT_TRUE(exists("MeleeOverLayer"));
	EXPECT_EQ(server.asked("receiveNextFiveTargets"), 1);
	EXPECT_GE(server.asked("finishOnceMeleeRound"), 1);
	EXPECT_EQ(server.asked("finishMeleeAllRounds"), 1);
}

TEST_F(OtherFights, InTheMeleeCountEveryVictoryBeforeTheEnd)
{
	play("lv60");
	begin("SceneChaosFight", 0, Value::list(), 1);
	for (int kills = 0; kills < 3; ++kills) {
		// No time passes between the three events, so victories in quick succession must still
		// give one request each.
		engine::events().dispatch(ZK_GAME_EVENT_CHAOS_KILLROLE);
	}
	end(GAME_OVER_LOSE);
	EXPECT_TRUE(exists("MeleeOverLayer"));
	EXPECT_EQ(server.asked("finishOnceMeleeRound"), 3);

	begin("SceneChaosFight", 0, Value::list(), 1);
	// This victory happens while the client is cut off. Its request must still arrive, once: 3
	// from the first fight and 1 from here make 4.
	server.disconnectClients();
	engine::events().dispatch(ZK_GAME_EVENT_CHAOS_KILLROLE);
	end(GAME_OVER_TIMEUP);
	wait(8);
	agree();
	wait(1);
	EXPECT_TRUE(exists("MeleeOverLayer"));
	EXPECT_EQ(server.asked("finishOnceMeleeRound"), 4);
}

TEST_F(OtherFights, InTheHeroTempleCostATicket)
{
	play("lv60");
	practice::Player& player = server.player("lv60");
	const int tickets = player.styleTicket.amount;
	InteractHero::getInstance().startHeroStyleLevelFight(1, false).send();
	wait(0.3);
	EXPECT_EQ(player.styleTicket.amount, tickets - 1);
	begin("SceneStyleFight", Value::list({"style_1_1"}), pack(player.fight.drops), 1, false, 1);
	end(GAME_OVER_TIMEUP);
	EXPECT_TRUE(exists("MissionFailedResultLayer"));
	EXPECT_EQ(server.asked("logHeroStyleLevelFight"), 0);
	wait(2);
	tapAt({20, 20});
	waitForScene("SceneMain");

	begin("SceneStyleFight", Value::list({"style_1_1"}), pack(player.fight.drops), 1, false, 1);
	const int soul = player.styleSoul;
	end(GAME_OVER_WIN, {{60, 40}, 1000});
	EXPECT_TRUE(exists("MissionResultLayer"));
	EXPECT_GT(player.styleSoul, soul);
}

TEST_F(OtherFights, BetweenGuildsLeadBackWhereTheirWarWaits)
{
	play("lv60");
	begin("SceneGuildFughtFight", 40, 10000000, 6000000);
	for (int seconds = 0; seconds < 60 && server.asked("hurtCityDamage") < 2; ++seconds) {
		tapAt({800, 300});
		wait(1);
	}
	EXPECT_GE(server.asked("hurtCityDamage"), 2);
	server.push("pushBattleCityEndHint", {false, 1000});
	wait(1);
	EXPECT_TRUE(exists("GuildFightResultLayer"));
	end(GAME_OVER_LOSE);
	// The war is over, so there is no waiting square either.
	waitForScene("SceneMain");

	begin("SceneGuildFughtFight", 40, 10000000, 6000000);
	// The fight is left by the quit event and then ended as well, yet it may add only one request
	// to leave.
	engine::events().dispatch(ZK_GAME_EVENT_GAME_QUIT);
	end(GAME_OVER_LOSE);
	waitForScene("SceneMain");
	EXPECT_EQ(server.asked("leaveBattleFightScene"), 2) << "once for each fight";
}
