/*
 * Plays fights through the whole client against a practice server, from the request that opens a
 * stage through the result window to the city. The fixture signs in, keeps a pointer to the
 * server's record of the player and starts stages; end() then hands the scene an invented result,
 * so a test can choose time, combo and hit points without waiting for a real fight. Tests compare
 * what the windows show with that record. Some send requests without any window to check the
 * server's judgement, and a parameterized suite at the end repeats lost connections and refusals
 * for each kind of report.
 */
#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/interact/InteractPve.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/scene/SceneManager.h"
#include "practice/Guilds.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMBeforeFight.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/Refusal.h"
#include "vtk/packed/GuildSkill.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/Stage.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"

namespace {

// Fights from the request that starts them to the way back into the city.
class FightScenes : public Play {
public:
	// Must come before the other helpers, which use the player it sets. Tests read and change the
	// server's own record through that pointer. Old mails are removed so that later checks see
	// only what a fight has sent.
	void enter(const std::string& account = "lv10")
	{
		play(account);
		player = &server.player(account);
		player->mails.clear();
	}

	void begin(Request start, const std::string& scene, const engine::Value& levels, int id, int stars)
	{
		// A failed ASSERT leaves only this method; the calling test goes on.
		ASSERT_EQ(start.send(), Sent::Yes);
		wait(0.3);
		// The drops are read after the wait, because the server chooses them when it handles the
		// request.
		SceneManager::relpaceScene(scene, levels, pack(player->fight.drops), id, stars);
		waitForScene(scene);
	}
	void beginStage(int id, int stars = 0)
	{
		begin(InteractPve::getInstance().startPve(id), "SceneFight", player->design().getLevel(id)->stage_levels, id,
		      stars);
	}

	void beginElite(int chapter, int stars = 0)
	{
		begin(InteractPve::getInstance().startElitePve(chapter), "SceneEliteFight",
		      player->design().getCopy(chapter)->elite_level->stage_levels, chapter, stars);
	}

	// Throws std::bad_cast if the running scene isn't a fight.
	static ZKGameScene& fight() { return dynamic_cast<ZKGameScene&>(*engine::director().runningScene()); }
	// Ends the fight at once. The lord has lost no hit points, and has picked up everything.
	void end(std::string_view event, int time = 60, int combo = 40, double hp = 1)
	{
		// hp is a share of the lord's present maximum: 0.01 leaves him one percent, 1.05 reports
		// five percent more than he has.
		ZKGameScene::Result result{{time, combo}, hp * RoleProp::getRoleProperties().hp};
		// Keys are positions counted from 1, so three drops are reported as 1, 2 and 3.
		for (int key = 1; key <= std::ssize(player->fight.drops); ++key) {
			result.drops.push_back(key);
		}
		fight().end(event, result);
		wait(0.3);
	}
	void leave()
	{
		// The result window ignores taps at first, so an earlier one would be lost.
		wait(2);
		tapAt({20, 20});
		waitForScene("SceneMain");
	}
	int dropped(int em_properties) const
	{
		// Adds up amounts, not entries: two drops of 100 and 50 coins make 150.
		int count = 0;
		for (const packed::Item& item : player->fight.drops) {
			count += item.em_properties == em_properties ? item.count : 0;
		}
		return count;
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(FightScenes, BringStarsAndWhatThePlayerPicksUp)
{
	enter();
	// Noted before the start, since starting costs life and the victory moves the player on to the
	// next stage.
	const int stage = player->levelId;
	const int coin = player->coin;
	const int life = player->life.amount;
	beginStage(stage);
	EXPECT_EQ(player->life.amount, life - player->design().getLevel(stage)->life);
	// Misses all goals for more stars.
	end(GAME_OVER_WIN, 3727, 0, 0.01);
	// 3727 seconds are 3600 + 2 * 60 + 7.
	EXPECT_EQ(text("T_Value_Time"), "01:02:07");
	EXPECT_EQ(text("T_Value_MaxCombo"), "0");
	EXPECT_EQ(text("T_Value_Money"), std::to_string(dropped(EMProperties::COIN)));
	EXPECT_EQ(player->coin, coin + dropped(EMProperties::COIN));
	EXPECT_EQ(player->pves[stage]->stars, 1);
	EXPECT_EQ(player->levelId, stage + 1);
	tapAt({20, 20});
	wait(0.5);
	EXPECT_TRUE(exists("MissionResultLayer")) << "it can't be left before the player has seen it";
	leave();
	EXPECT_EQ(SharedValues::getInstance().BeforeFightViewType, EMBeforeFight::COPY);
}

TEST_F(FightScenes, ShowTheWholeRoadOfAVictory)
{
	enter();
	const int stage = 1;
	// Without end(), the real fight has to finish and report within 180 seconds.
	beginStage(stage, 1);
	// The lord fights on his own because the stage has been won before.
	EXPECT_TRUE(waitFor("MissionResultLayer", 180));
	EXPECT_EQ(server.asked("logBeforeFight"), 1);
	EXPECT_EQ(server.asked("logAfterFight"), 1);
}

// Five cards lie on the table, and the player turns as many as he has won.
TEST_F(FightScenes, LetThePlayerDrawRewardsForTheFirstThreeStars)
{
	enter();
	// Gives two draws. T_Text_VIP shows how many are left of how many.
	player->vip = 3;
	beginStage(player->levelId);
	end(GAME_OVER_WIN, 10, 99);
	EXPECT_TRUE(player->mails.empty());
	wait(3);
	tapAt({20, 20});
	EXPECT_EQ(text("T_Text_VIP"), "2/2");
	tap("T_Panel_Card_4");
	EXPECT_EQ(text("T_Text_VIP"), "2/2") << "the cards still lie face up";
	wait(4);
	tap("T_Panel_Card_4");
	// Tapping a card already turned must not use up the second draw.
	tapAtOnce("T_Panel_Card_4");
	EXPECT_EQ(text("T_Text_VIP"), "1/2");
	// Spends the remaining draw for the player, on a card he hasn't chosen.
	tap("T_Btn_Determine");
	EXPECT_EQ(text("T_Text_VIP"), "0/2");
	wait(4);
	EXPECT_TRUE(shown("T_Image_Selected_4"));
	EXPECT_FALSE(shown("T_Text_VIP_4"));
	int others = 0;
	for (int card = 1; card <= 5; ++card) {
		others += shown("T_Text_VIP_" + std::to_string(card));
	}
	// Five cards less the two drawn; only those not won carry the label.
	EXPECT_EQ(others, 3);
	tap("T_Btn_Determine");
	waitForScene("SceneMain");
}

TEST_F(FightScenes, GoOnForMoneyAfterADefeat)
{
	enter();
	player->money = 40;
	// The client has to learn of the changed money before it offers a revival.
	wait(0.2);
	beginStage(1);
	end(GAME_OVER_LOSE);
	EXPECT_EQ(text("T_Value_ResidueDegree"), "3");
	EXPECT_EQ(text("T_Value_Countdown"), "10");
	tap("T_Btn_SpecialResurrection");
	wait(0.3);
	// The special revival costs 25 and adds a blessing of five percent, the plain one below costs
	// 10: 40 - 25 - 10 = 5.
	EXPECT_EQ(player->money, 15);
	EXPECT_TRUE(toast().ends_with("+5%")) << toast();
	EXPECT_FALSE(exists("T_Btn_GiveUp"));

	end(GAME_OVER_LOSE);
	EXPECT_EQ(text("T_Value_ResidueDegree"), "2");
	// The 15 left don't pay for another special revival, so the window for buying opens instead.
	tap("T_Btn_SpecialResurrection");
	wait(0.2); // until the window has grown
	tap("RechargeLayer/T_Btn_Cancel");
	wait(12); // who buys yuanbao now doesn't lose the fight meanwhile
	tap("T_Btn_Resurrection");
	wait(0.3);
	EXPECT_EQ(player->money, 5);

	// The blessing has raised the hit points.
	end(GAME_OVER_WIN, 60, 40, 1.05);
	// Without the blessing, 105 percent would be refused as cheating, as AreJudgedByTheServer
	// shows.
	EXPECT_TRUE(exists("MissionResultLayer"));
}

TEST_F(FightScenes, GoOnAfterARevivalWhoseAnswerWasLost)
{
	enter();
	player->money = 100;
	wait(0.2);
	beginStage(1);
	end(GAME_OVER_LOSE);

	SCOPED_TRACE("lost before the server has read the request");
	// A silent server doesn't read the request, so nothing is paid and the question must still be
	// open after the new connection.
	server.setSilent(true);
	tap("T_Btn_Resurrection");
	server.disconnectClients();
	server.setSilent(false);
	wait(0.3);
	agree();
	wait(0.5);
	EXPECT_EQ(player->money, 100);
	EXPECT_TRUE(exists("T_Btn_Resurrection")) << "the player decides anew";

	SCOPED_TRACE("lost before the reply has come");
	server.disconnectClients(1);
	tap("T_Btn_Resurrection");
	wait(0.3);
	agree();
	wait(0.5);
	// This time the server has carried out the revival, 100 - 10 = 90. The client has to go on
	// with the fight rather than ask or pay again.
	EXPECT_EQ(player->money, 90);
	EXPECT_FALSE(exists("T_Btn_Resurrection"));
	end(GAME_OVER_WIN);
	EXPECT_TRUE(exists("MissionResultLayer"));
}

TEST_F(FightScenes, EndAfterTheFourthDefeat)
{
	enter();
	player->money = 100;
	wait(0.2);
	beginStage(1);
	for (int defeats = 0; defeats < 3; ++defeats) {
		end(GAME_OVER_LOSE);
		tap("T_Btn_Resurrection");
		wait(0.3);
	}
	end(GAME_OVER_LOSE);
	// 70 of the 100 are left after three revivals at 10 each, so it is the limit and not the money
	// that ends the fight.
	EXPECT_FALSE(exists("T_Btn_GiveUp"));
	tapAt({20, 20});
	wait(1);
	EXPECT_TRUE(exists("MissionFailedResultLayer")) << "it can be read";
	tapAt({20, 20});
	waitForScene("SceneMain");
	EXPECT_TRUE(exists("AdvanceRecommandLayer"));
	EXPECT_EQ(player->fight.revivals, 3);
}

TEST_F(FightScenes, LeadToAdviceIfThePlayerDoesNotPayToGoOn)
{
	enter();
	for (const bool decides : {true, false}) {
		beginStage(1);
		end(GAME_OVER_LOSE);
		if (decides) {
			tap("T_Btn_GiveUp");
		} else {
			// Longer than the countdown of 10 seconds, which then decides for the player.
			wait(12);
		}
		waitForScene("SceneMain");
		EXPECT_TRUE(exists("AdvanceRecommandLayer"));
		tap("AdvanceRecommandLayer/T_Btn_Cancel");
	}
}

TEST_F(FightScenes, CanBeGivenUp)
{
	enter();
	beginStage(1);
	wait(3);
	tap("T_Btn_Quit");
	tap("T_Btn_Sure");
	waitForScene("SceneMain");
	// A fight given up is not reported as a result.
	EXPECT_EQ(server.asked("logPve"), 0);
}

TEST_F(FightScenes, LeadBackWhenThePlayerDoesNotDecide)
{
	enter();
	beginStage(1);
	end(GAME_OVER_LOSE);
	// With the 0.3 seconds in end() this makes 9.8, just short of the countdown of 10; the next
	// wait passes it.
	wait(9.5);
	EXPECT_TRUE(exists("SceneFight"));
	wait(2);
	waitForScene("SceneMain");
}

// The hand of the first main mission leads to the third card.
TEST_F(FightScenes, GuideTheFirstDraw)
{
	enter();
	// Together with the empty list of stages this turns the account into one at its first mission.
	player->mission = {1, EMMissionStatus::ACCEPTED_UNFINISH};
	player->pves = {};
	wait(0.2);
	beginStage(1);
	end(GAME_OVER_WIN, 10, 99);
	wait(5);
	EXPECT_TRUE(exists("Panel_Finger"));
	// A new window size moves the cards, so a hand placed only once would now point beside its
	// card.
	engine::director().setFrameSize(engine::Size{1422, 640});
	frames();
	EXPECT_DOUBLE_EQ(control("Panel_Finger").worldPosition().x, control("T_Panel_Card_3").worldBounds().centre().x)
	    << "it follows its card";
	tap("T_Panel_Card_1");
	// While the hand points to the third card, the others can't be drawn.
	EXPECT_EQ(text("T_Text_VIP"), "1/1");
	tap("T_Panel_Card_3");
	EXPECT_EQ(text("T_Text_VIP"), "0/1");
	EXPECT_FALSE(exists("Panel_Finger"));
}

// The client could send any result.
TEST_F(FightScenes, AreJudgedByTheServer)
{
	enter("lv60");
	const auto answer = [this](const Request& request) {
		// Stays -1 if no reply comes within the wait, which matches none of the expected codes.
		int code = -1;
		// Ends the listener when the lambda returns, before the code it writes to is gone.
		const engine::Living waiting;
		request.family->addEventListener(
		    request.reply, [&code](const Event& reply) { code = resultCode(reply.values()); }, waiting.life());
		EXPECT_EQ(request.send(), Sent::Yes);
		wait(0.3);
		return code;
	};
	const auto report = [](int stage, double time, double hp, const practice::Goods& pickedUp) {
		return InteractPve::getInstance().logPve(stage, true, time, 20, hp, pack(pickedUp), "");
	};
	EXPECT_EQ(answer(report(1, 60, 100, {})), EMError::PVE_NO_START_LOG);

	const int life = player->life.amount;
	EXPECT_EQ(answer(InteractPve::getInstance().startPve(1)), EMError::SUCCESS);
	EXPECT_LT(player->life.amount, life);
	const practice::Goods drops = player->fight.drops;
	practice::Goods doubled = drops;
	doubled.push_back(drops.front());
	// Each of these reports has one thing wrong: the stage, the time, the hit points or a drop
	// handed in twice. A refusal leaves the fight open, so the correct report further down still
	// counts.
	EXPECT_EQ(answer(report(2, 60, 100, drops)), EMError::PVE_NO_START_LOG);
	EXPECT_EQ(answer(report(1, -1, 100, drops)), EMError::CHEATING_SUSPECTS);
	EXPECT_EQ(answer(report(1, 60, 105, drops)), EMError::CHEATING_SUSPECTS);
	EXPECT_EQ(answer(report(1, 60, 100, doubled)), EMError::FIGHT_DROP_INVALID);

	// What finds no room in the bag comes by mail.
	const int coin = player->coin;
	// Fills every slot, so that no item finds room.
	for (packed::Slot& slot : player->items) {
		slot = {{.em_properties = EMProperties::EQUIP, .id = 1}};
	}
	EXPECT_EQ(answer(report(1, 60, 100, drops)), EMError::SUCCESS);
	EXPECT_EQ(answer(report(1, 60, 100, drops)), EMError::SUCCESS) << "it may be repeated";
	// Checked after both reports: the repetition succeeds but brings neither coins nor a mail a
	// second time.
	EXPECT_EQ(player->coin, coin + dropped(EMProperties::COIN));
	EXPECT_EQ(player->mails.size(), 1u);

	player->life.amount = 0;
	EXPECT_EQ(answer(InteractPve::getInstance().startPve(1)), EMError::NOT_ENOUGH_LIFE);
}

// The client tells that it has entered a fight, which can be lost with the connection.
TEST_F(FightScenes, CostLifeAgainOnceTheyAreOver)
{
	PlainClient before(server);
	before.signIn("lv60");
	before.ask("startPve", {1});
	PlainClient after(server);
	after.signIn("lv60");
	// A different connection reports the fight, so it belongs to the account and not to the client
	// that started it.
	EXPECT_EQ(after.ask("logPve", {1, true, 60, 20, 100, "", ""})["em_error"], EMError::SUCCESS);

	const practice::Player& lord = server.player("lv60");
	// Noted after the first fight, so the drop below is the price of the second alone.
	const int life = lord.life.amount;
	EXPECT_EQ(after.ask("startPve", {1})["em_error"], EMError::SUCCESS);
	EXPECT_LT(lord.life.amount, life);
	EXPECT_FALSE(lord.fight.isOver());
}

// The skills of a guild end with the membership.
TEST_F(FightScenes, AreWonUnhurtByThoseWhoLeaveTheirGuildMeanwhile)
{
	enter("lv60");
	enterGuild(*player, player->world.of<practice::Guilds>().all.front());
	for (packed::GuildSkill& skill : player->membership.skills) {
		skill.level = 20;
	}
	wait(0.3);
	beginStage(1);
	const double hp = fight().getTargetCurrentHP();
	leaveGuild(*player);
	wait(0.3);
	// Makes sure that leaving has really lowered the hit points; otherwise the rest would prove
	// nothing.
	ASSERT_LT(RoleProp::getRoleProperties().hp, hp);
	// Not through end(), which would take the lowered maximum. The lord reports the hit points he
	// entered with, and they must be accepted.
	fight().end(GAME_OVER_WIN, {{60, 40}, hp});
	wait(0.3);
	EXPECT_TRUE(exists("MissionResultLayer"));
}

TEST_F(FightScenes, ShowTheWaysToBecomeStronger)
{
	enter("lv1");
	open("AdvanceRecommandLayer");
	EXPECT_FALSE(control("btnHeroFormation").isBright());
	EXPECT_FALSE(exists("btnHeroFormation/Panel_Attention_Icon"));
	// The button is grey but still answers: it tells the player something and opens nothing.
	tap("btnHeroFormation");
	EXPECT_NE(toast(), "");
	EXPECT_FALSE(exists("StyleMainView"));
	tap("AdvanceRecommandLayer/T_Btn_Cancel");
	EXPECT_FALSE(exists("AdvanceRecommandLayer"));
}

namespace {

// A kind of fight whose result the server must hear, and how the player comes into it.
struct Kind {
	// Name of the request, by which the server counts or refuses it.
	const char* report;
	// A plain function pointer, so the lambdas below can't capture and get the fixture as an
	// argument. They call it from outside, which is why its helpers are public.
	void (*begin)(FightScenes& player);
};

// googletest prints the parameter with this when a test fails.
std::ostream& operator<<(std::ostream& out, const Kind& kind)
{
	return out << kind.report;
}

class EveryResult : public FightScenes, public testing::WithParamInterface<Kind> {
protected:
	// The player connects again and is shown the result, which has brought him everything once.
	void expectResult()
	{
		server.setSilent(false);
		reconnect();
		EXPECT_TRUE(exists("MissionResultLayer"));
		// Fails both if the reward is missing and if it was given twice.
		EXPECT_EQ(player->coin, coin + dropped(EMProperties::COIN));
		leave();
	}
	// Hides the longer begin() of the base class, which beginStage() and beginElite() still use.
	// The coins are noted once the fight has started and before its result can add any.
	void begin()
	{
		GetParam().begin(*this);
		coin = player->coin;
	}

	int coin = 0;
};

} // namespace

TEST_P(EveryResult, SurvivesALostConnection)
{
	enter("lv60");
	SCOPED_TRACE("lost during the fight");
	begin();
	server.disconnectClients();
	// Slow, without a combo and nearly dead: as in the first test, the goals for more stars are
	// missed.
	end(GAME_OVER_WIN, 3600, 0, 0.01);
	expectResult();

	SCOPED_TRACE("lost before the server has read the result");
	begin();
	server.setSilent(true);
	end(GAME_OVER_WIN, 3600, 0, 0.01);
	server.disconnectClients();
	expectResult();

	SCOPED_TRACE("lost before the reply has come");
	begin();
	server.disconnectClients(20);
	end(GAME_OVER_WIN, 3600, 0, 0.01);
	expectResult();
	// The first two cases reach the server once each, since it never read the silenced report. In
	// the third it reads the report, the reply is lost and the client repeats it: 1 + 1 + 2 = 4.
	EXPECT_EQ(server.asked(GetParam().report), 4);
}

TEST_P(EveryResult, LeadsIntoTheCityWhenItIsRefused)
{
	enter("lv60");
	begin();
	// The client must show the reason and, once the player agrees, go to the city instead of
	// staying in a finished fight.
	server.refuse(GetParam().report, EMError::CHEATING_SUSPECTS);
	end(GAME_OVER_WIN);
	EXPECT_EQ(question(), LocaleEMError::label(EMError::CHEATING_SUSPECTS));
	agree();
	waitForScene("SceneMain");
}

// Runs both tests above for each entry. A new kind of fight needs only the name of its report and
// a way to begin.
INSTANTIATE_TEST_SUITE_P(All, EveryResult,
                         testing::Values(Kind{"logPve", [](FightScenes& player) { player.beginStage(1); }},
                                         Kind{"logElitePve", [](FightScenes& player) { player.beginElite(1); }}));
