/*
 * Plays the activity pages against a practice server whose records the tests can reach directly. A
 * test signs in, changes the server's records or its calendar of events, waits for the client to
 * follow, and then reads the panels and the counts of requests. Most waits are needed for this
 * reason: the screen doesn't change in the same step as the record. The first test looks at the
 * calendar alone, without a player.
 */
#include "practice/answers/Activities.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/DataWarehouse.h"
#include "practice/answers/Merchants.h"
#include "practice/answers/Recharge.h"
#include "tests/Play.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityViewType.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMReward.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/Refusal.h"
#include "vtk/packed/FundDay.h"
#include "vtk/packed/LevelPack.h"

#include "engine/Clock.h"
#include "engine/Controls.h"
#include "engine/Lists.h"

#include <algorithm>
#include <set>

namespace {

using Kind = EMActivity;
using View = EMActivityViewType;

constexpr int day = 24 * 60 * 60;
// What credit is given for such a purchase, not an amount. Each one adds 300 to what the player
// has bought.
constexpr int thirtyYuan = 4;

class Activities : public Play {
protected:
	// Must come before the helpers that use the player, whose record belongs to the server.
	void enter(const std::string& account)
	{
		play(account);
		player = &server.player(account);
	}
	void begin(int em_activity) { server.of<practice::Calendar>().begin(server, em_activity); }

	// The class of the open panel, or "".
	std::string panel()
	{
		const auto& panels = control("T_Panel_BoxContainer").children();
		return panels.empty() ? "" : panels.front()->name;
	}
	std::vector<std::string> tabs()
	{
		std::vector<std::string> names;
		for (const engine::NodePtr& cell : control("T_ActivityContainer").children()) {
			names.push_back(engine::control(*cell, "Text_Name_Activity").text());
		}
		return names;
	}
	void choose(std::size_t tab)
	{
		engine::Node& cell = *control("T_ActivityContainer").children()[tab];
		// A cell outside the visible part of the list takes no touches, so it is scrolled into
		// view first. The frames in between let its new place take effect before the tap is aimed.
		// Tabs are counted from 0.
		dynamic_cast<engine::ScrollView&>(control("T_ActivityContainer")).scrollToChild(cell);
		frames();
		tapAt(cell.worldBounds().centre());
		wait(0.3);
	}
	// Whether the tier with this number looks reached.
	bool reached(int tier)
	{
		// Tiers are counted from 1, the children from 0.
		return engine::control(*control("UnitContainer").children()[tier - 1], "Panel_Rewarded").isVisible();
	}
	// Lets the player take so many of the rewards in each list. He has already had the others.
	void leaveToTake(int count)
	{
		int number = 0;
		for (packed::LevelPack& pack : player->levelPacks_reward) {
			// 1 stands for a reward that can be taken, 2 for one already taken. With a count of 2,
			// the first two packs get 1 and the others 2.
			pack.state = ++number <= count ? 1 : 2;
		}
		number = 0;
		for (packed::State& pack : player->sevenDayPacks_reward) {
			pack.state = ++number <= count ? 1 : 2;
		}
		// The fund may have fewer records yet, so it is filled up to seven days, which are then
		// marked as reached.
		player->sevenFoundRecords.resize(7);
		number = 0;
		for (packed::FundDay& day : player->sevenFoundRecords) {
			day = {.reached = 1, .taken = ++number > count};
		}
		wait(0.3);
	}
	// How many rewards can be taken in the open panel.
	int countToTake() { return countToTake(control("T_Panel_BoxContainer")); }
	// Adds up the enabled reward buttons in the whole tree below the node. A hidden child is
	// skipped together with what it contains, because its buttons may still be enabled. The
	// visibility of the first node itself isn't looked at.
	static int countToTake(const engine::Node& node)
	{
		const auto* const button = dynamic_cast<const engine::Widget*>(&node);
		int count = node.name == "T_Btn_Reward" && button && button->isEnabled() ? 1 : 0;
		for (const engine::NodePtr& child : node.children()) {
			count += child->isVisible() ? countToTake(*child) : 0;
		}
		return count;
	}
	std::vector<int> mails() const
	{
		std::vector<int> kinds;
		std::ranges::transform(player->mails, std::back_inserter(kinds), &practice::Mail::em_reward);
		return kinds;
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Activities, EachDayOfTheWeekBeginsAndEndsSomething)
{
	engine::deviceClock().setZone(0);
	constexpr int mondayNoon = 1425902400;
	// Setting the clock changes nothing by itself. The calendar compares its events with the time
	// when it is updated, so each change of the clock below is followed by an update.
	engine::deviceClock().set(mondayNoon);
	practice::Calendar& calendar = server.of<practice::Calendar>();
	calendar.isFollowed = true;
	calendar.update(server);
	EXPECT_TRUE(practice::isRunning(server, Kind::GCLD_COIN_DOUBLE_REWARD));
	EXPECT_FALSE(practice::isRunning(server, Kind::CONSUME_MONEY)) << "it ended in the morning";
	const auto running = [&] {
		std::set<int> ids;
		for (const practice::Event& event : calendar.running) {
			ids.insert(event.id);
		}
		return ids;
	};
	for (int number = 1; number <= 14; ++number) {
		const std::set<int> before = running();
		engine::deviceClock().advance(day);
		calendar.update(server);
		const std::set<int> after = running();
		EXPECT_GE(after.size(), 2u) << number;
		// If the earlier set contained the later one, nothing new would have begun. The check
		// below is the reverse. Both need sorted ranges, which a set provides.
		EXPECT_FALSE(std::ranges::includes(before, after)) << "nothing begins on day " << number;
		EXPECT_FALSE(std::ranges::includes(after, before)) << "nothing ends on day " << number;
		// Counted from Monday, day 2 is Wednesday, and the two rounds of the loop through the week
		// must agree.
		EXPECT_EQ(practice::isRunning(server, Kind::MONEY_RECRUIT_DISCOUNT), number % 7 == 2) << number;
	}
	// After a long pause, only what belongs to the day runs.
	engine::deviceClock().advance(15 * day);
	calendar.update(server);
	const auto belongsToDay = [&](const practice::Event& event) {
		// The beginning belongs to the event and the end doesn't, so at a change of days the old
		// and the new event don't overlap.
		return event.begins <= server.now() && event.ends > server.now();
	};
	EXPECT_TRUE(std::ranges::all_of(calendar.running, belongsToDay));
	EXPECT_EQ(calendar.running.size(), 2u) << "Tuesday";
	// The clock was wrong.
	engine::deviceClock().advance(-10 * day);
	calendar.update(server);
	EXPECT_TRUE(std::ranges::all_of(calendar.running, belongsToDay));
	EXPECT_EQ(calendar.running.size(), 4u) << "Saturday";
	// It is put back over the beginning of the day.
	constexpr int untilFive = 17 * 60 * 60;
	// From Saturday noon, 17 hours lead to five on Sunday morning, when the day changes. One
	// minute back is Saturday's day again, and one minute on is Sunday's for the second time. Its
	// events must not be there twice.
	for (const int seconds : {untilFive, -60, 60}) {
		engine::deviceClock().advance(seconds);
		calendar.update(server);
	}
	EXPECT_EQ(calendar.running.size(), 4u) << "Sunday";
}

TEST_F(Activities, EachKindHasItsTabAndPanel)
{
	enter("lv60-busy");
	for (const int kind : Kind::ems()) {
		// Trials and meals are always there, and the merchant comes to a single player.
		if (kind != Kind::COPY && kind != Kind::DAILY_LIFE && kind != Kind::SUPER_MYSTERY_SHOP) {
			begin(kind);
		}
	}
	practice::sendMerchant(*player);
	// The longest of the counts to try. The three lists need at least so many entries for the
	// comparison below to hold.
	constexpr int all = 7;
	for (const int rewards : {0, 2, all}) {
		SCOPED_TRACE("with " + std::to_string(rewards) + " rewards in each list");
		leaveToTake(rewards);
		for (const char* const hub : {"ActicityMainLayer", "FuliMainLayer"}) {
			open(hub);
			wait(0.3);
			const std::vector<std::string> names = tabs();
			EXPECT_GE(names.size(), 4u);
			// A set drops duplicates, so equal sizes mean that no two tabs have the same name.
			EXPECT_EQ(std::set(names.begin(), names.end()).size(), names.size());
			for (std::size_t tab = 0; tab < names.size(); ++tab) {
				choose(tab);
				// Looked up again for each tab, after the choice has been made.
				const auto* const list = &control("T_ActivityContainer");
				EXPECT_TRUE(engine::control(*list->children()[tab], "T_Btn_Choose").isSelected()) << names[tab];
				EXPECT_NE(panel(), "") << names[tab];
				// The panels whose records leaveToTake has set. For others the number of rewards
				// isn't known here.
				const std::set<std::string> lists{"LevelRewadsLayer", "SevenDaysRewadsLayer", "SevenDaysFundLayer"};
				if (lists.contains(panel())) {
					EXPECT_EQ(countToTake(), rewards) << panel();
				}
			}
			tap("T_Btn_Back");
			wait(1);
		}
	}
}

TEST_F(Activities, HubsOpenWhatIsAskedFor)
{
	enter("lv5");
	open("ActicityMainLayer", View::SEVEN_DAYS_FUNDS);
	// The hub opens with the tab of the view asked for, which is the second one, and not with the
	// first.
	EXPECT_TRUE(engine::control(*control("T_ActivityContainer").children()[1], "T_Btn_Choose").isSelected());
	choose(0);
	EXPECT_EQ(panel(), "FirstChargeRewadsLayer");
	tap("T_Btn_Back");
	wait(1);

	// The merchant isn't there, and the packs are locked.
	player->mission.id = 1;
	wait(0.3);
	// 0 asks for nothing special. In the other two cases the view has no tab to show, and the hub
	// falls back to the first one.
	for (const int view : {0, View::SUPER_MYSTERY_SHOP, View::LEVEL_PACKS}) {
		open("FuliMainLayer", view);
		EXPECT_TRUE(engine::control(*control("T_ActivityContainer").children()[0], "T_Btn_Choose").isSelected());
		tap("T_Btn_Back");
		wait(1);
	}
}

TEST_F(Activities, LoseTheirTabsWhenTheyEnd)
{
	enter("lv40");
	begin(Kind::BUY_MONEY);
	begin(Kind::CONSUME_MONEY);
	begin(Kind::TEST_COPY_DOUBLE_REWARD);
	wait(0.5);
	open("ActicityMainLayer");
	const std::vector<std::string> names = tabs();
	choose(names.size() - 1);
	// Holding the pointer keeps the panel alive, so a panel built anew can't get the same address
	// and pass for the old one below.
	const engine::NodePtr open = control("T_Panel_BoxContainer").children().front();
	const auto end = [this](int em_activity) {
		server.of<practice::Calendar>().end(server, em_activity);
		wait(0.5);
	};
	end(Kind::BUY_MONEY);
	EXPECT_EQ(tabs().size(), names.size() - 1);
	EXPECT_EQ(control("T_Panel_BoxContainer").children().front(), open) << "the panel stays";
	// This time the panel falls back to the first charge, since the chosen tab goes away with its
	// activity.
	end(Kind::TEST_COPY_DOUBLE_REWARD);
	EXPECT_EQ(tabs().size(), names.size() - 2);
	EXPECT_EQ(panel(), "FirstChargeRewadsLayer");
}

TEST_F(Activities, HideTheFundWhenItsOfferEnds)
{
	enter("lv40");
	EXPECT_TRUE(shown("btnFund"));
	// Changes the client's own data, so no answer of the server is needed. Eight days after the
	// server's start, the offer is over.
	DataWarehouse::getInstance().serverCreateTime = server.now() - 8 * day;
	wait(1.5);
	EXPECT_FALSE(shown("btnFund"));
}

TEST_F(Activities, ContestsCountWhatIsBoughtAndSpent)
{
	enter("lv30");
	// The mails from before would disturb the exact comparison below.
	player->mails.clear();
	for (const int kind : {Kind::BUY_TOTAL_MONEY, Kind::BUY_MONEY, Kind::EVERY_DAY_CONSUME_TOTAL_MONEY}) {
		begin(kind);
	}
	wait(0.3);
	open("ActicityMainLayer", View::ACTIVITY_TOTAL_MONEY);
	wait(0.3);
	ASSERT_EQ(panel(), "ActivityTotalMoneyLayer");
	EXPECT_EQ(text("T_AmountRecharge"), "0");
	practice::credit(*player, thirtyYuan);
	practice::credit(*player, thirtyYuan);
	wait(0.5);
	EXPECT_EQ(text("T_AmountRecharge"), "600") << "the open panel follows";
	EXPECT_TRUE(reached(2));
	EXPECT_FALSE(reached(3));
	// The first purchase reaches a tier of the total and one for single purchases. The second
	// brings the total to 600 and its second tier, but the reward for a single purchase isn't sent
	// again.
	EXPECT_EQ(mails(), (std::vector{EMReward::ACTIVITY_BUY_TOTAL_MONEY, EMReward::ACTIVITY_BUY_MONEY,
	                                EMReward::ACTIVITY_BUY_TOTAL_MONEY}));

	const auto names = tabs();
	choose(std::ranges::find(names, "单笔充值") - names.begin());
	ASSERT_EQ(panel(), "ActivityBuyMoneyLayer");
	EXPECT_TRUE(reached(1));
	EXPECT_FALSE(reached(2)) << "two purchases of 300 are none of 500";

	choose(std::ranges::find(names, "每日累计消耗活动") - names.begin());
	ASSERT_EQ(panel(), "ActivityDailyConsumeMoneyLayer");
	EXPECT_EQ(player->trade({{.em_properties = EMProperties::MONEY, .count = 120}}), EMError::SUCCESS);
	// More than the player has. The trade is refused, and the amount must not count as spent, so
	// the panel shows 120.
	EXPECT_NE(player->trade({{.em_properties = EMProperties::MONEY, .count = 1000000}}), EMError::SUCCESS);
	wait(0.5);
	EXPECT_EQ(text("T_AmountRecharge"), "120");
	EXPECT_EQ(mails().back(), EMReward::ACTIVITY_EVERY_DAY_CONSUME_MONEY);
	// Lets the day end now. The next 5 spent must start a new sum and not be added to the 120.
	player->world.dayEnds() = server.now();
	wait(1.5);
	player->trade({{.em_properties = EMProperties::MONEY, .count = 5}});
	wait(0.5);
	EXPECT_EQ(text("T_AmountRecharge"), "5") << "a new day";
}

TEST_F(Activities, GiftsForPurchasesAreTakenOnce)
{
	enter("lv5");
	open("ActicityMainLayer");
	wait(0.5);
	ASSERT_EQ(panel(), "FirstChargeRewadsLayer");
	EXPECT_TRUE(shown("Panel_Charge_2"));
	const auto claim = [&](int row) {
		// Aims at the button whether or not it is enabled, so the tests can also check that a tap
		// does nothing. Rows are counted from 1.
		tapAt(engine::control(*control("UnitContainer").children()[row - 1], "T_Btn_Reward").worldBounds().centre());
		wait(0.3);
	};
	claim(1);
	EXPECT_EQ(server.asked("acceptFirstChargePackReward"), 0) << "nothing is bought yet";

	practice::credit(*player, thirtyYuan);
	practice::credit(*player, thirtyYuan);
	wait(0.5);
	EXPECT_EQ(text("T_AmountRecharge"), "600");
	const int coin = player->coin;
	claim(1);
	EXPECT_EQ(player->coin, coin + 50000);
	// One of the rewards is a hero, who introduces himself.
	wait(4);
	tap("Panel_Shade");
	wait(1);
	claim(2);
	// Counted from before both claims: 50000 for the first row and 100000 for the second.
	EXPECT_EQ(player->coin, coin + 150000);
	wait(5);
	claim(1);
	claim(2);
	claim(3);
	// The first two rows send one request each, of different kinds. Claiming them again and
	// claiming the third, which isn't reached, must send none.
	EXPECT_EQ(server.asked("acceptFirstChargePackReward") + server.asked("drawGrandTotalChargeReward"), 2);
	expectSameRecords();
}

TEST_F(Activities, AGiftIsPaidOnceIfTheConnectionIsLost)
{
	enter("lv5");
	practice::credit(*player, thirtyYuan);
	open("ActicityMainLayer");
	wait(0.5);
	const int money = player->money;
	loseAnswerTo("acceptFirstChargePackReward");
	// Finds the button anew at each call, because the panel may be another one after the
	// connection is restored.
	const auto button = [&]() -> engine::Widget& {
		return engine::control(*control("UnitContainer").children()[0], "T_Btn_Reward");
	};
	tapAt(button().worldBounds().centre());
	wait(0.5);
	goOn("lv5");
	wait(1);
	// The server has paid before its answer is lost. The gift must arrive once, and the client
	// must learn that from the record and not by asking again.
	EXPECT_EQ(player->money, money + 100);
	EXPECT_FALSE(button().isEnabled()) << "the new record tells that it is taken";
	EXPECT_EQ(server.asked("acceptFirstChargePackReward"), 1);
}

TEST_F(Activities, GiftCodes)
{
	enter("lv5");
	player->mails.clear();
	open("FuliMainLayer", View::EXPIRY_DATE_CODE);
	wait(0.3);
	ASSERT_EQ(panel(), "ConvertRewardLayer");
	const auto enterCode = [&](std::string_view code) {
		type("T_Text_Input", code);
		tap("T_Btn_Recharge");
		wait(0.3);
		return toast();
	};
	EXPECT_EQ(enterCode(""), LocaleGlobal::ConvertCodeNotNull);
	// An empty code is turned down by the client itself, without a request.
	EXPECT_EQ(server.asked("enterCouponCode"), 0);
	EXPECT_EQ(enterCode("nonsense"), LocaleGlobal::ConvertCodeErr);
	EXPECT_EQ(enterCode("TAOYUAN"), LocaleGlobal::ConvertCodeSucc);
	EXPECT_EQ(mails(), std::vector{EMReward::COUPON_CODE});
	// The same code again is refused with its own message, and the mail above remains the only
	// one.
	EXPECT_EQ(enterCode("TAOYUAN"), LocaleEMError::label(EMError::INFO_COUPON_CODE_TYPE_DUPLICATE));
	server.refuse("enterCouponCode", EMError::PARAM_ERROR);
	EXPECT_EQ(enterCode("TAOYUAN"), refusalText(EMError::PARAM_ERROR));

	// Some codes are commands to the practice server. This one makes the purchase with the number
	// 4, worth 300.
	enterCode("charge 4");
	EXPECT_EQ(player->moneyBought, 300);
	// The number is too large for an int, and the next command has none. Neither may buy
	// something.
	enterCode("charge 4000000000");
	enterCode("charge");
	EXPECT_EQ(player->moneyBought, 300);
	enterCode("begin shake_momney_double_coin");
	EXPECT_TRUE(practice::isRunning(server, Kind::SHAKE_MOMNEY_DOUBLE_COIN));
	// The name of the activity is accepted in small and in capital letters.
	enterCode("end SHAKE_MOMNEY_DOUBLE_COIN");
	EXPECT_FALSE(practice::isRunning(server, Kind::SHAKE_MOMNEY_DOUBLE_COIN));
}
