/*
 * Moves the device's clock through days and months and checks what a lord receives for coming back
 * or for staying in the game. begin() sets the clock and signs in, sleep() leaves and returns
 * later, and takeAll() empties a page of rewards while counting the requests. The tests read the
 * server's record through lord and the client's through InteractUser, and expectSameRecords()
 * compares the two. Mails are cleared between days, so that a count of 1 means one mail for that
 * day.
 */
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "practice/answers/Melee.h"
#include "practice/answers/Recharge.h"
#include "tests/Play.h"
#include "vtk/em/EMReward.h"
#include "vtk/em/EmVipRight.h"

#include "host/ZKGameScene.h"

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Lists.h"

#include <algorithm>

using engine::deviceClock;

namespace {

constexpr int hour = 60 * 60;
constexpr int day = 24 * hour;

// A lord who comes every day, on a clock that the test moves.
class SignIn : public Play {
protected:
	// A fixed zone makes dates and the change of day at five independent of the machine that runs
	// the tests.
	SignIn() { deviceClock().setZone(8 * hour); }

	void setTime(const engine::Calendar& time) { deviceClock().set(static_cast<double>(deviceClock().seconds(time))); }

	void begin(const engine::Calendar& time)
	{
		// The clock is set before signing in, so that the first day counts for the chosen date.
		setTime(time);
		play(account);
		lord = &server.player(account);
	}

	// Leaves the game for so long.
	void sleep(std::int64_t seconds)
	{
		// He is disconnected before the clock jumps, so the time passes while he is away and
		// goOn() meets the new day as a return. The greetings are closed because they would lie
		// over the pages that the tests open next.
		server.disconnectClients();
		deviceClock().advance(static_cast<double>(seconds));
		wait(1);
		goOn(account);
		closeGreetings();
	}

	// Fights in the melee of the day, and defeats so many players.
	void fightInMelee(int kills);
	// Opens a page and takes everything that waits there. Returns how often the server was asked for something.
	int takeAll(std::string_view page, std::string_view request);

	static constexpr const char* account = "lv40";
	practice::Player* lord = nullptr;
};

// Searches depth first for a reward button that can be tapped and returns null if there is none.
// Children that are hidden are skipped with all that is below them, since a button may be visible
// itself and still lie in a hidden part.
engine::Widget* findWaiting(const engine::Node& node)
{
	if (const auto* button = dynamic_cast<const engine::Widget*>(&node);
	    button && node.isVisible() && node.name == "T_Btn_Reward" && button->isEnabled()) {
		return const_cast<engine::Widget*>(button);
	}
	for (const auto& child : node.children()) {
		if (engine::Widget* const found = child->isVisible() ? findWaiting(*child) : nullptr) {
			return found;
		}
	}
	return nullptr;
}

void SignIn::fightInMelee(int kills)
{
	practice::beginMelee(lord->world);
	open("ActivityMeleeLayer");
	wait(0.5);
	tap("T_Btn_Refresh");
	waitForScene("SceneChaosFight");
	wait(1);
	// The kills are announced as events instead of being fought for. The page must show the same
	// number after the fight, although the lord loses it.
	for (int number = 0; number < kills; ++number) {
		engine::events().dispatch(ZK_GAME_EVENT_CHAOS_KILLROLE);
	}
	dynamic_cast<ZKGameScene&>(*engine::director().runningScene()).end(GAME_OVER_LOSE, {});
	wait(3);
	tapAt({20, 20});
	waitForScene("SceneMain");
	waitFor("ActivityMeleeLayer");
	wait(0.5);
	EXPECT_EQ(text("T_Value_Combat_4"), std::to_string(kills));
	tap("ActivityMeleeLayer/T_Btn_Back");
	wait(1);
}

int SignIn::takeAll(std::string_view page, std::string_view request)
{
	// The server's count runs on through the whole test, so the result is the difference and
	// repeated calls don't add up.
	const int before = server.asked(request);
	int taps = 0;
	const engine::NodePtr screen = createScreen(page);
	open(screen);
	wait(1);
	// The page is searched afresh after every tap, because a reward that has been taken must no
	// longer offer its button. If one keeps offering it, the loop fails the test at the 51st tap
	// instead of running on.
	while (engine::Widget* const button = findWaiting(*screen)) {
		// The list has scrolled to the last one, so the others may be hidden.
		if (auto* const list = dynamic_cast<engine::ScrollView*>(screen->find("T_UnitContainer"))) {
			list->scrollToChild(*button->parent());
		}
		tapAt(button->worldBounds().centre());
		wait(0.2);
		// New heroes are celebrated meanwhile.
		if (++taps > 50) {
			ADD_FAILURE() << page << " never ends";
			break;
		}
	}
	screen->removeFromParent();
	return server.asked(request) - before;
}

} // namespace

TEST_F(SignIn, AMonthOfDaysPaysEachRewardOnce)
{
	// Thirty days from 20 January run into February, which tests the change of month. Half past
	// twelve lies within the midday meal, from 12 to 14, which the loop eats each day.
	begin({.year = 2024, .month = 1, .day = 20, .hour = 12, .minute = 30});
	for (const int product : {1, 2, 100}) {
		EXPECT_TRUE(practice::credit(*lord, product));
	}
	constexpr int days = 30;
	constexpr int packs = 7;
	constexpr int sixYuan = 3;
	int online = 0;
	for (int number = 1; number <= days; ++number) {
		SCOPED_TRACE("day " + std::to_string(number));
		const engine::Calendar today = deviceClock().calendar(deviceClock().now());
		// Signs count within the calendar month: day 12 is 31 January with 12 signs, and day 13 is
		// 1 February with 1 again.
		EXPECT_EQ(lord->signs, today.month == 1 ? number : today.day);
		EXPECT_EQ(std::ranges::count(lord->mails, static_cast<int>(EMReward::SIGN), &practice::Mail::em_reward), 1);
		EXPECT_EQ(std::ranges::count(lord->mails, "基金", &practice::Mail::description), number > 1)
		    << "nobody has taken yesterday's income of the super fund";
		EXPECT_EQ(std::ranges::count(lord->mails, static_cast<int>(EMReward::MELEE_RANK), &practice::Mail::em_reward),
		          number > 1);
		// His purchases on the first day have raised his VIP level.
		const auto tickets =
		    std::ranges::find(lord->mails, static_cast<int>(EMReward::VIP_DAILY_REWARD), &practice::Mail::em_reward);
		// A missing mail also leads to the other branch, which then fails on every day but the
		// first. On the first day he had signed in before the purchases raised his level.
		if (number > 1 && tickets != lord->mails.end()) {
			EXPECT_EQ(tickets->goods.front().count, lord->timesAllowed(EmVipRight::receive_tickets_num));
		} else {
			EXPECT_EQ(number, 1) << "his level promises sweep tickets each day";
		}
		lord->mails.clear();
		const int bought = lord->moneyBought;
		EXPECT_TRUE(practice::credit(*lord, sixYuan));
		EXPECT_EQ(lord->moneyBought, bought + 60);

		// Starting from nothing, 50 means exactly one meal. Neither the quick second tap nor the
		// later one may add another.
		lord->life.amount = 0;
		open("ActivityFoodLayer");
		wait(1.5);
		tap("T_Btn_Eat");
		tapAtOnce("T_Btn_Eat");
		wait(0.5);
		EXPECT_EQ(lord->life.amount, 50);
		tap("T_Btn_Eat");
		wait(0.2);
		EXPECT_EQ(lord->life.amount, 50);
		engine::director().runningScene()->find("ActivityFoodLayer")->removeFromParent();

		// The comparison yields 1 or 0, so one request is expected on each of the first seven days
		// and none after that.
		EXPECT_EQ(takeAll("SevenDaysRewadsLayer", "acceptSevenDayPackReward"), number <= packs);
		EXPECT_EQ(takeAll("SevenDaysFundLayer", "drawSevenFoundRewards"), number <= packs);
		// Six packs wait on the first day. None of them may be offered again on a later day.
		EXPECT_EQ(takeAll("LevelRewadsLayer", "acceptLevelPackReward"), number == 1 ? 6 : 0);
		EXPECT_EQ(takeAll("ActivityMonthCardLayer", "acceptMonthCardReward"), 1);
		// The first pack is due after three minutes, most of which have passed.
		InteractUser::getInstance().user->onlineTime_reward = lord->onlineTime_reward = 175;
		// 175 seconds and 6 more make 181, just past the 180 of the first pack. The time was set
		// on both sides so that the records still agree.
		pass(6);
		online += takeAll("OnlineRewadsLayer", "acceptOnlineReward");
		fightInMelee(3);
		expectSameRecords();
		sleep(day);
	}
	EXPECT_EQ(online, days);
}

TEST_F(SignIn, ShowsTheDaysOfTheMonthAndTicksTodayOnce)
{
	begin({.year = 2024, .month = 1, .day = 31, .hour = 23, .minute = 59});
	EXPECT_FALSE(InteractUser::getInstance().isSign) << "the page has been open";
	// Opens a new page and sums it up, as in "1: 1天 ticked": the month, the days signed in it, and
	// whether the tick is there as an image.
	const auto ticks = [this] {
		const engine::NodePtr page = createScreen("SignInLayer");
		open(page);
		wait(1);
		const std::string signedDays = text("SignInLayer/T_Month") + ": " + text("SignInLayer/T_Text_Day");
		const bool hasTick = exists("SignInLayer/Image_Tick");
		page->removeFromParent();
		return signedDays + (hasTick ? " ticked" : "");
	};
	EXPECT_EQ(ticks(), "1: 1天 ticked");
	// One minute past midnight on 1 February: the page already counts for the new month, but he
	// hasn't signed in for it yet.
	deviceClock().advance(120);
	EXPECT_EQ(ticks(), "2: 0天") << "he signs in for the new month when he comes back";
	sleep(60);
	EXPECT_TRUE(InteractUser::getInstance().isSign);
	// The first page after signing in draws the tick with an effect, so the image is missing. It
	// is there when the page opens again.
	EXPECT_EQ(ticks(), "2: 1天") << "an effect draws the tick";
	EXPECT_EQ(ticks(), "2: 1天 ticked");

	lord->level = 5;
	wait(0.3);
	open("SignInLayer");
	EXPECT_EQ(text("T_Text_Mailbox"), "奖励发送至主城的邮箱，6级开放");
}

TEST_F(SignIn, WhoStaysInTheGameSignsInAtFive)
{
	begin({.year = 2024, .month = 1, .day = 30, .hour = 22});
	EXPECT_TRUE(practice::credit(*lord, 100)) << "his VIP level brings tickets each day";
	const User& known = InteractUser::getInstance().record();
	server.push("pushUpdateSigns", {server.now(), 17});
	wait(0.2);
	// Each round goes from 22:00 to 04:00, before the change at five, and then on to 22:00. On 31
	// January the count stays at 1 until five and becomes 2. On 1 February it is already 0 at
	// 04:00, because the month has changed, and becomes 1 after five.
	for (const int signs : {2, 1}) {
		lord->mails.clear();
		// Both values are set so that the change of day has to replace them: the online time must
		// fall below 10, and isSign must turn true again.
		lord->onlineTime_reward = 100;
		InteractUser::getInstance().isSign = false;
		deviceClock().advance(6 * hour);
		wait(2);
		EXPECT_EQ(InteractUser::getInstance().getSignedDays(), signs == 1 ? 0 : 1);
		EXPECT_FALSE(InteractUser::getInstance().isSign);
		deviceClock().advance(18 * hour);
		wait(2);
		EXPECT_EQ(InteractUser::getInstance().getSignedDays(), signs);
		EXPECT_TRUE(InteractUser::getInstance().isSign);
		EXPECT_LT(known.onlineTime_reward, 10);
		EXPECT_EQ(std::ranges::count(lord->mails, static_cast<int>(EMReward::SIGN), &practice::Mail::em_reward), 1);
		EXPECT_EQ(
		    std::ranges::count(lord->mails, static_cast<int>(EMReward::VIP_DAILY_REWARD), &practice::Mail::em_reward),
		    1);
		EXPECT_EQ(lord->sevenDayPacks_reward[signs == 2 ? 2 : 3]->state, 1);
		expectSameRecords();
	}
	// Both days passed within one session, so nothing above came from signing in anew.
	EXPECT_EQ(server.asked("loginMethodTwo"), 1);
}

TEST_F(SignIn, MealsFollowTheServersClock)
{
	setTime({.year = 2024, .month = 3, .day = 5, .hour = 8, .minute = 59, .second = 50});
	// The server's clock reads 11:59:50 while the device's reads 8:59:50. Ten seconds later it is
	// noon for the server and the meal begins; by the device's own clock it would be nine.
	server.setAhead(3 * hour);
	play(account);
	open("ActivityFoodLayer");
	EXPECT_EQ(text("T_Text_Time"), "开餐时间12-14点");
	deviceClock().advance(10);
	wait(1.1);
	EXPECT_TRUE(shown("T_Text_GoToEat"));
	deviceClock().advance(2 * hour);
	wait(1.1);
	EXPECT_FALSE(shown("T_Text_GoToEat"));
	EXPECT_EQ(text("T_Text_Time"), "开餐时间16-20点");
	// At 14:00 the midday meal is over. The client refuses by itself, without asking the server.
	tap("T_Btn_Eat");
	EXPECT_EQ(toast(), "食物还在准备中");
	EXPECT_EQ(server.asked("getDailyLife"), 0);
}
