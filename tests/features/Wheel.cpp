/*
 * Turns the wheel of fortune on both of its screens and checks that the pointer, the prizes and
 * the money agree with the server, even when answers are late, refused or lost. A test enters with
 * an account, taps a button and lets takePrize wait for the reveal. The server can be silenced,
 * disconnected or moved ahead in time between these steps, and expectSameRecords compares both
 * sides at the end of several tests. The last test uses the picker of the main heroes instead.
 */
#include "kq/interact/InteractUser.h"
#include "tests/Play.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProp.h"
#include "vtk/packed/Hero.h"

#include "engine/Widget.h"

#include <string>

namespace {

class Wheel : public Play {
public:
	// Returns the server's own record of the player, so a test can still change the money after
	// the screen has opened.
	practice::Player& enter(const std::string& account, const std::string& screen = "StyleTurnTableLayer")
	{
		play(account);
		open(screen);
		wait(0.5);
		return server.player(account);
	}
	// The button is disabled during a turn, so this also tells whether the wheel stands still.
	bool isReady() { return control("T_Btn_One").isEnabled(); }
	// Waits for the end of a turn and closes its reveal.
	void takePrize()
	{
		// A failed ASSERT leaves only this helper, and the calling test goes on.
		ASSERT_TRUE(waitFor("LayoutUi_GettingThings", 30));
		wait(2);
		tap("T_Panel_HeroHead");
		wait(0.5);
		EXPECT_FALSE(exists("LayoutUi_GettingThings"));
		EXPECT_TRUE(isReady());
	}
};

} // namespace

TEST_F(Wheel, TurnsOntoThePrizeWhetherTheAnswerComesEarlyOrLate)
{
	practice::Player& lord = enter("lv60");
	lord.money = 1000;
	// First the answer is there at once, then it comes only after seven seconds of silence.
	for (const double delay : {0.0, 7.0}) {
		server.setSilent(delay > 0);
		tap("T_Btn_One");
		EXPECT_FALSE(isReady());
		EXPECT_FALSE(control("T_Btn_All").isEnabled());
		EXPECT_FALSE(control("T_Btn_Refresh").isEnabled());
		// A tap during the turn must not start another, so the two rounds make just two requests.
		tap("T_Btn_One");
		wait(delay);
		server.setSilent(false);
		takePrize();
		// A sector has 36 degrees. A pointer at 378 degrees gives 10.5, and the remaining 0.5 is
		// the middle of a sector.
		const double sectors = control("Image_Pointer").rotation() / 36;
		EXPECT_NEAR(sectors - static_cast<int>(sectors), 0.5, 0.001) << "the pointer rests in the middle of a sector";
	}
	EXPECT_EQ(server.asked("startTurnTableUseOneTimes"), 2);
	expectSameRecords();
}

TEST_F(Wheel, TellsWhoLeavesEarlyWhatHeHasWon)
{
	enter("lv60").money = 1000;
	tap("T_Btn_One");
	wait(1);
	EXPECT_FALSE(exists("T_Text_GainDetail"));
	tap("T_Btn_Back");
	wait(0.5);
	EXPECT_FALSE(exists("T_Btn_One"));
	EXPECT_TRUE(exists("T_Text_GainDetail"));

	// The game may also end while the pointer moves.
	open("StyleTurnTableLayer");
	wait(0.5);
	tap("T_Btn_One");
	wait(1);
}

TEST_F(Wheel, StopsWithoutAnAnswer)
{
	enter("lv60");
	server.setSilent(true);
	tap("T_Btn_One");
	wait(6);
	EXPECT_FALSE(isReady());
	server.disconnectClients();
	server.setSilent(false);
	// The turn has to be given up after the lost connection: the pointer goes back to 0 and no
	// prize is shown.
	wait(10);
	EXPECT_TRUE(isReady());
	EXPECT_EQ(control("Image_Pointer").rotation(), 0);
	EXPECT_FALSE(exists("LayoutUi_GettingThings"));

	server.refuse("startTurnTableUseOneTimes", EMError::NOT_ENOUGH_MONEY);
	tap("T_Btn_One");
	wait(1);
	EXPECT_TRUE(isReady());
	expectSameRecords();
}

TEST_F(Wheel, IsRenewedEachDayAndForATicket)
{
	practice::Player& lord = enter("lv60");
	lord.money = 10000;
	tap("T_Btn_All");
	wait(0.5);
	EXPECT_EQ(question(), "确定消耗元宝x450全部领取？");
	agree();
	ASSERT_TRUE(waitFor("LayoutUi_GettingThings"));
	wait(6);
	tap("T_Panel_HeroHead");
	wait(0.5);

	// Nothing is left, so nobody is asked for the price of all.
	const int money = lord.money;
	tap("T_Btn_All");
	EXPECT_EQ(question(), "");
	EXPECT_EQ(toast(), "转盘奖励已经全部领取");
	// A single turn is impossible too, and must not cost anything.
	tap("T_Btn_One");
	wait(1);
	EXPECT_TRUE(isReady());
	EXPECT_EQ(lord.money, money);

	lord.trade({}, {{.em_properties = EMProperties::PROP, .id = EMProp::SHUA_XIN_ORDER, .count = 1}});
	wait(0.5);
	const int tickets = InteractUser::getInstance().getPropCount(EMProp::SHUA_XIN_ORDER);
	EXPECT_EQ(text("T_Text_Number"), std::to_string(tickets) + "/1");
	tap("T_Btn_Refresh");
	wait(0.5);
	EXPECT_EQ(InteractUser::getInstance().getPropCount(EMProp::SHUA_XIN_ORDER), tickets - 1);
	tap("T_Btn_One");
	takePrize();
	// The money may only have changed in steps of 50: 9550 and 9500 leave the same remainder.
	EXPECT_EQ(lord.money % 50, money % 50);

	// After the turn of the day, the old prizes are gone. The wheel notices that with the next turn.
	server.setAhead(25 * 60 * 60);
	const int queries = server.asked("queryTurnTableDatas");
	tap("T_Btn_One");
	wait(2);
	EXPECT_GT(server.asked("queryTurnTableDatas"), queries);
	EXPECT_TRUE(shown("T_Text_Time"));
	expectSameRecords();
}

TEST_F(Wheel, ShowsWhatTheServerHasAfterARefusalOrALostAnswer)
{
	practice::Player& lord = enter("lv60");
	lord.money = 10000;
	// The icon of a prize that is taken has another colour than the default one.
	const auto isTaken = [this](int slot) {
		return control("Panel_Icon_" + std::to_string(slot)).children().front()->color != engine::Color();
	};
	// The day changes after the wheel has loaded, so the first attempt is for old prizes and must
	// cost nothing.
	server.setAhead(25 * 60 * 60);
	tap("T_Btn_All");
	agree();
	wait(1);
	EXPECT_EQ(lord.money, 10000) << "the prizes were yesterday's";
	tap("T_Btn_All");
	agree();
	ASSERT_TRUE(waitFor("LayoutUi_GettingThings")) << "those of today have been loaded";
	wait(6);
	tap("T_Panel_HeroHead");
	wait(0.5);

	// New prizes, and then all of them: both answers are lost.
	const auto loseAnswer = [this](const char* button, std::string_view name) {
		loseAnswerTo(name);
		tap(button);
		// Not every button asks before it acts, so there may be nothing to agree to.
		if (!question().empty()) {
			agree();
		}
		wait(0.5);
		goOn("lv60");
		wait(1);
	};
	lord.trade({}, {{.em_properties = EMProperties::PROP, .id = EMProp::SHUA_XIN_ORDER, .count = 1}});
	wait(0.5);
	// Taken, renewed, taken again: after each lost answer, the icon has to show what the server
	// did.
	EXPECT_TRUE(isTaken(1));
	loseAnswer("T_Btn_Refresh", "flushTurnTableDatas");
	EXPECT_FALSE(isTaken(1));
	loseAnswer("T_Btn_All", "startTurnTableUseTenTimes");
	EXPECT_TRUE(isTaken(1));
	EXPECT_TRUE(exists("LayoutUi_GettingThings")) << "the player sees what he has paid for";
}

TEST_F(Wheel, HopsOntoThePrize)
{
	practice::Player& lord = enter("lv60", "StyleTurnTableLayer2");
	lord.money = 1000;
	for (int turn = 1; turn <= 3; ++turn) {
		tap("T_Btn_One");
		takePrize();
	}
	EXPECT_EQ(server.asked("startTurnTableUseOneTimes"), 3);

	server.setSilent(true);
	tap("T_Btn_One");
	wait(6);
	server.disconnectClients();
	server.setSilent(false);
	wait(10);
	EXPECT_TRUE(isReady());
	expectSameRecords();
}

TEST_F(Wheel, PickerArrangesTheMainHeroes)
{
	practice::Player& lord = enter("lv12", "StyleCommon");
	// Reads the place anew at each call, so it sees what the taps have changed on the server. An
	// id of 0 is an empty place.
	const auto used = [&lord](int place) { return lord.usedHeroes[place]->id; };
	const int first = used(1);
	ASSERT_GT(first, 0);
	tap("T_Btn_Empty_1");
	wait(0.5);
	EXPECT_EQ(used(1), 0);
	tap("ScrollView_Heroes/Panel_Item");
	wait(0.5);
	expectSameRecords();
}
