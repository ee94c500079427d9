/*
 * Runs a weekly siege for each world as a small state machine: open leads to the countdown, begin
 * to the fights and finish to the end. A step each second moves it on. Damage comes in two ways,
 * computed in storm for players without a client and reported through hurt by the others; both
 * lower the same city's points and meet in fall. At the end the ranking becomes the short list for
 * the next contest and decides the rewards. One state object in the world holds all this and keeps
 * the last result until the next opening.
 */
#include "practice/answers/CapitalSiege.h"

#include "kq/rules/Boosts.h"
#include "practice/Answers.h"
#include "practice/Guilds.h"
#include "practice/RewardMail.h"
#include "practice/Server.h"
#include "practice/answers/Activities.h"
#include "practice/answers/GuildWars.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMGameSceneType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>
#include <utility>
#include <vector>

using engine::Value;

// The siege of the capital, each Tuesday evening. Every guild storms a city of its own. The first ones to break it, and
// then those who have done the most damage, play for the city king.
namespace practice {

namespace {

constexpr int minute = 60;
// The design gives the length in minutes; all times here are in seconds.
constexpr int duration = PubDesign::ACTIVITY_CHANGAN_RUNNING_TIME * minute;
constexpr int square = EMGameSceneType::BATTLE_CITY_SCENE;

struct City {
	// Stays a whole number although it is a double: the start value, the reported damage and what
	// storm leaves are all rounded up.
	double hp = 0;
	std::int64_t fallenAt = 0; // 0 while it stands
	// Counted in steps; boostOf turns them into a factor.
	int promoteTimes = 0;      // how much stronger the guild has made its attacks
};

struct Attacker {
	// The guild that his damage counts for, set when its city is given out or when he enters.
	int guild_id = 0;
	double damage = 0;
	// What players without a client do in each second.
	int rate = 0;
	// Concerns only those who fight through requests. The computed damage comes from rate and
	// doesn't look at this.
	bool isFighting = false;
	// When he can fight again after a defeat.
	std::int64_t readyAt = 0;
	// A lord of his strength needs until then for the damage that he has reported.
	double busyUntil = 0;
};

struct CapitalSiege {
	// The end isn't stored but follows from this, so moving the begin moves the whole siege.
	std::int64_t begins = 0; // the fights; 0 if there has been no siege yet
	int em_activitystage = EMActivitystage::ENDING;
	double maxHp = 0;                  // of each city
	std::map<int, City> cities;        // by the ids of the guilds
	std::map<int, Attacker> attackers; // by the ids of the players
	// Each call of storm counts the stretch from here to now and then moves this on, so no second
	// counts twice.
	std::int64_t stormed = 0;          // the damage until then has been counted
	// The latest Tuesday whose siege has been opened.
	std::int64_t planned = 0;

	// Covers the countdown as well as the fights.
	bool isOn() const { return em_activitystage != EMActivitystage::ENDING; }
	bool isRunning() const { return em_activitystage == EMActivitystage::RUNNING; }
	std::int64_t ends() const { return begins + duration; }
	// When the current stage ends.
	std::int64_t due() const { return isRunning() ? ends() : begins; }

	// nullptr for players whose guild takes no part.
	City* cityOf(const Player& player)
	{
		// Uses find because the index operator would give a city to a guild that takes no part.
		// The pointer stays valid when other cities are added, but not after open has replaced the
		// whole state.
		const auto city = cities.find(player.guild_id);
		return city == cities.end() ? nullptr : &city->second;
	}
};

std::int64_t secondsLeft(const World& world)
{
	const CapitalSiege& siege = world.of<CapitalSiege>();
	// The countdown counts down to the begin and the fights to the end. Between a deadline and the
	// step that acts on it, this gives 0 instead of a negative time.
	return siege.isOn() ? std::max<std::int64_t>(siege.due() - world.server.now(), 0) : 0;
}

std::vector<Value> statusPush(const World& world)
{
	return {EMActivity::ACTIVITY_BATTLE_CHANGAN, world.of<CapitalSiege>().em_activitystage, secondsLeft(world)};
}

// Rankings

// The ids of the guilds that have done damage, the best one first.
std::vector<int> rankedGuilds(const CapitalSiege& siege)
{
	// The tuples sort as needed: fallen cities first, since false comes before true, and among
	// them the earliest. Standing ones all have time 0, so the fewest points left decide. Cities
	// fallen at 500 and 600 thus come before standing ones with 100 and 300 points. The id settles
	// ties.
	std::vector<std::tuple<bool, std::int64_t, double, int>> places;
	for (const auto& [guild_id, city] : siege.cities) {
		// A guild that hasn't scratched its city is left out, which placeOf later reports as 0.
		if (city.hp < siege.maxHp) {
			places.emplace_back(city.fallenAt == 0, city.fallenAt, city.hp, guild_id);
		}
	}
	std::ranges::sort(places);
	std::vector<int> guilds;
	for (const auto& place : places) {
		// Picking the element by its type works only while the id is the tuple's single int.
		guilds.push_back(std::get<int>(place));
	}
	return guilds;
}

// The ids of the members who have done damage, the best one first.
std::vector<int> rankedMembers(const CapitalSiege& siege, int guild_id)
{
	std::vector<std::pair<double, int>> places;
	for (const auto& [user_id, attacker] : siege.attackers) {
		if (attacker.guild_id == guild_id && attacker.damage > 0) {
			// The minus sign puts the greatest damage first in an ascending sort; with equal
			// damage the lower id leads.
			places.emplace_back(-attacker.damage, user_id);
		}
	}
	std::ranges::sort(places);
	std::vector<int> members;
	for (const auto& [damage, user_id] : places) {
		members.push_back(user_id);
	}
	return members;
}

// From 1; 0 for ids that aren't there.
int placeOf(const std::vector<int>& ids, int id)
{
	const auto found = std::ranges::find(ids, id);
	return found == ids.end() ? 0 : static_cast<int>(found - ids.begin()) + 1;
}

Reply guildRanks(Player& player)
{
	CapitalSiege& siege = player.world.of<CapitalSiege>();
	Value ranks = Value::list();
	for (const int guild_id : rankedGuilds(siege)) {
		const City& city = siege.cities[guild_id];
		// A guild may be gone while its city is still in the ranking. It is then skipped.
		if (const Guild* const guild = player.world.of<Guilds>().withId(guild_id)) {
			ranks.append(Value::record({{"guildId", guild_id},
			                            {"guildName", guild->name},
			                            {"leftHPPercent", city.hp / siege.maxHp},
			                            {"costTime", city.fallenAt ? city.fallenAt - siege.begins : 0}}));
		}
	}
	return {{"ranks", ranks}};
}

Reply memberRanks(Player& player)
{
	CapitalSiege& siege = player.world.of<CapitalSiege>();
	Value ranks = Value::list();
	for (const int user_id : rankedMembers(siege, player.guild_id)) {
		const double damage = siege.attackers[user_id].damage;
		ranks.append(Value::record({{"userId", user_id},
		                            {"userName", player.server.players.withId(user_id)->name},
		                            {"damage", damage},
		                            {"percenet", damage / siege.maxHp}}));
	}
	return {{"ranks", ranks}};
}

// The state of the siege for a player, a GuildBasicInfoVO.
Value siegeRecord(const Player& player)
{
	CapitalSiege& siege = player.world.of<CapitalSiege>();
	// Works on a copy, so players whose guild has no city get a record of zeros.
	const City city = siege.cityOf(player) ? *siege.cityOf(player) : City();
	// This creates an entry for anybody who looks at the siege. Such an entry has no damage and no
	// rate, so rankings and rewards pass over it.
	const Attacker& attacker = siege.attackers[player.id];
	const std::vector<Player*> members = membersOf(player.world, player.guild_id);
	const auto present =
	    std::ranges::count_if(members, [](const Player* member) { return isInSquare(*member, square); });
	return Value::record({{"guildMemberNum", members.size()},
	                      {"inpreSceneNum", present},
	                      {"battleStatus", siege.em_activitystage},
	                      {"leftTime", secondsLeft(player.world)},
	                      {"cityHP", city.hp},
	                      {"maxHP", siege.maxHp},
	                      {"guidlRank", placeOf(rankedGuilds(siege), player.guild_id)},
	                      {"damage", attacker.damage},
	                      {"percent", siege.maxHp > 0 ? attacker.damage / siege.maxHp : 0},
	                      {"myRank", placeOf(rankedMembers(siege, player.guild_id), player.id)},
	                      {"clearCDTime", attacker.readyAt},
	                      {"promoteTimes", city.promoteTimes}});
}

void tellSquare(World& world)
{
	for (Player* player : world.players()) {
		// Lords who are in a fight have left the square; they hear from tellFighters instead.
		if (player->online() && isInSquare(*player, square)) {
			player->push("pushSynPreSceneBattleInfo", {siegeRecord(*player)});
		}
	}
}

// The course of a siege

// Ends the fights of a guild, or of all.
void endFights(World& world, bool success, int guild_id = 0)
{
	for (auto& [user_id, attacker] : world.of<CapitalSiege>().attackers) {
		if (guild_id == 0 || attacker.guild_id == guild_id) {
			// The flag is cleared as it is read, so each fight gets its end message once, even if
			// the city falls and the siege ends in the same step.
			if (std::exchange(attacker.isFighting, false)) {
				world.server.players.withId(user_id)->push("pushBattleCityEndHint", {success, attacker.damage});
			}
		}
	}
}

void fall(World& world, int guild_id, std::int64_t time)
{
	CapitalSiege& siege = world.of<CapitalSiege>();
	// Has to be found out before this city gets its own time below, or no city would ever be the
	// first.
	const bool isFirst = std::ranges::none_of(siege.cities, [](const auto& city) { return city.second.fallenAt > 0; });
	City& city = siege.cities[guild_id];
	city.hp = 0;
	city.fallenAt = time;
	// Ends only this guild's fights, as won. The other guilds go on with their own cities.
	endFights(world, true, guild_id);
	if (const Guild* const guild = world.of<Guilds>().withId(guild_id)) {
		announce(world, time,
		         isFirst ? EMAlertType::FIRST_DESTORY_CHANGAN_CITY_GUILD
		                 : EMAlertType::SUCCESS_DESTORY_CHANGAN_CITY_GUILD,
		         guild->name);
	}
}

// About what a player of this strength does to a city.
int damageInSecond(const Player& player)
{
	constexpr int strength = 150;
	// A fight value of 3000 gives 1 + 20 = 21 points a second. The 1 lets even the weakest lord do
	// something.
	return 1 + player.fightValue() / strength;
}

double boostOf(const City& city)
{
	// Each step adds the same percentage of the basic strength; the steps don't multiply each
	// other. Dividing by 100.0 keeps the fraction.
	return 1 + PubDesignGlobal::CHAOS_BUY_PRO_RATE * city.promoteTimes / 100.0;
}

// Counts what players without a client have done until now.
void storm(World& world)
{
	CapitalSiege& siege = world.of<CapitalSiege>();
	// After a long pause only the time until the end of the siege counts, and if the clock has
	// gone back, nothing is counted.
	const std::int64_t now = std::clamp(world.server.now(), siege.stormed, siege.ends());
	const std::int64_t before = std::exchange(siege.stormed, now);
	for (auto& [guild_id, city] : siege.cities) {
		const double boost = boostOf(city);
		double rate = 0;
		for (const auto& [user_id, attacker] : siege.attackers) {
			rate += attacker.guild_id == guild_id ? attacker.rate * boost : 0;
		}
		// Nothing to do for a fallen city or one without computed attackers. It also keeps the
		// division below from meeting a rate of zero.
		if (city.hp <= 0 || rate <= 0) {
			continue;
		}
		// The full seconds until the city falls. With 1000 points and a rate of 300 these are 4;
		// if 10 seconds have passed, only 4 of them count.
		const double enough = std::ceil(city.hp / rate);
		const double seconds = std::min<double>(siege.stormed - before, enough);
		for (auto& [user_id, attacker] : siege.attackers) {
			// Each attacker is credited with his own share over the same seconds, in whole points.
			attacker.damage += attacker.guild_id == guild_id ? std::floor(attacker.rate * boost * seconds) : 0;
		}
		// Rounded up so that a city that still stands keeps at least one point, because zero means
		// fallen everywhere else.
		city.hp = std::ceil(std::max(0.0, city.hp - rate * seconds));
		if (seconds == enough) {
			// The city falls at the computed second, not at the present one. So after the program
			// was closed, guilds are still ranked by how fast they were.
			fall(world, guild_id, before + static_cast<std::int64_t>(enough));
		}
	}
}

void tellFighters(World& world)
{
	CapitalSiege& siege = world.of<CapitalSiege>();
	for (auto& [user_id, attacker] : siege.attackers) {
		if (attacker.isFighting) {
			Player& player = *world.server.players.withId(user_id);
			// Who loses his connection has to begin another fight.
			attacker.isFighting = player.online();
			player.push("pushSynFightSceneBattleInfo", {siege.cities[attacker.guild_id].hp, siege.maxHp});
		}
	}
}

// The yuanbao for everybody who has fought for the guild at this place.
int prizeOf(int place)
{
	constexpr struct {
		int lastPlace;
		int money;
	} prizes[] = {{1, 60}, {2, 50}, {3, 40}, {longestShortList, 30}};
	constexpr int others = 20;
	// The first row that reaches the place applies, so the rows must stay in rising order. Place 1
	// brings 60 and place 3 brings 40; beyond the last row it is the 20 for all others.
	const auto* const prize = std::ranges::find_if(prizes, [=](const auto& each) { return place <= each.lastPlace; });
	return prize == std::end(prizes) ? others : prize->money;
}

void reward(World& world)
{
	const CapitalSiege& siege = world.of<CapitalSiege>();
	const std::vector<int> guilds = rankedGuilds(siege);
	for (const auto& [user_id, attacker] : siege.attackers) {
		constexpr int coinsPerLevel = 1000;
		Player& player = *world.server.players.withId(user_id);
		// Being present isn't enough: without any damage there is no mail. Lords without a client
		// get none either.
		if (player.hasClient() && attacker.damage > 0) {
			sendReward(player, EMReward::BATTLE_CHANGAN_RANK,
			           {{.em_properties = EMProperties::COIN, .count = coinsPerLevel * player.level},
			            {.em_properties = EMProperties::MONEY, .count = prizeOf(placeOf(guilds, attacker.guild_id))}});
		}
	}
}

void begin(World& world)
{
	CapitalSiege& siege = world.of<CapitalSiege>();
	siege.em_activitystage = EMActivitystage::RUNNING;
	// The planned begin, not now: if the program opens in the middle of a siege, the first storm
	// also counts the minutes already gone.
	siege.stormed = siege.begins;
	world.push("pushSynActivityStatus", statusPush(world));
	announce(world, siege.begins, EMAlertType::GUILDFIGHT_CHANGAN_START);
}

void finish(World& world)
{
	CapitalSiege& siege = world.of<CapitalSiege>();
	// Comes first because the records and the status pushed below are read from this stage.
	siege.em_activitystage = EMActivitystage::ENDING;
	world.of<ShortList>().guilds = rankedGuilds(siege);
	// Whoever still fights now has not broken his city; those whose city fell were told of their
	// success in fall.
	endFights(world, false);
	tellSquare(world);
	world.push("pushSynActivityStatus", statusPush(world));
	announce(world, siege.ends(), EMAlertType::GUILDFIGHT_CHANGAN_END);
	reward(world);
	// Comes last, because tellSquare above reaches only those who still stand in the square.
	emptySquare(world, square, siege.ends());
}

void pass(World& world)
{
	const CapitalSiege& siege = world.of<CapitalSiege>();
	if (!siege.isOn()) {
		return;
	}
	// These steps don't exclude each other. If the program was closed all evening, a single call
	// begins the siege, counts its whole length and finishes it.
	if (!siege.isRunning() && siege.begins <= world.server.now()) {
		begin(world);
	}
	if (siege.isRunning()) {
		storm(world);
		tellFighters(world);
		if (siege.ends() <= world.server.now()) {
			// finish has already told the square, so the call below is left out.
			return finish(world);
		}
	}
	tellSquare(world);
}

// The strongest guild needs most of the time for its city, if all members fight.
double cityHp(const World& world)
{
	constexpr double share = 0.7;
	double best = 0;
	for (const Guild& guild : world.of<Guilds>().all) {
		double rate = 0;
		for (const Player* member : membersOf(world, guild.id)) {
			rate += damageInSecond(*member);
		}
		best = std::max(best, rate);
	}
	// If the strongest guild does 500 points a second in all, every city gets 500 times 70 percent
	// of the duration. Without any guilds it is still 1, since records divide by this and zero
	// would mean a fallen city.
	return std::max(1.0, std::ceil(share * duration * best));
}

// Gives a guild its city. Its members without a client come, and do better in some weeks than in others.
void admit(World& world, int guild_id)
{
	CapitalSiege& siege = world.of<CapitalSiege>();
	siege.cities[guild_id].hp = siege.maxHp;
	for (Player* member : membersOf(world, guild_id)) {
		// Replaces any earlier entry, so whatever was noted for the member before his guild got
		// its city is gone.
		Attacker& attacker = siege.attackers[member->id] = {.guild_id = guild_id};
		if (comesToWar(*member)) {
			// Rolled once per siege for each lord. With 21 points a second and a form of 0.9, his
			// rate becomes 18.9, rounded up to 19.
			const double form = 0.9 + 0.2 * world.server.dice.real();
			attacker.rate = static_cast<int>(std::ceil(form * damageInSecond(*member)));
			enterSquare(*member, square);
		}
	}
}

bool open(World& world, std::int64_t begins)
{
	CapitalSiege& siege = world.of<CapitalSiege>();
	// A second siege can't be laid over one that is still announced or running; the caller learns
	// it from the result.
	if (siege.isOn()) {
		return false;
	}
	// Wipes the cities and the damage of the last siege. Only planned is carried over, as it
	// remembers which Tuesday has had its siege.
	siege = {.begins = begins, .em_activitystage = EMActivitystage::COUNTDOWN, .planned = siege.planned};
	// Must be set before the guilds are admitted, because admit copies it into each city.
	siege.maxHp = cityHp(world);
	// Also before admitting, which puts the members without a client into the square.
	emptySquare(world, square, begins);
	for (const Guild& guild : world.of<Guilds>().all) {
		admit(world, guild.id);
	}
	world.push("pushSynActivityStatus", statusPush(world));
	return true;
}

// After a wrong clock. Whoever has fought is paid; a siege that has only been announced is dropped.
void endWrongSiege(World& world)
{
	CapitalSiege& siege = world.of<CapitalSiege>();
	if (siege.isRunning()) {
		// Runs the siege to its regular end, with ranking and rewards.
		return endCapitalSiege(world);
	}
	// Back to the initial state, where begins is 0 and enter answers that there is no siege.
	siege = {.planned = siege.planned};
	world.push("pushSynActivityStatus", statusPush(world));
}

// Requests

// For a minute after the end, players still come back from their fights.
Reply enter(Player& player)
{
	CapitalSiege& siege = player.world.of<CapitalSiege>();
	if (siege.begins == 0) {
		return EMError::GUILD_BATTLE_ACTIVITE_END;
	}
	if (player.guild_id == 0) {
		return EMError::GUILD_NOT_MEMBER;
	}
	// After the end, only members of guilds that had a city get in. This also keeps the admission
	// below from giving out cities when the siege is over.
	if (!siege.isOn() && (player.server.now() > siege.ends() + minute || !siege.cityOf(player))) {
		return EMError::GUILD_BATTLE_CITY_FINALIST_HINT;
	}
	if (hasJoinedToday(player)) {
		return EMError::GUILD_TODAY_JOIN_NOT_TO_PLAY_ACTIVITY;
	}
	if (!siege.cityOf(player)) {
		// The guild was founded after the opening.
		admit(player.world, player.guild_id);
	}
	// A lord who was in no guild at the opening, or in another one, has an entry without the right
	// guild, and his damage has to count for this one.
	siege.attackers[player.id].guild_id = player.guild_id;
	// Before the record is made, so that he is already among the members it counts in the square.
	enterSquare(player, square);
	return {{"basicInfo", siegeRecord(player)}};
}

Reply enterFight(Player& player)
{
	CapitalSiege& siege = player.world.of<CapitalSiege>();
	const City* const city = siege.cityOf(player);
	// The countdown isn't enough here: a city can be entered beforehand, but fought only while the
	// siege is running.
	if (!siege.isRunning() || !city || hasJoinedToday(player)) {
		return EMError::GUILD_BATTLE_ACTIVITE_END;
	}
	if (city->hp <= 0) {
		return EMError::GUILD_BATTLE_CITY_BREAK;
	}
	Attacker& attacker = siege.attackers[player.id];
	if (attacker.readyAt > player.server.now()) {
		return EMError::GUILD_BATTLE_CITY_DEAD_CD;
	}
	attacker.isFighting = true;
	// From now on he gets the messages for fighters instead of those for the square.
	leaveSquare(player, square);
	return {{"leftCityHP", city->hp}, {"promoteTime", city->promoteTimes}};
}

void leaveFight(Player& player, bool defeated)
{
	Attacker& attacker = player.world.of<CapitalSiege>().attackers[player.id];
	// The fight ends in any case, but only a defeat in a fight that was still going on brings the
	// wait. If the city fell in the meantime, the flag is already cleared and a late report costs
	// him nothing.
	if (std::exchange(attacker.isFighting, false) && defeated) {
		attacker.readyAt = player.server.now() + PubDesignGlobal::GUILD_FIGHT_FAILED_CD_TIME;
	}
}

// Reduces the damage that a client reports to what is possible. After a lost connection, a report covers a longer time.
double possibleDamage(const Player& player, const City& city, Attacker& attacker, double reported)
{
	constexpr double luck = 5; // how much more than usual a lord can do
	// With 21 points a second and no boost, this allows 105.
	const double inSecond = luck * damageInSecond(player) * boostOf(city);
	const auto now = static_cast<double>(player.server.now());
	// Time is the budget. At least part of the last minute may be unused, but no more than that
	// minute is made up for; and begin can't pass now + 1, so the remaining time isn't negative.
	const double begin = std::clamp(attacker.busyUntil, now - minute, now + 1);
	// At 105 a second, a first report may bring up to 105 * 61 = 6405 points. It also can't exceed
	// what is left of the city, so the points end exactly at zero.
	const double damage = std::min({reported, city.hp, std::ceil(inSecond * (now + 1 - begin))});
	// A report of 1050 uses up ten seconds. Another one in the same second then has 51 left, so
	// splitting the damage into many reports gains nothing.
	attacker.busyUntil = begin + damage / inSecond;
	return damage;
}

void hurt(Player& player, double damage)
{
	CapitalSiege& siege = player.world.of<CapitalSiege>();
	Attacker& attacker = siege.attackers[player.id];
	City* const city = siege.cityOf(player);
	// Written as a negation so that a damage that is not a number is turned away too, which damage
	// <= 0 would let through.
	if (!siege.isRunning() || !attacker.isFighting || !city || !(damage > 0)) {
		return;
	}
	const double done = possibleDamage(player, *city, attacker, std::ceil(damage));
	attacker.damage += done;
	city->hp -= done;
	if (city->hp <= 0) {
		fall(player.world, player.guild_id, player.server.now());
	}
}

Reply endCooldown(Player& player)
{
	Attacker& attacker = player.world.of<CapitalSiege>().attackers[player.id];
	// If the wait is already over there is nothing to pay, but the client still gets its new
	// record.
	if (attacker.readyAt > player.server.now()) {
		const Goods price{{.em_properties = EMProperties::MONEY, .count = PubDesignGlobal::CLEAR_FAILED_CD_TIME_MONEY}};
		if (const int refusal = player.trade(price)) {
			return refusal;
		}
	}
	attacker.readyAt = 0;
	player.push("pushSynPreSceneBattleInfo", {siegeRecord(player)});
	return {};
}

// The stronger attacks are for the whole guild.
Reply buyBonus(Player& player, int choice)
{
	// The client sends the number of the offer: choice 1 buys one step and choice 2 buys five.
	static constexpr int offers[] = {1, 5};
	CapitalSiege& siege = player.world.of<CapitalSiege>();
	City* const city = siege.cityOf(player);
	// Can be bought during the countdown already, so the guild may start with stronger attacks.
	if (!siege.isOn() || !city) {
		return EMError::GUILD_BATTLE_ACTIVITE_END;
	}
	if (city->hp <= 0) {
		return EMError::GUILD_BATTLE_CITY_BREAK;
	}
	if (choice < 1 || choice > std::ssize(offers)) {
		return EMError::INDEX_OUT_OF_RANGE;
	}
	const int steps = offers[choice - 1];
	const int price = static_cast<int>(Utils::siegeBoostPrice(steps));
	if (const int refusal = player.trade({{.em_properties = EMProperties::MONEY, .count = price}})) {
		return refusal;
	}
	city->promoteTimes += steps;
	player.pushChanges();
	// The steps belong to the city, so the records of all members in the square have changed, not
	// just the buyer's.
	tellSquare(player.world);
	announceTo(player.world, player.server.now(), player.guild_id, EMAlertType::BUY_GUILD_PROMOTE, player.name, steps);
	return {{"promoteTimes", city->promoteTimes}};
}

// The guilds that play for the city king: records BattleCityFinalistVO.
Reply finalists(Player& player)
{
	Value guilds = Value::list();
	for (const int guild_id : shortList(player.world)) {
		if (const Guild* const guild = player.world.of<Guilds>().withId(guild_id)) {
			const Player& president = presidentOf(player.world, *guild);
			// The rank comes from the list built so far. If a guild no longer exists, the next
			// ones move up and leave no gap.
			guilds.append(Value::record({{"rank", guilds.size() + 1},
			                             {"guildId", guild_id},
			                             {"guildName", guild->name},
			                             {"adminId", president.id},
			                             {"adminName", president.name}}));
		}
	}
	return {{"finalist", guilds}};
}

const Feature capitalSiege([](Answers& answer) {
	answer.eachSecond([](World& world) {
		constexpr int tuesday = 2;
		CapitalSiege& siege = world.of<CapitalSiege>();
		// Comes before the weekly opening, because open refuses as long as a siege is on; one from
		// a wrong clock would block the right one.
		if (siege.isOn() && world.server.isFromWrongClock(siege.begins)) {
			endWrongSiege(world);
		}
		openWeekly(world, tuesday, siege.planned, siege.begins, open);
		// Runs after the opening, so a siege whose begin has already passed starts within the same
		// second.
		pass(world);
	});
	answer("queryBattleChanganStatus",
	       [](Player& player) { player.push("pushSynActivityStatus", statusPush(player.world)); });
	answer("enterBattleChanganPreScene", enter);
	answer("leaveBattleChanganPreScene", [](Player& player) { leaveSquare(player, square); });
	answer("searchGuildPromote", [](Player& player) {
		const City* const city = player.world.of<CapitalSiege>().cityOf(player);
		return Reply{{"promoteTimes", city ? city->promoteTimes : 0}};
	});
	answer("buyGuildPromote", buyBonus);
	answer("queryBattleGuildRank", guildRanks);
	answer("queryBattleGuildMembersRank", memberRanks);
	answer("enterBattleFightScene", enterFight);
	answer("leaveBattleFightScene", leaveFight);
	answer("hurtCityDamage", hurt);
	answer("queryGuildMemberInSceneInfos", [](Player& player) {
		return Reply{{"memberVos", attendanceRecords(player.world, player.guild_id, square)}};
	});
	answer("clearDeadCDLimit", endCooldown);
	answer("queryBattleCityFinalist", finalists);
});

} // namespace

bool openCapitalSiege(World& world, int minutes)
{
	return open(world, world.server.now() + minutes * minute);
}

void endCapitalSiege(World& world)
{
	CapitalSiege& siege = world.of<CapitalSiege>();
	// Zero if nothing is on, and then the shifts below change nothing and pass returns at once.
	// During a countdown it covers the waiting time and the whole fight.
	const std::int64_t rest = siege.isOn() ? std::max<std::int64_t>(siege.ends() - world.server.now(), 0) : 0;
	// Instead of jumping to the end, the siege is moved into the past until it ends exactly now.
	// With 1200 seconds left, it then began 1200 seconds earlier.
	siege.begins -= rest;
	// Moved by the same amount, so the next storm counts the skipped seconds for the lords without
	// a client, as if they had fought on.
	siege.stormed -= rest;
	for (auto& [guild_id, city] : siege.cities) {
		// Cities that have fallen move along, which keeps their times since the begin and their
		// order in the ranking. The 0 of a standing city must stay 0.
		city.fallenAt -= city.fallenAt > 0 ? rest : 0;
	}
	// The end is due now, so this call counts the rest and finishes the siege without waiting for
	// the next second.
	pass(world);
}

bool isCapitalSiegeOn(const World& world)
{
	return world.of<CapitalSiege>().isOn();
}

} // namespace practice
