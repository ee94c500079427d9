#include "practice/answers/Melee.h"

#include "kq/rules/Boosts.h"
#include "kq/rules/GameDay.h"
#include "practice/Answers.h"
#include "practice/RewardMail.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"
#include "practice/answers/Activities.h"
#include "practice/answers/Rankings.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubFunction.h"

#include "engine/Clock.h"
#include "engine/Random.h"

#include <algorithm>
#include <utility>
#include <vector>

using engine::Value;

namespace practice {

namespace {

constexpr int minute = 60;

// Each evening at half past seven.
constexpr int beginHour = 19;
constexpr int beginMinute = 30;
constexpr int announcement = 30 * minute;
constexpr int length = PubDesign::ACTIVITY_MELEE_RUNNING_TIME * minute;
// The last fights can still be finished before the ranking counts.
constexpr int ending = 5 * minute;

// The melee of a world.
struct Melee {
	// When the latest one has begun, or the one that is announced will begin. 0 before the first one.
	std::int64_t begins = 0;
	// The latest one that has followed from the calendar.
	std::int64_t planned = 0;
	// When the one began to which the records of the players belong, and the latest one whose rewards were paid.
	std::int64_t counted = 0;
	std::int64_t paid = 0;
	// What the players know.
	int em_activitystage = EMActivitystage::ENDING;

	// The stage at a time, and when it ends.
	std::pair<int, std::int64_t> stageAt(std::int64_t now) const
	{
		if (now < begins) {
			return {EMActivitystage::COUNTDOWN, begins};
		}
		if (now < begins + length) {
			return {EMActivitystage::RUNNING, begins + length};
		}
		return {EMActivitystage::ENDING, now < begins + length + ending ? begins + length + ending : 0};
	}
};

std::pair<int, std::int64_t> stageOf(const World& world)
{
	return world.of<Melee>().stageAt(world.server.now());
}

bool isRunning(const World& world)
{
	return stageOf(world).first == EMActivitystage::RUNNING;
}

// The ranking

// Half of the players without a client take part. Their kills grow with the time until the rewards are paid.
int killsOfNeighbour(const Player& player)
{
	constexpr int most = 30;
	const std::int64_t began = player.world.of<Melee>().counted;
	if (began == 0 || player.level < PubFunction::getOpenLevel(EMFunction::melee)) {
		return 0;
	}
	engine::Random dice;
	dice.seed(player.id + began);
	const double passed = static_cast<double>(player.server.now() - began) / length;
	const double share = player.server.isFromWrongClock(began) ? 1 : std::clamp(passed, 0.0, 1.0);
	return static_cast<int>(share * dice.whole(0, 1) * dice.whole(1, most));
}

int killsOf(const Player& player)
{
	const Melee& melee = player.world.of<Melee>();
	return player.hasClient() || melee.paid == melee.counted ? player.of<MeleeRecord>().kills
	                                                         : killsOfNeighbour(player);
}

// A MeleeKillNumRankDataVO.
Value rowOf(const Place& place)
{
	const Player& player = *place.player;
	return Value::record({{"userId", player.id},
	                      {"userName", player.name},
	                      {"roleType", player.em_roleType},
	                      {"vipLevel", player.vip},
	                      {"level", player.level},
	                      {"heroRingHeroId", player.usedheroFashion},
	                      {"killNum", place.count}});
}

Reply loadRanking(Player& player)
{
	Reply reply = listed(player, {killsOf, rowOf, "myRank", "meleeRankList"});
	reply.values.set("myKillNum", killsOf(player));
	return reply;
}

// The places that bring the same number of yuanbao.
struct Band {
	int last;
	int yuanbao;
};
constexpr Band bands[] = {{1, 300}, {2, 220}, {3, 160}, {8, 100}, {16, 60}};
constexpr int yuanbaoForAll = 20;

Goods rewardFor(const Player& player, int yuanbao)
{
	constexpr int coinsForEachLevel = 1000;
	return {{.em_properties = EMProperties::MONEY, .count = yuanbao},
	        {.em_properties = EMProperties::COIN, .count = coinsForEachLevel * player.level}};
}

// The rewards as a player would get them, records RankRewardVO.
Reply loadRewards(Player& player)
{
	Value rewards = Value::list();
	int first = 1;
	const auto add = [&](int last, int yuanbao) {
		rewards.append(
		    Value::record({{"high_rank", first}, {"low_rank", last}, {"items", pack(rewardFor(player, yuanbao))}}));
		first = last + 1;
	};
	for (const Band& band : bands) {
		add(band.last, band.yuanbao);
	}
	add(std::max<int>(first, std::ssize(player.world.players())), yuanbaoForAll);
	return {{"rewards", rewards}};
}

// From now on the ranking stays as it is.
void payOut(World& world)
{
	for (Player* const neighbour : world.neighbours()) {
		neighbour->of<MeleeRecord>().kills = killsOfNeighbour(*neighbour);
	}
	Melee& melee = world.of<Melee>();
	melee.paid = melee.counted;
	int rank = 0;
	for (const Place& place : placesOf(world, killsOf)) {
		++rank;
		if (place.player->hasClient()) {
			const auto* const band = std::ranges::find_if(bands, [=](const Band& each) { return rank <= each.last; });
			const int yuanbao = band == std::end(bands) ? yuanbaoForAll : band->yuanbao;
			sendReward(*place.player, EMReward::MELEE_RANK, rewardFor(*place.player, yuanbao));
		}
	}
}

// The fights

// The fights or boosts of the player. Until a melee begins, his record is still that of the previous one.
int spent(const Player& player, int MeleeRecord::*what)
{
	return stageOf(player.world).first == EMActivitystage::COUNTDOWN ? 0 : player.of<MeleeRecord>().*what;
}

Reply loadWindow(Player& player)
{
	const auto [em_activitystage, ends] = stageOf(player.world);
	const std::vector<Place> places = placesOf(player.world, killsOf);
	const auto own = std::ranges::find(places, &player, &Place::player);
	constexpr std::ptrdiff_t shown = 3;
	Value tops = Value::list();
	for (const Place& place : std::span(places).first(std::min(shown, std::ssize(places)))) {
		tops.append(rowOf(place));
	}
	return {{"myRank", own == places.end() ? 0 : own - places.begin() + 1},
	        {"killNum", killsOf(player)},
	        {"fightTime", spent(player, &MeleeRecord::fights)},
	        {"stage", em_activitystage},
	        {"nextStageTime", ends},
	        {"tops", tops}};
}

// The next opponents of the current fight: other players of the world, each a bit stronger than the one before.
Value nextOpponents(Player& player, int count)
{
	constexpr double first = 0.3;
	constexpr double step = 0.03;
	std::vector<std::pair<int, const Player*>> others;
	for (const Player* other : player.world.players()) {
		if (other != &player) {
			others.emplace_back(other->fightValue(), other);
		}
	}
	std::ranges::sort(others);
	MeleeRecord::Fight& fight = player.of<MeleeRecord>().fight;
	Value opponents = Value::list();
	for (; count > 0 && !others.empty(); --count) {
		const double strength = player.fightValue() * (first + step * fight.opponents);
		auto next = std::ranges::lower_bound(others, strength, {}, &std::pair<int, const Player*>::first);
		next -= next == others.end() ? 1 : 0;
		opponents.append(snapshotOf(*next->second));
		++fight.opponents;
		others.erase(next);
	}
	return opponents;
}

// The EMError for players who can't take part now.
int refusalFor(const Player& player)
{
	return !isRunning(player.world)                                      ? EMError::ACTIVITY_ALREADY_FINISHED
	       : player.level < PubFunction::getOpenLevel(EMFunction::melee) ? EMError::NOT_ENOUGH_LEVEL
	                                                                     : EMError::SUCCESS;
}

constexpr int firstOpponents = 3;
constexpr int mostOpponents = 33;

Reply startFight(Player& player)
{
	if (const int refusal = refusalFor(player)) {
		return refusal;
	}
	MeleeRecord& record = player.of<MeleeRecord>();
	// Every fight asks for more opponents at once. One without these and without kills was lost with the connection.
	const bool isRepeated = record.fight.opponents == firstOpponents && record.fight.kills == 0 && !record.fight.isOver;
	if (!isRepeated) {
		if (record.fights >= PubDesignGlobal::ACTIVITY_CHAOS_TIMES) {
			return EMError::NOT_ENOUGH_CHALLENGE_TIME;
		}
		++record.fights;
	}
	record.fight = {.began = player.server.now()};
	return {{"additionTimes", record.boosts},
	        {"targetUsers", nextOpponents(player, firstOpponents)},
	        {"copyUnId", record.fight.began}};
}

Reply sendNext(Player& player)
{
	constexpr int most = 5;
	const MeleeRecord::Fight& fight = player.of<MeleeRecord>().fight;
	const bool isOn = fight.began > 0 && !fight.isOver;
	const Value next = nextOpponents(player, isOn ? std::min(most, mostOpponents - fight.opponents) : 0);
	return {{"lastRound", next.size() < most}, {"targetUsers", next}};
}

// The client tells the kills of the whole fight, and perhaps the same number twice.
void countKills(Player& player, bool, int kills, std::int64_t fightId)
{
	constexpr std::pair<int, int> tasks[] = {{2, EMDailyMission::MELEE_DOUBLE_KILL},
	                                         {5, EMDailyMission::MELEE_FIVE_KILL},
	                                         {10, EMDailyMission::MELEE_TEN_KILL}};
	MeleeRecord& record = player.of<MeleeRecord>();
	MeleeRecord::Fight& fight = record.fight;
	const bool isCounted = stageOf(player.world).second == 0;
	if (isCounted || fightId != fight.began || kills <= fight.kills || kills > fight.opponents) {
		return;
	}
	for (const auto& [needed, task] : tasks) {
		if (fight.kills < needed && kills >= needed) {
			player.count(task);
		}
	}
	record.kills += kills - std::exchange(fight.kills, kills);
}

Reply buyBoosts(Player& player, int choice)
{
	constexpr int five = 1;
	if (const int refusal = refusalFor(player)) {
		return refusal;
	}
	int& boosts = player.of<MeleeRecord>().boosts;
	const int more = choice == five ? 5 : 1;
	const int price = static_cast<int>(Utils::getAddedCost(boosts, more));
	if (const int refusal = player.trade({{.em_properties = EMProperties::MONEY, .count = price}})) {
		return refusal;
	}
	boosts += more;
	return {{"promoteTimes", boosts}};
}

// The course of a melee

// When the melee of a day begins according to the calendar.
std::int64_t beginOnDayOf(std::int64_t now)
{
	engine::Calendar time = engine::deviceClock().calendar(now);
	time.hour = beginHour;
	time.minute = beginMinute;
	time.second = 0;
	return engine::deviceClock().seconds(time);
}

// The beginning of the latest melee that has been announced.
std::int64_t latestBegin(std::int64_t now)
{
	const std::int64_t today = beginOnDayOf(now);
	return now >= today - announcement ? today : Utils::daysLater(today, -1);
}

void tellStage(Player& player)
{
	const auto [em_activitystage, ends] = stageOf(player.world);
	player.push("pushUpdateMeleeStatus", {em_activitystage, ends});
}

void update(World& world)
{
	Melee& melee = world.of<Melee>();
	const std::int64_t now = world.server.now();
	const bool isWrong = world.server.isFromWrongClock(melee.counted);
	// First, because the program may have been closed since the end of the latest melee.
	if (melee.paid != melee.counted && (isWrong || now >= melee.counted + length + ending)) {
		payOut(world);
	}
	if (isWrong) {
		// Today's melee can take place.
		melee = {};
	}
	// Also if it is over. The others have fought while the program was closed.
	const std::int64_t latest = latestBegin(now);
	if (world.server.of<Calendar>().isFollowed && melee.planned != latest && melee.paid == melee.counted) {
		melee.begins = melee.planned = latest;
	}
	if (melee.counted != melee.begins && now >= melee.begins) {
		for (Player* const player : world.players()) {
			player->of<MeleeRecord>() = {};
		}
		melee.counted = melee.begins;
	}
	if (const int stage = stageOf(world).first; std::exchange(melee.em_activitystage, stage) != stage) {
		for (Player* const player : world.players()) {
			tellStage(*player);
		}
	}
}

const Feature feature([](Answers& answer) {
	answer.eachSecond(update);
	answer("queryMeleeStatus", tellStage);
	answer("loadMyMeleeWindow", loadWindow);
	answer("findMeleeKillRank", loadRanking);
	answer("loadRankRewards", loadRewards);
	answer("loadStimulateWindow", [](Player& player) {
		return Reply{{"additionTimes", spent(player, &MeleeRecord::boosts)}};
	});
	answer("promoteAttack", buyBoosts);
	answer("startFight", startFight);
	answer("receiveNextFiveTargets", sendNext);
	answer("finishOnceMeleeRound", countKills);
	answer("finishMeleeAllRounds", [](Player& player, bool won) {
		player.of<MeleeRecord>().fight.isOver = true;
		return Reply{{"passAll", won}};
	});
});

} // namespace

bool beginMelee(World& world, int minutes)
{
	endMelee(world);
	world.of<Melee>().begins = world.server.now() + minutes * minute;
	update(world);
	return true;
}

void endMelee(World& world)
{
	Melee& melee = world.of<Melee>();
	if (melee.paid != melee.counted) {
		payOut(world);
		melee.paid = melee.counted = std::min(melee.counted, world.server.now() - length - ending);
	}
	melee.begins = melee.counted;
	update(world);
}

} // namespace practice
