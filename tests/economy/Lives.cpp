#include "tests/Setting.h"
#include "tests/economy/Life.h"

#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/PropDM.h"
#include "kq/model/PubModel.h"
#include "vtk/packed/Stage.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <span>
#include <string_view>

namespace {

constexpr int week = 7;
constexpr int daysInEachCheck = 4;
// Those that have columns in the table of days.
constexpr std::size_t mainCurrencies = 5;
// Those that lords use in each week. They save the others for longer.
constexpr std::size_t weeklyCurrencies = 9;

// 1234567 becomes "1.2M".
std::string shortened(double number)
{
	const char* const unit = number >= 1e6 ? "M" : number >= 1e4 ? "k" : "";
	const double scaled = number / (number >= 1e6 ? 1e6 : number >= 1e4 ? 1e3 : 1);
	std::array<char, 32> text{};
	std::snprintf(text.data(), text.size(), "%.*f%s", number >= 1e6 ? 1 : 0, scaled, unit);
	return text.data();
}

// Some days of a life together.
Day::Flow sum(std::span<const Day> days, std::size_t currency)
{
	Day::Flow total;
	for (const Day& day : days) {
		const Day::Flow& flow = day.flows.at(currency);
		total.earned += flow.earned;
		total.spent += flow.spent;
		total.left = flow.left;
	}
	return total;
}

std::map<std::string_view, Day::Share> sumOfHabits(std::span<const Day> days)
{
	std::map<std::string_view, Day::Share> total;
	for (const Day& day : days) {
		for (const auto& [habit, share] : day.habits) {
			Day::Share& sum = total[habit];
			sum.minutes += share.minutes;
			sum.fightValue += share.fightValue;
			std::ranges::transform(sum.earned, share.earned, sum.earned.begin(), std::plus());
			std::ranges::transform(sum.spent, share.spent, sum.spent.begin(), std::plus());
		}
	}
	return total;
}

// What the lord reached for the first time on these days.
std::vector<std::string> newsOf(std::span<const Day> days)
{
	std::vector<std::string> news;
	for (const Day& day : days) {
		news.insert(news.end(), day.news.begin(), day.news.end());
	}
	return news;
}

// The first names, and how many there are.
std::string listOf(const std::vector<std::string>& names)
{
	constexpr std::size_t most = 6;
	std::string list = std::to_string(names.size());
	for (std::size_t place = 0; place < std::min(names.size(), most); ++place) {
		list += (place == 0 ? ": " : ", ") + names[place];
	}
	return list + (names.size() > most ? " ..." : "");
}

void printHead()
{
	std::printf("\nday level stage  fight value/asked ahead minutes");
	for (const Currency& currency : std::span(currencies).first(mainCurrencies)) {
		std::printf(" | %21s", std::string(currency.name).c_str());
	}
	std::printf(" | new, and refused\n%49s", "");
	for (std::size_t i = 0; i < mainCurrencies; ++i) {
		std::printf(" | earned  spent   left");
	}
	std::printf(" |\n");
}

// The flows are those since the last row.
void printRow(const Day& day, std::span<const Day> days, double asked, int ahead)
{
	std::printf("%3d %5d %5d %12s/%-6s %4d %7.0f", day.number, day.level, day.stage, shortened(day.fightValue).c_str(),
	            shortened(asked).c_str(), ahead, day.minutes);
	for (std::size_t i = 0; i < mainCurrencies; ++i) {
		const Day::Flow flow = sum(days, i);
		std::printf(" | %6s %6s %6s", shortened(flow.earned).c_str(), shortened(flow.spent).c_str(),
		            shortened(flow.left).c_str());
	}
	std::printf(" | %s; wants %s;", listOf(newsOf(days)).c_str(),
	            day.wishes.empty() ? "nothing" : day.wishes.begin()->c_str());
	for (const auto& [habit, refusal] : day.refusals) {
		std::printf(" %s (%s)", std::string(habit).c_str(), std::string(refusal).c_str());
	}
	std::printf("\n");
}

// What each feature has taken and brought in these days.
void printFeatures(std::span<const Day> days)
{
	std::printf("\nin %zu days         minutes  fight value", days.size());
	for (const Currency& currency : currencies) {
		std::printf(" | %15s", std::string(currency.name).c_str());
	}
	std::printf("\n");
	for (const auto& [habit, share] : sumOfHabits(days)) {
		std::printf("%-20s %6.0f %12s", std::string(habit).c_str(), share.minutes, shortened(share.fightValue).c_str());
		for (std::size_t i = 0; i < currencies.size(); ++i) {
			const auto cell = [](char sign, int amount) { return amount ? sign + shortened(amount) : std::string(); };
			std::printf(" | %7s %7s", cell('+', share.earned.at(i)).c_str(), cell('-', share.spent.at(i)).c_str());
		}
		std::printf("\n");
	}
	std::printf("left %36s", "");
	for (const Day::Flow& flow : days.back().flows) {
		std::printf(" | %15s", shortened(flow.left).c_str());
	}
	std::printf("\n\n");
}

void printProps(const Life& life)
{
	for (const auto& [id, flow] : life.props()) {
		if (const auto prop = life.design().getProp(id)) {
			std::printf("%3d %-20s %7s %7s %7s\n", id, prop->name.c_str(), shortened(flow.earned).c_str(),
			            shortened(-flow.spent).c_str(), shortened(flow.left).c_str());
		}
	}
}

// Bounds against nonsense, for each week.
void checkWeek(std::span<const Day> days, const Pace& pace)
{
	const Day& last = days.back();
	SCOPED_TRACE("week until day " + std::to_string(last.number));
	EXPECT_GT(last.fightValue, days.front().fightValue);
	EXPECT_FALSE(newsOf(days).empty()) << "nothing new";
	EXPECT_FALSE(last.wishes.empty()) << "nothing to work for";
	for (std::size_t i = 0; i < weeklyCurrencies; ++i) {
		SCOPED_TRACE(currencies.at(i).name);
		constexpr double weeksOfMonth = 4.3;
		constexpr double most = 0.8;
		const Day::Flow flow = sum(days, i);
		EXPECT_GT(flow.earned, 0);
		// The last cards of the hero temple cost more than a week's income.
		const bool isSaved = currencies.at(i).name == "style souls";
		EXPECT_TRUE(flow.spent > 0 || isSaved);
		EXPECT_LT(flow.left, weeksOfMonth * flow.earned) << "more than a month's income lies about";
		const bool hasManySources = i < 3; // The others are for one purpose only.
		for (const auto& [habit, share] : sumOfHabits(days)) {
			EXPECT_TRUE(!hasManySources || share.earned.at(i) <= most * flow.earned)
			    << habit << " brings nearly everything";
		}
		if (currencies.at(i).name == "yuanbao" && pace.purchase == 0) {
			// The prizes of the wheel are paid.
			const auto habits = sumOfHabits(days);
			const auto wheel = habits.find("wheel");
			const int free = flow.earned - (wheel == habits.end() ? 0 : wheel->second.earned.at(i));
			EXPECT_GE(free, 500);
			EXPECT_LE(free, 2500);
		}
	}
}

// Whoever collects something for weeks should find a use for it.
void checkProps(const Life& life)
{
	constexpr int many = 400;
	for (const auto& [id, flow] : life.props()) {
		EXPECT_TRUE(flow.earned < many || flow.spent > 0)
		    << flow.earned << " times " << life.design().getProp(id)->name << " for nothing";
	}
}

// Null if he hasn't fought there.
const Tries* triesAt(const Life& life, const LevelDM& stage)
{
	const auto found = life.tries().find(stage.stage_levels[1].text());
	return found == life.tries().end() ? nullptr : &found->second;
}

// First tries at stages that are meant to be hard.
struct FirstTries {
	int count = 0;
	int lost = 0;
	double left = 0;

	void add(const Tries& tries)
	{
		++count;
		lost += tries.defeats > 0 ? 1 : 0;
		left += tries.left;
	}
	void check(double leastLost) const
	{
		EXPECT_GE(lost, std::floor(leastLost * count)) << "too many are won at once";
		EXPECT_LE(left, 0.4 * lost) << "he isn't close to winning";
	}
};

// From the third chapter on, the last stages are for lords who come back with a better plan, and so are most of the
// elite stages. All others are won at once.
void checkCampaign(const Life& life)
{
	constexpr int firstHard = 3;
	FirstTries last;
	FirstTries elite;
	for (const auto& chapter : life.design().copys) {
		for (const auto& stage : chapter->levels) {
			const Tries* const tries = triesAt(life, *stage);
			const bool isHard = chapter->id >= firstHard && stage->id == chapter->levels.lastNumber();
			if (tries && isHard) {
				last.add(*tries);
			} else if (tries) {
				EXPECT_LE(tries->defeats, 1) << stage->name;
			}
		}
		if (const Tries* const tries = triesAt(life, *chapter->elite_level); tries && chapter->id > firstHard) {
			elite.add(*tries);
		}
	}
	// A few fights decide how many of one kind he loses, so the half counts for both together.
	last.check(1.0 / 3);
	elite.check(1.0 / 3);
	EXPECT_GE(last.lost + elite.lost, (last.count + elite.count) / 2) << "too many are won at once";
}

// The trials and the hero temple aren't won without effort, either.
void checkTrials(const Life& life)
{
	for (const std::string_view habit : {"trials", "temple"}) {
		EXPECT_TRUE(std::ranges::any_of(
		    life.tries(), [&](const auto& stage) { return stage.second.habit == habit && stage.second.defeats > 0; }))
		    << "he never loses in the " << habit;
	}
}

// How he has fared in the last stages of the chapters and in the elite stages.
void printTries(const Life& life)
{
	std::printf("first try: day level fight value/asked left | defeats, won on day\n");
	for (const auto& chapter : life.design().copys) {
		for (const auto& stage : {life.design().getLevel(chapter->levels.lastNumber()), chapter->elite_level}) {
			if (const Tries* const tries = triesAt(life, *stage)) {
				std::printf("%14d %5d %11s/%-5s %3.0f%% | %7d %11d  %s\n", tries->day, tries->level,
				            shortened(tries->fightValue).c_str(), shortened(stage->fightValue).c_str(),
				            100 * tries->left, tries->defeats, tries->wonOn, stage->name.c_str());
			}
		}
	}
	std::printf("\n");
}

// Who comes back much stronger gets the stars that he has missed.
void checkStars(Life& life)
{
	constexpr double muchStronger = 3;
	for (const packed::Stage& won : life.lord().pves) {
		const auto stage = life.design().getLevel(won.id);
		EXPECT_TRUE(won.stars == 3 || life.fightValue() < muchStronger * stage->fightValue) << stage->name;
	}
}

// Plays a few days, or as many days as the environment variable DAYS says, and then prints how it went.
void live(const Pace& pace)
{
	const bool prints = std::getenv("DAYS") != nullptr;
	const int length = setting("DAYS", daysInEachCheck);
	Life life(pace);
	std::vector<Day> days;
	std::size_t printed = 0;
	int wonOn = 0;
	if (prints) {
		printHead();
	}
	for (int number = 1; number <= length; ++number) {
		days.push_back(life.liveDay());
		const Day& day = days.back();
		EXPECT_TRUE(day.withoutRoom.empty())
		    << "on day " << number << ", the bag had no room for what " << *day.withoutRoom.begin() << " brings";
		wonOn = wonOn == 0 && life.hasWonCampaign() ? number : wonOn;
		if (number > 3 && number % week != 0 && number != length) {
			continue;
		}
		constexpr int mostAhead = 15;
		const int ahead = life.stagesAhead(mostAhead + 1);
		EXPECT_LE(ahead, mostAhead) << "on day " << number;
		if (prints) {
			printRow(day, std::span(days).subspan(printed), life.fightValueAsked(), ahead);
			printed = days.size();
		}
		if (prints && (number % (2 * week) == 0 || number == length)) {
			printFeatures(std::span(days).last((number - 1) % (2 * week) + 1));
		}
		if (number >= 2 * week && number % week == 0) {
			checkWeek(std::span(days).last(week), pace);
		}
	}
	if (prints) {
		printTries(life);
		printProps(life);
		std::printf("%d free places in the bag\n", life.freePlacesInBag());
	}
	checkCampaign(life);
	checkStars(life);
	if (length >= 4 * week) {
		checkTrials(life);
	}
	// Until then, gifts wait for the last beauties.
	if (length >= 6 * week) {
		checkProps(life);
	}
	if (wonOn > 0 || length >= 30) {
		EXPECT_GE(wonOn, 4) << "the campaign is too easy";
		EXPECT_LE(wonOn, 30) << "the campaign is too hard";
	}
}

} // namespace

TEST(Lives, OfWhoPlaysHalfAnHourADay)
{
	live({.visits = {20}});
}

TEST(Lives, OfWhoPlaysTwoHoursADayAndPays)
{
	live({.visits = {8, 13, 20, 21}, .purchase = 50});
}

// Nobody has to stop or to wait for long before he knows the game.
TEST(Lives, BeginWithAnEveningFullOfRewards)
{
	constexpr int minutes = 40;
	Life life({.visits = {20}, .minutes = minutes});
	const Day& evening = life.liveDay();
	EXPECT_GE(evening.minutes, minutes - 1);
	// A fight takes a minute, and he may lose one.
	EXPECT_LE(evening.longestWait, 2.5);
}

// The first chapter forgives a lord who doesn't know yet how to grow, but all others end with a stage that he loses.
TEST(Lives, EndEarlyWithoutImprovements)
{
	Life life({});
	for (const auto& chapter : life.design().copys) {
		for (const auto& stage : chapter->levels) {
			const bool isLast = stage->id == chapter->levels.lastNumber();
			if (chapter->id == 1 || isLast) {
				SCOPED_TRACE(stage->name);
				life.lord().level = stage->min_level;
				EXPECT_EQ(life.fight(stage->stage_levels).won, chapter->id == 1);
			}
		}
	}
}
