/*
 * Runs the timed events of a server and answers the clients' questions about them. Once a second
 * the calendar drops the events that are over and, if it is followed, begins those that the weekly
 * plan sets for the current game day. An event lives twice: as a plain entry in the calendar's
 * running list and as the record handed to the server, so both have to change together. Progress
 * isn't kept here; it is gathered on request from functions that other features register.
 */
#include "practice/answers/Activities.h"

#include "kq/rules/GameDay.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/Contests.h"
#include "practice/answers/Tavern.h"
#include "vtk/em/EMActivity.h"
#include "vtk/packed/ActivityDiscount.h"
#include "vtk/packed/ActivityHero.h"
#include "vtk/packed/ActivityPeriod.h"

#include "engine/Clock.h"

#include <algorithm>

using engine::Value;

namespace practice {

namespace {

using Kind = EMActivity;

constexpr int day = 24 * 60 * 60;

struct Plan {
	int em_activity;
	int weekday; // 0 is Sunday
	// Counted from the begin, so the plan {BUY_TOTAL_MONEY, 1, 2} begins with Monday's game day
	// and ends when Wednesday's begins.
	int days = 1;
};

// Longer plans overlap the later ones: on a Sunday, the three days from Friday and the two from
// Saturday are still running beside Sunday's own two events.
constexpr Plan week[] = {
    {Kind::GCLD_COIN_DOUBLE_REWARD, 1},
    {Kind::BUY_TOTAL_MONEY, 1, 2},
    {Kind::EVERY_DAY_CONSUME_TOTAL_MONEY, 2, 3},
    {Kind::MONEY_RECRUIT_DISCOUNT, 3},
    {Kind::RECRUIT_HERO_PROB_CHANGE, 3},
    {Kind::BUY_MONEY, 4, 3},
    {Kind::SEARCH_DOUBLE_REWARD, 5},
    {Kind::CONSUME_MONEY, 5, 3},
    {Kind::TEST_COPY_DOUBLE_REWARD, 6},
    {Kind::EVERY_DAY_BUY_TOTAL_MONEY, 6, 2},
    {Kind::SLIM_BEAUTY_DOUBLE_REWARD, 0},
    {Kind::SHAKE_MOMNEY_DOUBLE_COIN, 0},
};

// Kinds without an entry here are sent with an empty description.
struct Notice {
	int em_activity;
	const char* description;
};

constexpr Notice notices[] = {
    {Kind::TEST_COPY_DOUBLE_REWARD, "活动期间，所有试炼的奖励翻倍。"},
    {Kind::GCLD_COIN_DOUBLE_REWARD, "活动期间，攻城略地获得的铜币翻倍。"},
    {Kind::GET_DAILY_LIFE_DOUBLE, "活动期间，每餐领取的体力翻倍。"},
    {Kind::SEARCH_DOUBLE_REWARD, "活动期间，探索的奖励翻倍。"},
    {Kind::SLIM_BEAUTY_DOUBLE_REWARD, "活动期间，美人修身的奖励翻倍。"},
    {Kind::GCLD_GEM_DOUBLE_REWARD, "活动期间，攻城略地获得的宝石翻倍。"},
    {Kind::SHAKE_MOMNEY_DOUBLE_COIN, "活动期间，摇钱树掉落的铜币翻倍。"},
};

// Two of the rare heroes, others each week.
std::string heroesOf(const Server& server, std::int64_t time)
{
	const std::vector<int> best = rareHeroes(server.design());
	std::string heroes;
	// With a single hero the loop runs once, so he isn't listed twice; with none it doesn't run,
	// which also keeps the modulo below from dividing by zero.
	for (int place = 0; place < std::min<int>(2, std::ssize(best)); ++place) {
		// Moves on by two places a week. With five heroes, week 0 shows 0 and 1, week 1 shows 2
		// and 3, and week 2 shows 4 and 0.
		const auto turn = 2 * (time / (7 * day)) + place;
		heroes += packed::write(packed::ActivityHero{best[turn % std::ssize(best)], 200});
	}
	return heroes;
}

// The event as the client learns of it, a PublicActivity.
Value recordOf(const Server& server, const Event& event)
{
	const packed::ActivityPeriod period{event.begins, event.ends};
	std::string datas = packed::write(period) + tiersOf(event.em_activity).value_or("");
	if (event.em_activity == Kind::MONEY_RECRUIT_DISCOUNT) {
		datas += packed::write(packed::ActivityDiscount{80});
	} else if (event.em_activity == Kind::RECRUIT_HERO_PROB_CHANGE) {
		// The heroes follow from the begin of the event, not from the present time, so a record
		// that is built again later in the event names the same ones.
		datas += heroesOf(server, event.begins);
	}
	const auto* const notice = std::ranges::find(notices, event.em_activity, &Notice::em_activity);
	return Value::record({{"id", event.id},
	                      {"em_activity", event.em_activity},
	                      {"datas", engine::Bytes{datas}},
	                      {"description", notice == std::end(notices) ? "" : notice->description}});
}

void start(Server& server, Calendar& calendar, int em_activity, std::int64_t begins, int days)
{
	// The id is raised first, so with lastId at its initial 2000 the first event gets 2001. The
	// push may move the list's storage: don't call this while iterating over running.
	calendar.running.push_back({++calendar.lastId, em_activity, begins, Utils::daysLater(begins, days)});
	server.startActivity(recordOf(server, calendar.running.back()));
}

Value progressOf(Player& player)
{
	Value records = Value::list();
	// Each source answers with a list of its own; they are joined into one flat list in the order
	// of registration.
	for (const ProgressSource::Tell tell : ProgressSource::all()) {
		const Value told = tell(player);
		for (const Value& record : told.items()) {
			records.append(record);
		}
	}
	return records;
}

Reply loadProgress(Player& player, int activityId)
{
	// Asks all sources even for one activity, since only the finished records tell which activity
	// they belong to. An unknown id gets an empty reply.
	const Value all = progressOf(player);
	const auto record =
	    std::ranges::find_if(all.items(), [=](const Value& each) { return each["publicActivity_id"] == activityId; });
	return record == all.items().end() ? Reply() : Reply{{"activityDataVO", *record}};
}

const Feature activities([](Answers& answer) {
	// The calendar's events are handed to the server again with their old ids, so that a later end
	// still finds its activity.
	answer.opening([](Server& server) {
		for (const Event& event : server.of<Calendar>().running) {
			server.startActivity(recordOf(server, event));
		}
	});
	answer.eachSecond([](Server& server) { server.of<Calendar>().update(server); });
	answer("loadPublicActivities", [](Player& player) {
		return Reply{{"activities", Value::list(player.server.activities())}};
	});
	answer("loadActivityDatas", [](Player& player) { return Reply{{"activityDataVOs", progressOf(player)}}; });
	answer("loadActivityData", loadProgress);
	answer.greeting([](Player& player) {
		for (const Value& activity : player.server.activities()) {
			player.push("pushStartActivity", {activity});
		}
	});
});

} // namespace

std::vector<ProgressSource::Tell>& ProgressSource::all()
{
	// Built on the first call, so sources can register from constants in other source files, whose
	// order of construction isn't fixed.
	static std::vector<Tell> sources;
	return sources;
}

bool isRunning(const Server& server, int em_activity)
{
	// Looks at the server's list, not at the calendar's, so only what has been handed to
	// startActivity counts.
	return std::ranges::any_of(server.activities(),
	                           [=](const Value& activity) { return activity["em_activity"] == em_activity; });
}

bool Calendar::begin(Server& server, int em_activity, int days)
{
	if (!Kind::constains(em_activity)) {
		return false;
	}
	// One that already runs keeps its end: the call still returns true, but days has no effect.
	if (std::ranges::count(running, em_activity, &Event::em_activity) == 0) {
		start(server, *this, em_activity, server.now(), days);
	}
	return true;
}

void Calendar::end(Server& server, int em_activity)
{
	// The predicate also tells the server. That works because erase_if calls it exactly once for
	// each event.
	std::erase_if(running, [&](const Event& event) {
		if (event.em_activity == em_activity) {
			server.endActivity(event.id);
		}
		return event.em_activity == em_activity;
	});
}

void Calendar::update(Server& server)
{
	const std::int64_t now = server.now();
	std::erase_if(running, [&](const Event& event) {
		// The end itself is no longer part of the event: with ends equal to now, it is over.
		const bool isOver = event.ends <= now || server.isFromWrongClock(event.begins);
		if (isOver) {
			server.endActivity(event.id);
		}
		return isOver;
	});
	// After a wrong clock, everything that belongs to today begins again.
	const std::int64_t before = server.isFromWrongClock(planned) ? 0 : planned;
	// Moves on even when the calendar isn't followed. If following is switched on later, events
	// whose begin has already passed are therefore not caught up.
	planned = now;
	if (!isFollowed) {
		return;
	}
	// Needed when before is 0 again after a wrong clock: events with a correct begin may still be
	// running and must not begin twice.
	const auto hasBegun = [this](int em_activity, std::int64_t begins) {
		return std::ranges::any_of(
		    running, [=](const Event& event) { return event.em_activity == em_activity && event.begins == begins; });
	};
	// The begin of the current game day, found by going back one day from the next change of day.
	const std::int64_t today = Utils::daysLater(Utils::getGameNextDayTime(now), -1);
	for (const Plan& plan : week) {
		// Looks back over the days that a plan lasts. If the program was last open on Monday and
		// opens again on Thursday, the three-day event of Tuesday is found with passed = 2.
		for (int passed = 0; passed < plan.days; ++passed) {
			const std::int64_t begins = Utils::daysLater(today, -passed);
			if (begins > before && engine::deviceClock().calendar(begins).weekday == plan.weekday &&
			    !hasBegun(plan.em_activity, begins)) {
				// Uses the planned begin instead of now, so an event that is caught up late still
				// ends on its proper day.
				start(server, *this, plan.em_activity, begins, plan.days);
			}
		}
	}
}

} // namespace practice
