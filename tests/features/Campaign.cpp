/*
 * Plays the campaign from the map to the end of a fight: missions that open stages, pages of the
 * map, chests for stars, life as the price of a fight and lost connections. The Campaign fixture
 * signs a lord in, opens the map and offers helpers that accept a mission or win a stage through
 * the screens. Fights are ended by hand instead of being played. The tests about connections check
 * that life or a purchase is charged once, however the answer was lost.
 */
#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/EventManager.h"
#include "tests/Play.h"
#include "vtk/PlayerField.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Chapter.h"
#include "vtk/packed/Stage.h"

#include "host/ZKGameScene.h"

#include "engine/Clock.h"
#include "engine/Director.h"

namespace {

class Campaign : public Play {
protected:
	void visit(const std::string& account)
	{
		play(account);
		player = &server.player(account);
		open("MissionMainLayer");
		wait(0.5);
	}

	// Hands in the finished mission, if there is one, and accepts the next.
	void acceptMission()
	{
		// One round may just hand in the old mission, so the status decides when to stop.
		// HasFailure() is needed as well: after a failed step the status might not change, and the
		// loop would go on forever.
		while (player->mission.em_missionStatus != EMMissionStatus::ACCEPTED_UNFINISH && !HasFailure()) {
			tap("btnMissionGuide");
			ASSERT_TRUE(waitFor("DialogueUI"));
			while (exists("DialogueUI")) {
				hearOut();
			}
			// The city may announce new features.
			wait(5);
		}
	}

	void winStage(int stage)
	{
		tap("T_Btn_" + std::to_string(stage));
		tap("T_Btn_Attack_2");
		waitForScene("SceneFight");
		// The fight is reported as won with the lord's full health left, and the first-chapter
		// test expects three stars for it.
		const double hp = RoleProp::getRoleProperties().hp;
		dynamic_cast<ZKGameScene&>(*engine::director().runningScene()).end(GAME_OVER_WIN, {{30, 200}, hp, 0, {1, 2}});
		wait(4);
		tapAt({20, 20});
		// The first three stars bring cards.
		while (engine::director().runningScene()->name == "SceneFight" && !HasFailure()) {
			ASSERT_TRUE(waitFor("T_Btn_Determine"));
			tap("T_Btn_Determine");
			wait(3);
		}
		waitForScene("SceneMain");
		wait(1);
	}

	bool canFight(int stage) { return control("T_Btn_" + std::to_string(stage)).isEnabled(); }

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Campaign, OpensStagesWithTheirMissions)
{
	play("lv1");
	player = &server.player("lv1");
	// The lord has reached stage 3 and holds two stars for stage 1. Stage 2 is open behind him,
	// while stage 3 also needs its mission.
	player->levelId = 3;
	player->pves.add({1, 2});
	player->mission = {3, EMMissionStatus::ACCEPTABLE};
	wait(0.3);
	open("MissionMainLayer");
	wait(0.5);
	EXPECT_TRUE(canFight(1));
	EXPECT_TRUE(shown("T_Star_1_2"));
	EXPECT_FALSE(shown("T_Star_1_3"));
	EXPECT_TRUE(canFight(2));
	EXPECT_FALSE(canFight(3)) << "its mission hasn't been accepted";
	EXPECT_FALSE(canFight(4));

	player->mission.em_missionStatus = EMMissionStatus::ACCEPTED_UNFINISH;
	wait(0.3);
	// The map is opened anew after the mission's status has changed.
	open("MissionMainLayer");
	wait(0.5);
	EXPECT_TRUE(canFight(3));
}

TEST_F(Campaign, TellsWhyAStageIsClosed)
{
	visit("lv30");
	// The first message can be expected only while the mission waits to be accepted.
	ASSERT_EQ(player->mission.em_missionStatus, EMMissionStatus::ACCEPTABLE);
	const auto mission = PubModel::getInstance().getMission(player->mission.id);
	const auto stage = mission->level_id;
	// Taps the picture, not the button, which is disabled for a closed stage. The stage of the
	// waiting mission names that mission, and the one after it is simply not open.
	tap("Image_Frame_" + std::to_string(stage));
	EXPECT_EQ(toast(), LocaleGlobal::tip_accept_mission(mission->name));
	wait(1);
	tap("Image_Frame_" + std::to_string(stage + 1));
	EXPECT_EQ(toast(), LocaleGlobal::tip_copy_unopen);
}

TEST_F(Campaign, OpensAtTheCurrentMissionUntilThePlayerTurnsAPage)
{
	play("lv30");
	SharedValues::getInstance().isClickMission = false; // as the campaign's button in the city does
	open("MissionMainLayer");
	const int chapter = server.player("lv30").copyId;
	EXPECT_TRUE(text("T_Words_turn").starts_with(LocaleGlobal::MissionIndex(chapter)));
}

TEST_F(Campaign, ShowsThePagesThatThePlayerHasReached)
{
	visit("lv30");
	const auto name = [](int chapter) {
		return LocaleGlobal::MissionIndex(chapter) + "  " + PubModel::getInstance().getCopy(chapter)->name;
	};
	const int last = player->copyId;
	EXPECT_EQ(text("T_Words_turn"), name(last));
	// The next chapter isn't reached yet, so the page stays and the toast names the level it
	// needs.
	tap("T_Arrow_right");
	EXPECT_EQ(toast(), LocaleGlobal::open_level(PubModel::getInstance().getCopy(last + 1)->min_level));
	tap("T_Arrow_left");
	wait(0.5);
	EXPECT_EQ(text("T_Words_turn"), name(last - 1));

	// The campaign's button in the city opens the page that the player has left.
	SharedValues::getInstance().isClickMission = false;
	open("MissionMainLayer");
	wait(0.5);
	// Without a mission behind the click the map returns to the page that was turned to, not to
	// the latest chapter.
	EXPECT_EQ(text("T_Words_turn"), name(last - 1));
}

TEST_F(Campaign, TheMapStaysWholeWhenTheWindowChanges)
{
	visit("lv30");
	const std::string stage = "T_Btn_" + std::to_string(player->levelId - 1);
	engine::director().setFrameSize(engine::Size{853, 640});
	frames();
	// Measured on the map that was open during the change. A map opened afterwards must put the
	// stage at the same place.
	const engine::Rect place = control(stage).worldBounds();
	open("MissionMainLayer");
	wait(0.5);
	EXPECT_EQ(control(stage).worldBounds(), place);
}

TEST_F(Campaign, RewardsTheStarsOfAChapter)
{
	visit("lv30");
	const std::string chapter = std::to_string(player->copyId);
	// Refers to the server's record, so the new status is visible here after the chest has been
	// opened.
	packed::Chapter& won = *player->pveRewards[player->copyId];
	ASSERT_EQ(won.em_pveRewardStatus[0], EMPveRewardStatus::FINISHED_UNACCEPTED);
	const int money = player->money;
	tap("T_Btn_Chest_" + chapter + "_1");
	wait(0.3);
	tap("T_Btn_RewardAll");
	wait(1);
	EXPECT_EQ(won.em_pveRewardStatus[0], EMPveRewardStatus::FINISHED_ACCEPTED);
	EXPECT_GT(player->money, money);
	EXPECT_FALSE(exists("MissonUI_Chest_Tips"));
	EXPECT_FALSE(shown("T_Btn_Chest_" + chapter + "_1"));

	tap("T_Btn_Chest_" + chapter + "_3");
	EXPECT_FALSE(control("T_Btn_RewardAll").isEnabled()) << "it needs more stars";
}

TEST_F(Campaign, AChestIsOpenedEvenIfTheAnswerIsLost)
{
	visit("lv30");
	const std::string chest = "T_Btn_Chest_" + std::to_string(player->copyId) + "_1";
	tap(chest);
	wait(0.3);
	// The connection breaks around the request for the reward. Agreeing to the question that
	// follows lets the client go on, and the chest must then be open on both sides.
	server.disconnectClients(1);
	tap("T_Btn_RewardAll");
	wait(1);
	agree();
	wait(1);
	EXPECT_EQ(player->pveRewards[player->copyId]->em_pveRewardStatus[0], EMPveRewardStatus::FINISHED_ACCEPTED);
	EXPECT_FALSE(exists("MissonUI_Chest_Tips"));
	EXPECT_FALSE(shown(chest));
}

TEST_F(Campaign, AFightBeginsOnceEvenIfTheAnswerIsLost)
{
	visit("lv30");
	player->life = {50, 0};
	wait(0.3);
	const int stage = player->levelId - 1;
	const auto startFight = [&] {
		tap("T_Btn_" + std::to_string(stage));
		tap("T_Btn_Attack_2");
	};
	loseAnswerTo("startPve");
	startFight();
	reconnect();
	waitForScene("SceneFight");
	const int price = PubModel::getInstance().getLevel(stage)->life;
	// The fight costs its price once, although the client had to reconnect before the scene could
	// open.
	EXPECT_EQ(player->life.amount, 50 - price);

	// Whoever has seen the fight pays for the next one, also after another login.
	server.disconnectClients();
	reconnect();
	SceneManager::relpaceScene("SceneMain");
	waitForScene("SceneMain");
	open("MissionMainLayer");
	wait(0.5);
	startFight();
	waitForScene("SceneFight");
	// The second fight is a new one: the first was already seen, so its price is due again.
	EXPECT_EQ(player->life.amount, 50 - 2 * price);
}

TEST_F(Campaign, AFightIsNotLostIfTheDayEndsBeforeThePlayerIsBack)
{
	visit("lv30");
	// The first attempt to reconnect meets a server that is switched off and fails. The day has
	// passed by the time the second attempt succeeds.
	const auto spendTheNightAlone = [this] {
		server.setOn(false);
		engine::deviceClock().advance(24 * 60 * 60);
		reconnect();
		server.setOn(true);
		reconnect();
	};
	loseAnswerTo("startPve");
	tap("T_Btn_" + std::to_string(player->levelId - 1));
	tap("T_Btn_Attack_2");
	spendTheNightAlone();
	waitForScene("SceneFight");
	// The second night falls while the fight is on the screen, and the player must still be in it
	// afterwards.
	spendTheNightAlone();
	EXPECT_TRUE(exists("SceneFight"));
}

TEST_F(Campaign, SellsLifeToTiredPlayers)
{
	visit("lv30");
	player->money = 1000;
	// Without life the attack leads to an offer to buy some.
	player->life = {0, 0};
	wait(0.3);
	tap("T_Btn_" + std::to_string(player->levelId - 1));
	tap("T_Btn_Attack_2");
	wait(0.5);
	loseAnswerTo("buyLife");
	tap("NewTipsWnd/T_Btn_Commit");
	wait(0.5);
	agree();
	// The toast comes at a moment that depends on the reconnection, so it is looked for every
	// tenth of a second for up to two seconds.
	for (int waits = 0; waits < 20 && toast().empty(); ++waits) {
		wait(0.1);
	}
	EXPECT_EQ(toast(), "购买成功");
	EXPECT_GT(player->life.amount, 0);
	EXPECT_EQ(server.asked("buyLife"), 1);
	// Buying life doesn't start the fight that was asked for before.
	EXPECT_EQ(server.asked("startPve"), 0);
}

TEST_F(Campaign, LeadsANewLordThroughTheFirstChapter)
{
	play("lv1");
	player = &server.player("lv1");
	for (int stage = 1; stage <= 5; ++stage) {
		SCOPED_TRACE(stage);
		acceptMission();
		tap("btnMissionGuide");
		ASSERT_TRUE(waitFor("MissionMainLayer"));
		wait(0.5);
		winStage(stage);
		// Stops at the first stage that isn't won with three stars, since the next mission and the
		// chests depend on it.
		ASSERT_EQ(player->pves[stage]->stars, 3);
	}
	EXPECT_GT(player->level, 1);
	EXPECT_EQ(player->copyId, 2);

	open("MissionMainLayer");
	wait(0.5);
	for (const std::string chest : {"1", "2", "3"}) {
		tap("T_Btn_Chest_1_" + chest);
		wait(0.3);
		tap("T_Btn_RewardAll");
		wait(1);
	}
	// Five stages with three stars make 15, which is enough for all three chests of the chapter.
	EXPECT_EQ(player->pveRewards[1]->em_pveRewardStatus, (std::array{2, 2, 2}));

	expectSameRecords();
}

TEST_F(Campaign, CanBeginWithTheStageOfTheMissionAlone)
{
	play("lv1");
	// Leads from the mission's guide straight into the fight, without passing the map.
	open("MissonGuideLayer");
	tap("T_Btn_1");
	tap("T_E_Btn_Go");
	waitForScene("SceneFight");
	EXPECT_EQ(server.asked("startPve"), 1);
}
