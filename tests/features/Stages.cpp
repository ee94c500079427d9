/*
 * Checks how stages are opened, swept and fought, and what happens when life, level, attempts or
 * stars fall short. A test enters with an account whose life, money and VIP level are set to known
 * values, changes single fields of the server's record, and waits until the client has them before
 * it opens a screen. Refusals are tested twice over: through the screens, which may hide a button
 * or offer a purchase, and through requests sent directly, which show that the server checks for
 * itself.
 */
#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/interact/InteractPve.h"
#include "kq/model/PubModel.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/EventManager.h"
#include "tests/Play.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/Refusal.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/Stage.h"
#include "vtk/pub/PubDesignGlobal.h"

namespace {

class Stages : public Play {
protected:
	// The tests count from these values: 100 life, 1000 money and VIP level 0. They are set after
	// the sign-in, and the wait brings them to the client.
	practice::Player& enter(const std::string& account)
	{
		play(account);
		// No merchant comes by while the tests sweep.
		server.dice.seed(1);
		practice::Player& player = server.player(account);
		player.life.amount = 100;
		player.vip = 0;
		player.money = 1000;
		wait(0.2);
		return player;
	}

	void visit(const char* screen, int number)
	{
		open(screen, number);
		wait(0.5);
	}

	// Taps a button that offers more of something, and agrees.
	void buyAfter(const char* button)
	{
		tap(button);
		wait(0.5);
		// Returns only from this helper when no dialog has come up; the test itself runs on.
		ASSERT_TRUE(exists("NewTipsWnd"));
		tap("NewTipsWnd/T_Btn_Commit");
		wait(1);
	}

	// The answer of the server to a request that the screens would not send.
	int answer(const Request& request)
	{
		// Stays -1 if no reply comes within the wait, which no expected error should be confused
		// with.
		int em_error = -1;
		// The listener writes to a local variable of this call, so it is bound to a life that ends
		// with the call as well.
		const engine::Living life;
		request.family->addEventListener(
		    request.reply, [&em_error](const Event& reply) { em_error = reply["em_error"].toInt(); }, life.life());
		request.send();
		wait(0.2);
		return em_error;
	}
};

int lifeFor(int stage)
{
	return PubModel::getInstance().getLevel(stage)->life;
}

} // namespace

TEST_F(Stages, OneTapSweepsOnce)
{
	practice::Player& player = enter("lv30");
	// The elite stage below must not hear of the sweeps above it.
	visit("EliteMissionOpenLayer", 1);
	visit("MissionOpenLayer", 2);
	const int coin = player.coin;
	tap("MissionOpenUI/T_Btn_Clear");
	wait(1.5);
	EXPECT_EQ(player.life.amount, 100 - lifeFor(2));
	EXPECT_GT(player.coin, coin);
	// On the sweep's result this button sweeps once more, whatever its name says, so the life of a
	// second sweep is gone afterwards.
	tap("fightUI_SweepRoll/T_Btn_GiveUp");
	wait(1.5);
	EXPECT_EQ(player.life.amount, 100 - 2 * lifeFor(2));
	EXPECT_EQ(player.elitePveTimes[1]->used, 0);
}

TEST_F(Stages, LackOfLifeIsOfferedBeforeAFight)
{
	practice::Player& player = enter("lv30");
	// One point short of a fight.
	player.life.amount = lifeFor(1) - 1;
	player.vip = 1;
	wait(0.2);
	int fights = 0;
	EventManager::getInstance().addEventListener(EventManager::GOTO_FIGHT_LEVEL, [&fights] { ++fights; });
	visit("MissionOpenLayer", 1);
	tap("T_Btn_Clear");
	wait(0.5);
	EXPECT_TRUE(exists("NewTipsWnd"));
	tap("NewTipsWnd/T_Btn_Cancel");
	wait(0.5);
	buyAfter("T_Btn_Attack_2");
	// Buying life doesn't start the fight by itself; the player has to tap again.
	EXPECT_EQ(fights, 0);
	EXPECT_GT(player.life.amount, lifeFor(1));
	tap("T_Btn_Attack_2");
	EXPECT_EQ(fights, 1);
}

TEST_F(Stages, TellWhichLevelOpensThem)
{
	practice::Player& player = enter("lv30");
	// Life and level are both too low here. The level has to be told first, and no life may be
	// offered for sale.
	player.life.amount = 0;
	player.level = PubModel::getInstance().getLevel(20)->min_level - 1;
	wait(0.2);
	visit("MissionOpenLayer", 20);
	tap("T_Btn_Attack_2");
	EXPECT_EQ(toast(), LocaleGlobal::open_level(player.level + 1));
	EXPECT_FALSE(exists("NewTipsWnd")) << "more life wouldn't help him";
}

TEST_F(Stages, LeadIntoTheirFights)
{
	practice::Player& player = enter("lv30");
	open("MissionMainLayer", 1);
	wait(0.5);
	// Refuses one start. The next tap gets through, and the life spent is that of a single fight,
	// so the refused start cost nothing.
	server.refuse("startPve", EMError::PARAM_ERROR);
	tap("MissionOpenUI/T_Btn_Attack_2");
	wait(0.5);
	EXPECT_EQ(question(), refusalText(EMError::PARAM_ERROR));
	agree();
	wait(0.5);
	tap("MissionOpenUI/T_Btn_Attack_2");
	waitForScene("SceneFight");
	EXPECT_EQ(player.life.amount, 100 - lifeFor(1));

	// Leaves the fight without ending it. An elite attempt counts as used from the start of the
	// fight.
	SceneManager::relpaceScene("SceneMain");
	waitForScene("SceneMain");
	visit("EliteMissionMainLayer", 1);
	tap("T_Btn_Attack_2");
	waitForScene("SceneEliteFight");
	EXPECT_EQ(player.elitePveTimes[1]->used, 1);
}

TEST_F(Stages, EliteStagesHaveFewAttempts)
{
	practice::Player& player = enter("lv30");
	player.vip = 10;
	player.elitePveTimes[1]->used = PubDesignGlobal::ELITE_PVE_MAX_TIME;
	wait(0.2);
	visit("EliteMissionOpenLayer", 1);
	EXPECT_EQ(text("T_Value_Remainder"), "0");
	buyAfter("T_Btn_Clear");
	EXPECT_EQ(player.money, 990);
	EXPECT_EQ(text("T_Value_Remainder"), "1");
	tap("T_Btn_Clear");
	wait(1.5);
	EXPECT_EQ(text("T_Text_RemainNumber"), "0");
	// The purchase cost 10 of the 1000 money and allowed one more attempt; it didn't lower the
	// number used. That number therefore ends one above the usual maximum.
	EXPECT_EQ(player.elitePveTimes[1]->used, PubDesignGlobal::ELITE_PVE_MAX_TIME + 1);
}

TEST_F(Stages, AreSweptOnlyByThoseWhoHaveMasteredThem)
{
	practice::Player& player = enter("lv30");
	// These requests go past the screens, so the refusals are those of the server.
	InteractPve& pve = InteractPve::getInstance();
	EXPECT_EQ(answer(pve.raidPve(1, 10)), EMError::NOT_ENOUGH_VIP);
	EXPECT_EQ(answer(pve.raidPve(1, 5)), EMError::PVE_LEVEL_DATA_DONT_MATCH);
	player.elitePveTimes[1]->used = PubDesignGlobal::ELITE_PVE_MAX_TIME;
	EXPECT_EQ(answer(pve.raidElitePve(1, 1)), EMError::PVE_NOT_ENOUGH_ELITE_TIME);
	player.life.amount = 1;
	EXPECT_EQ(answer(pve.raidPve(1, 1)), EMError::NOT_ENOUGH_LIFE);

	visit("MissionOpenLayer", 1);
	EXPECT_TRUE(shown("T_Btn_Clear"));
	// Life is still 1 from above, yet the stars are reported, and later the level: the server
	// checks both before life.
	player.pves[1]->stars = 2;
	wait(0.2);
	EXPECT_EQ(answer(pve.raidPve(1, 1)), EMError::PVE_LEVEL_DATA_DONT_MATCH);
	visit("MissionOpenLayer", 1);
	EXPECT_FALSE(shown("T_Btn_Clear"));
	// The stars are restored first, so that the level alone hides the button.
	player.pves[1]->stars = 3;
	player.level = 18;
	wait(0.2);
	EXPECT_EQ(answer(pve.raidPve(1, 1)), EMError::NOT_ENOUGH_LEVEL);
	visit("MissionOpenLayer", 1);
	EXPECT_FALSE(shown("T_Btn_Clear"));
}
