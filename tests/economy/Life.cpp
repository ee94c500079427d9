/*
 * Plays the days of one simulated player against a practice server and records what he gains,
 * spends and achieves. liveDay runs the visits of a day; each visit goes through the registered
 * habits until none of them takes a step or the time is up. Habits act through ask, which moves
 * the shared device clock and has keepBooks credit every change to the habit at work. Fights run
 * locally and are remembered by stage name, which dares uses to decide on another try. The current
 * habit, steps and visitEnds tie these methods together, so they must be set before a habit runs.
 */
#include "tests/economy/Life.h"

#include "host/Fight.h"
#include "host/FightSetup.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/MorphShopDM.h"
#include "kq/dm/VipDM.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/PubModel.h"
#include "kq/util/Globals.h"
#include "practice/Guilds.h"
#include "practice/Unlocked.h"
#include "practice/answers/Activities.h"
#include "practice/answers/Contests.h"
#include "tests/economy/Reached.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/locale/Refusal.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/Slot.h"

#include "engine/Clock.h"
#include "engine/Random.h"

#include <algorithm>
#include <iterator>
#include <utility>

using engine::Value;

namespace {

constexpr std::int64_t dayLength = 24 * 60 * 60;
constexpr const char* account = "newcomer";

// Adds up all stacks whose id lies from first to last, both included, as one prop may fill several
// slots.
int countProps(const practice::Player& lord, int first, int last)
{
	int count = 0;
	for (const packed::Slot& item : lord.items) {
		if (item.em_properties == EMProperties::PROP && item.id >= first && item.id <= last) {
			count += item.count;
		}
	}
	return count;
}

// A Monday, so that each run of a test has the same weeks.
std::int64_t setClock()
{
	engine::Clock& clock = engine::deviceClock();
	clock.setZone(8 * 60 * 60);
	const std::int64_t monday = clock.seconds({.year = 2024, .month = 1, .day = 1});
	clock.set(static_cast<double>(monday));
	// Seeding the shared dice makes their draws repeat along with the dates.
	engine::dice().seed(1);
	return monday;
}

std::vector<std::string> names(const Value& levels)
{
	std::vector<std::string> all;
	std::ranges::transform(levels.items(), std::back_inserter(all), &Value::text);
	return all;
}

double hitPointsOf(const Troop& troop)
{
	double sum = 0;
	for (const Warrior& warrior : troop) {
		sum += warrior.sheet.hp;
	}
	return sum;
}

// The hit points that the opponents have left, as a share of all.
double leftOf(const FightPlan& plan, const Fight& fight)
{
	double all = 0;
	double left = 0;
	for (int wave = 0; wave < std::ssize(plan.waves); ++wave) {
		const double hp = hitPointsOf(plan.waves[wave]);
		all += hp;
		// Waves before fight.wave() count as nothing here, because their survivors are added from
		// the fighters below. With waves of 100 and 300, wave() at 1 and 40 left of the first, the
		// share is (300 + 40) / 400 = 0.85.
		left += wave < fight.wave() ? 0 : hp;
	}
	for (const Fighter& fighter : fight.fighters()) {
		left += fighter.isOwn ? 0 : fighter.hp;
	}
	// The floor of 1 avoids a division by zero for a plan without opponents.
	return left / std::max(all, 1.0);
}

std::string_view nameOf(int em_error)
{
	const auto found = std::ranges::find(EMError::members, em_error, &Member::value);
	return found == std::end(EMError::members) ? "?" : found->name;
}

} // namespace

// The position in this list is also the index into day.flows and into the earned and spent of each
// share, so the order links them all.
const std::array<Currency, currencyCount> currencies{{
    {"coins", [](const practice::Player& lord) { return lord.coin; }},
    {"souls", [](const practice::Player& lord) { return lord.heroSoul; }},
    {"yuanbao", [](const practice::Player& lord) { return lord.money; }},
    {"stones",
     [](const practice::Player& lord) {
	     return countProps(lord, EMProp::EQUIP_BREAK_QIANGHUASHI, EMProp::EQUIP_BREAK_QIANGHUASHI);
     }},
    {"pills",
     [](const practice::Player& lord) {
	     constexpr int kinds = 6;
	     return countProps(lord, EMProp::HERO_BREAK_JIN_ZHAN_PHYSICS, EMProp::HERO_BREAK_JIN_ZHAN_PHYSICS + kinds - 1);
     }},
    {"honour", [](const practice::Player& lord) { return lord.pvpPoint; }},
    {"contribution", [](const practice::Player& lord) { return lord.membership.contribution; }},
    {"style souls", [](const practice::Player& lord) { return lord.styleSoul; }},
    {"gifts",
     [](const practice::Player& lord) {
	     return countProps(lord, EMProp::BEAUTY_HONGYUERZHUI, EMProp::BEAUTY_HANYUBUYAO);
     }},
    {"treasure fragments", [](const practice::Player& lord) { return lord.cimeliaFragment; }},
    {"beauty stones",
     [](const practice::Player& lord) {
	     return countProps(lord, EMProp::BEAUTY_BREAK_NVWASHI, EMProp::BEAUTY_BREAK_NVWASHI);
     }},
    {"materials",
     [](const practice::Player& lord) {
	     return countProps(lord, EMProp::EQUIP_BREAK_HEISHI, EMProp::EQUIP_BREAK_SICHOU);
     }},
}};

// The map lives inside the function so that it exists at the first call, even one from a static
// object in another file. It is sorted by name, which is the order in which a visit follows the
// habits.
std::map<std::string_view, const DailyHabit*>& DailyHabit::all()
{
	static std::map<std::string_view, const DailyHabit*> habits;
	return habits;
}

// setClock runs before the body, so the login and the new account already fall on the fixed
// Monday.
Life::Life(const Pace& pace) : birthday(setClock()), pace(pace)
{
	globals().SKIP_RELATIONCS = true;
	server.neighbours = 300;
	server.dice.seed(1);
	server.of<practice::Calendar>().isFollowed = true;
	client.ask("loginMethodTwo", PlainClient::entry(account));
	client.ask("createUserMethodThree",
	           {"新主公", EMAccount::VELMIC, EMRoleType::MALE, "", "", "", "", 0, PlainClient::newestServer});
	player = &server.player(account);
	// This is the baseline from which follow credits the first gain in fight value.
	lastFightValue = fightValue();
}

const Day& Life::liveDay()
{
	// Everything but the number starts afresh, including the shares of the habits.
	const Day before = std::exchange(day, {.number = day.number + 1});
	deeds.clear();
	for (std::size_t i = 0; i < currencies.size(); ++i) {
		// The balances must be carried over, since keepBooks books the difference from left. With
		// 0 there, the whole stock would count as earned again each day.
		day.flows[i].left = before.flows[i].left;
	}
	for (const int hour : pace.visits) {
		visit(birthday + (day.number - 1) * dayLength + hour * 60 * 60);
	}
	day.level = player->level;
	day.stage = player->levelId + (hasWonCampaign() ? 1 : 0);
	day.fightValue = fightValue();
	for (const std::string& name : reachedBy(*player)) {
		// reached outlives the day, so a name makes the news only on the first day it turns up.
		if (reached.insert(name).second) {
			day.news.push_back(name);
		}
	}
	day.wishes = wishesOf(*player);
	return day;
}

void Life::visit(std::int64_t start)
{
	engine::deviceClock().set(static_cast<double>(start));
	// From this moment on, ask turns requests down, which is what ends the loops in the habits.
	visitEnds = start + pace.minutes * 60;
	lastReward = engine::deviceClock().milliseconds();
	client.ask("loginMethodTwo", PlainClient::entry(account));
	// Only the first visit of a day brings the purchase, recognised by its start time.
	if (start == birthday + (day.number - 1) * dayLength + pace.visits.front() * 60 * 60) {
		player->money += pace.purchase;
		player->moneyBought += pace.purchase;
		practice::countPurchase(*player, pace.purchase);
		// One purchase may lift him by several VIP levels. The loop stops at the first level that
		// costs more or doesn't exist.
		while (design().getVip(player->vip + 1) && design().getVip(player->vip + 1)->money <= player->moneyBought) {
			++player->vip;
		}
		// The books are kept under this name at once, or the first habit to make a request would
		// be credited with the purchase.
		habit = "purchases";
		keepBooks();
	}
	// One habit may earn what an earlier one lacked, so the rounds go on until a whole round adds
	// no step. Starting at -1 guarantees the first round.
	for (int before = -1; before != steps;) {
		before = steps;
		for (const auto& [name, each] : DailyHabit::all()) {
			follow(*each);
		}
	}
	// The last step may run past the end of the visit, and that excess isn't counted.
	day.minutes += static_cast<double>(std::min(server.now(), visitEnds) - start) / 60;
}

void Life::follow(const DailyHabit& next)
{
	const double begun = engine::deviceClock().milliseconds();
	const int stepsBefore = steps;
	habit = next.name;
	next.lives(*this);
	Day::Share& share = day.habits[habit];
	constexpr double minute = 60000;
	share.minutes += (engine::deviceClock().milliseconds() - begun) / minute;
	// Without a step the fight value isn't worked out again. A change that came about otherwise
	// stays in the difference and goes to the next habit that takes a step.
	if (steps != stepsBefore) {
		const double now = fightValue();
		share.fightValue += now - std::exchange(lastFightValue, now);
	}
}

void Life::takeTime(double seconds)
{
	engine::deviceClock().advance(seconds);
}

std::optional<Value> Life::ask(std::string_view request, std::vector<Value> arguments, double seconds)
{
	if (server.now() >= visitEnds) {
		return std::nullopt;
	}
	// What the reply has taken doesn't count, only what the player does with it.
	const double asked = engine::deviceClock().milliseconds();
	const Value reply = client.ask(request, std::move(arguments));
	// The difference is negative and turns the clock back: if the reply took 200 milliseconds, the
	// clock advances by -0.2 seconds.
	takeTime((asked - engine::deviceClock().milliseconds()) / 1000);
	// Booking comes before the look at the result, so that changes made by a refused request are
	// credited to this habit too.
	keepBooks();
	// A result code of 0 means success; any other becomes an empty optional for the caller.
	if (const int refusal = resultCode(reply)) {
		const std::string_view reason = nameOf(refusal);
		if (refusal == EMError::PACK_FULL) {
			day.withoutRoom.insert(habit);
		}
		if (reason.starts_with("NOT_ENOUGH")) {
			// Only the missing thing is kept: a name ending in ENOUGH_COIN leaves COIN, as
			// "ENOUGH_" has 7 characters. A later refusal on the same day replaces it.
			day.refusals[habit] = reason.substr(reason.rfind("ENOUGH_") + 7);
		}
		return std::nullopt;
	}
	// Looking at something is no step.
	steps += seconds > 0 ? 1 : 0;
	takeTime(seconds);
	return reply;
}

// Unlike ask, this works after the visit has ended, takes no step and doesn't look at a result.
void Life::tell(std::string_view request, std::vector<Value> arguments)
{
	client.send(request, std::move(arguments));
	client.listen();
	keepBooks();
}

int Life::propsOf(int em_prop) const
{
	return countProps(*player, em_prop, em_prop);
}

bool Life::isOpen(int em_function) const
{
	return practice::isUnlocked(*player, em_function);
}

const Day::Flow& Life::today(std::string_view currency) const
{
	const auto found = std::ranges::find(currencies, currency, &Currency::name);
	return day.flows.at(found - currencies.begin());
}

int Life::freePlacesInBag() const
{
	// An empty place is one whose em_properties is 0.
	return static_cast<int>(std::ranges::count(player->items, 0, &packed::Slot::em_properties));
}

bool Life::wants(const packed::Item& goods) const
{
	constexpr int packs = 10;
	switch (goods.em_properties) {
	// He stocks up to ten times the offered amount: for an offer of 5 he goes on until he has 50.
	case EMProperties::PROP: return propsOf(goods.id) < packs * goods.count;
	case EMProperties::HERO_SOUL: return player->heroSoul < packs * goods.count;
	case EMProperties::HERO_FRAGMENT:
		return std::ranges::none_of(player->heroes,
		                            [&](const packed::Hero& hero) { return hero.id == goods.id && hero.owned; });
	case EMProperties::BEAUTY_FRAGMENT:
		return std::ranges::none_of(
		    player->beauty, [&](const packed::Beauty& beauty) { return beauty.id == goods.id && beauty.called; });
	default: return true;
	}
}

void Life::exchange(const packed::Item& goods, int reserve)
{
	constexpr int itemShop = 0;
	constexpr double quickTap = 0.3;
	const auto& offers = design().propshops;
	const auto buy = [&](int row) {
		// A row without an offer gets an empty price, which then has to pass the same comparison
		// with the goods.
		const packed::Item price = offers[row] ? itemOf(*offers[row]->Consume) : packed::Item();
		const int owned = goods.em_properties == EMProperties::PROP ? propsOf(goods.id) : player->heroSoul;
		// The goods given away are the price here, and the reserve must remain: with a reserve of
		// 20 and a price of 5, he trades at 25 but not at 24.
		return price.em_properties == goods.em_properties && price.id == goods.id && owned >= reserve + price.count &&
		       does("buyItemOfPropShopMethodTwo", {row, itemShop}, quickTap);
	};
	for (bool goesOn = true; goesOn;) {
		goesOn = false;
		for (int row = 1; row <= offers.lastNumber(); ++row) {
			// buy stands on the left so that it runs for each row, even after another row has sold
			// something. The rounds end when no row sells.
			goesOn = buy(row) || goesOn;
		}
	}
}

// Once the campaign has been won with the heroes from the tavern, he saves for the next costume that he may buy.
int Life::yuanbaoToSpare() const
{
	int price = 0;
	for (const auto& offer : design().getAllMorphShopItems()) {
		const packed::Item cost = itemOf(*offer->consume);
		const bool isOwned = std::ranges::count(player->heroFashions, itemOf(*offer->item).id, &packed::Id::id) > 0;
		if (cost.em_properties == EMProperties::MONEY && !isOwned &&
		    player->vip >= offer->requires_[1]["value1"].toInt()) {
			// 0 stands for no price found yet; after that the cheapest costume wins.
			price = price == 0 ? cost.count : std::min(price, cost.count);
		}
	}
	// The result may be negative: with 300 yuanbao and a costume at 500 it is -200, so callers
	// must not take it for a balance.
	return hasWonCampaign() ? player->money - price : player->money;
}

// Compares the stock with that of the last call and books only the net change. Two opposite
// changes between calls cancel out, which is why it runs after every request.
void Life::keepBooks()
{
	std::map<int, int> props;
	for (const packed::Slot& item : player->items) {
		if (item.em_properties == EMProperties::PROP) {
			props[item.id] += item.count;
		}
	}
	for (const auto& [id, count] : props) {
		// A prop seen for the first time starts from an empty flow, so its whole count is booked
		// as earned.
		propFlows.try_emplace(id);
	}
	for (auto& [id, flow] : propFlows) {
		// This goes over all props ever seen, not just those in the bag. One that is used up gets
		// 0 here and its last stock is booked as spent.
		const int count = props[id];
		(count > flow.left ? flow.earned : flow.spent) += std::abs(count - flow.left);
		flow.left = count;
	}
	for (std::size_t i = 0; i < currencies.size(); ++i) {
		Day::Flow& flow = day.flows[i];
		const int amount = currencies[i].amount(*player);
		const int gain = amount - std::exchange(flow.left, amount);
		Day::Share& share = day.habits[habit];
		if (gain > 0) {
			constexpr double minute = 60000;
			const double now = engine::deviceClock().milliseconds();
			// A gain in any currency ends the wait, and the exchange starts the next one. If two
			// currencies grow in the same call, the second adds a wait of 0.
			day.longestWait = std::max(day.longestWait, (now - std::exchange(lastReward, now)) / minute);
		}
		(gain > 0 ? flow.earned : flow.spent) += std::abs(gain);
		(gain > 0 ? share.earned : share.spent).at(i) += std::abs(gain);
	}
}

void Life::updateRecord()
{
	// RoleProp takes no player, it works from these shared records. They must be renewed after
	// each change to the player, or the fight value would be that of an earlier state.
	InteractUser::getInstance().updateUser(player->toValue(server.now()));
	InteractGuild::getInstance().SetUserGuild(practice::membershipRecord(*player));
}

double Life::fightValue()
{
	updateRecord();
	return RoleProp::getRoleProperties().fightValue;
}

double Life::fightValueAsked() const
{
	const auto stage = design().getLevel(player->levelId);
	// Where the design has no such stage, 0 is asked, which any fight value meets.
	return stage ? stage->fightValue : 0;
}

bool Life::dares(const Value& levels, double asked)
{
	return dares(levels[1].text(), asked);
}

bool Life::dares(const std::string& name, double asked)
{
	constexpr double courage = 0.7;
	constexpr double progress = 1.05;
	const double own = fightValue();
	const auto before = fought.find(name);
	// For a stage that asks 1000 he needs 700. If he has lost there with 800, he also needs 840,
	// so that he doesn't repeat a hopeless fight.
	return own >= courage * asked && (before == fought.end() || own >= progress * before->second.lostWith);
}

Life::Result Life::fight(const Value& levels)
{
	// Both the troop below and the fight value in remember are read from this record.
	updateRecord();
	FightPlan plan = planOf(names(levels));
	const Troop troop = troopOf(RoleProp::getRoleProperties(), RoleProp::getPartners());
	// His own troop goes before any fighters that the plan already has on his side.
	plan.own.insert(plan.own.begin(), troop.begin(), troop.end());
	return fight(levels[1].text(), plan, 0);
}

Life::Result Life::fight(const std::string& name, const FightPlan& plan, double firstHp)
{
	constexpr double patience = 600;
	constexpr double loading = 5;
	// Each fight gets the next number, so repeated tries at one stage differ, yet a whole run can
	// be repeated.
	Fight fight(plan, static_cast<std::uint64_t>(++fights));
	fight.setAutomatic(true);
	// A firstHp of 0 leaves the lord's hit points as the plan has them.
	if (firstHp > 0) {
		fight.setLordHp(firstHp);
	}
	std::optional<FightEvent::Kind> end;
	// A fight that reaches 600 seconds without a result leaves end empty and so counts as not won.
	while (!end && fight.time() < patience) {
		for (const FightEvent& event : fight.advance(0.1)) {
			using Kind = FightEvent::Kind;
			if (event.kind == Kind::Won || event.kind == Kind::Lost || event.kind == Kind::TimeUp) {
				end = event.kind;
			}
		}
	}
	// The fight itself runs outside the device clock, so its length and the loading are added
	// here. This can carry him past the end of the visit.
	takeTime(fight.time() + loading);
	const bool won = end == FightEvent::Kind::Won;
	remember(name, leftOf(plan, fight), won);
	const Fighter& lord = fight.lord();
	return {won, fight.time(), static_cast<double>(fight.bestCombo()), lord.hp / lord.sheet.hp, fight.damage()};
}

void Life::remember(const std::string& name, double left, bool won)
{
	const double own = RoleProp::getRoleProperties().fightValue;
	// try_emplace leaves an existing entry alone, so the habit, day, level, fight value and
	// remaining share are those of the first try.
	Tries& stage = fought.try_emplace(name, Tries{habit, day.number, player->level, own, left}).first->second;
	if (!won) {
		// Defeats count only until the first win, but lostWith goes on rising with later ones.
		stage.defeats += stage.wonOn == 0 ? 1 : 0;
		stage.lostWith = std::max(stage.lostWith, own);
	} else if (stage.wonOn == 0) {
		stage.wonOn = day.number;
	}
}

int Life::stagesAhead(int most)
{
	// These are trial fights: fought is restored afterwards so that they don't affect dares or the
	// record of tries. The time they take on the clock isn't given back.
	const auto before = fought;
	int ahead = 0;
	while (ahead < most) {
		const auto stage = design().getLevel(player->levelId + ahead);
		// The checks come before the fight, so it is never started without a stage.
		if (hasWonCampaign() || !stage || !fight(stage->stage_levels).won) {
			break;
		}
		++ahead;
	}
	fought = before;
	return ahead;
}
