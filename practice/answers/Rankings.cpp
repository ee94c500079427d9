/*
 * Answers the requests for rankings and for the details of another player. Most rankings give
 * listed a function that counts and one that builds a row; placesOf counts and sorts the players
 * of the world anew for each request, and listed turns the best of them into rows. The rankings of
 * guilds and of the damage to the beast build their rows themselves, because they don't rank the
 * players of the whole world. Two jobs that run each second prepare values: the daily tasks of the
 * players without a client, and the fight values.
 */
#include "practice/answers/Rankings.h"

#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Guilds.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"
#include "practice/answers/Arena.h"
#include "practice/answers/DailyTasks.h"
#include "vtk/packed/RankBeauty.h"

#include <algorithm>
#include <functional>
#include <ranges>
#include <utility>
#include <vector>

using engine::Value;

namespace practice {

namespace {

Value calledBeauties(const PlayerRecord& player)
{
	std::vector<packed::RankBeauty> called;
	for (const packed::Beauty& beauty : player.beauty) {
		if (beauty.called) {
			called.push_back({beauty.id, beauty.lingerTimes, beauty.em_heroQuality});
		}
	}
	return pack(called);
}

// A player with all that others may see of him.
Reply detailsOf(Player& player, int user_id)
{
	Player* const other = player.server.players.withId(user_id);
	// Players of another world are refused just like unknown ids.
	if (!other || &other->world != &player.world) {
		return EMError::PARAM_ERROR;
	}
	Value details = snapshotOf(*other);
	details.set("user_beautyData", calledBeauties(*other));
	details.set("user_heroRingHeroId", other->usedheroFashion);
	details.set("user_fightValue", other->fightValue());
	details.set("gcldCityCount", other->gcldCityCount);
	details.set("sportRank", rankInArena(*other));
	const Guild* const guild = guildOf(*other);
	details.set("guildName", guild ? guild->name : "");
	return {{"rankUserVO", details}};
}

Reply byFightValue(Player& player)
{
	const auto row = [](const Place& place) {
		return Value::record({{"userId", place.player->id},
		                      {"userName", place.player->name},
		                      {"userLevel", place.player->level},
		                      {"userFightValue", place.count}});
	};
	// The row takes the fight value from place.count, so it shows the very number that decided the
	// order.
	return listed(player, {[](const Player& each) { return each.fightValue(); }, row, "myRank", "fightValueRankList"});
}

// The one with whom the player has lingered most. Null if there is none.
const packed::Beauty* favouriteOf(const Player& player)
{
	// The pair compares lingerTimes first, and the quality only breaks a tie: (5, 3) beats (5, 2),
	// but (6, 1) beats both. If both are equal, the earlier beauty in the list wins.
	const auto favourite = std::ranges::max_element(player.beauty, {}, [](const packed::Beauty& beauty) {
		return std::pair(beauty.lingerTimes, beauty.em_heroQuality);
	});
	return favourite == player.beauty.end() ? nullptr : &*favourite;
}

Reply byBeauty(Player& player)
{
	const auto count = [](const Player& each) {
		const packed::Beauty* const favourite = favouriteOf(each);
		return favourite ? favourite->lingerTimes : 0;
	};
	const auto row = [](const Place& place) {
		// The favourite can't be null here: without one the count is 0, and placesOf leaves such
		// players out.
		const packed::Beauty& favourite = *favouriteOf(*place.player);
		return Value::record({{"userId", place.player->id},
		                      {"userName", place.player->name},
		                      {"beautyId", favourite.id},
		                      {"beautyQuality", favourite.em_heroQuality},
		                      {"fuckTimes", place.count}});
	};
	return listed(player, {count, row, "myRank", "beautyRankList"});
}

// The halls of the hero temple in which the player has awakened all relations.
int completeHalls(const Player& player)
{
	// A hall counts if the id of each of its relations is found in hero_style; a single missing
	// one excludes it. A hall without relations would count as complete.
	return static_cast<int>(std::ranges::count_if(player.design().getAllStyles(), [&player](const auto& hall) {
		return std::ranges::all_of(hall->relations, [&player](const auto& relation) {
			return std::ranges::count(player.hero_style, relation->id, &packed::Id::id) > 0;
		});
	}));
}

Reply byRelations(Player& player)
{
	const auto row = [](const Place& place) {
		return Value::record({{"userId", place.player->id},
		                      {"userName", place.player->name},
		                      {"activeNum", place.count},
		                      {"godNum", completeHalls(*place.player)}});
	};
	// The number of awakened relations decides the order. The complete halls are merely shown, so
	// a player with more of them can still stand lower.
	return listed(player, {[](const Player& each) { return each.hero_style.size(); }, row});
}

Reply byCities(Player& player)
{
	const auto row = [](const Place& place) {
		return Value::record(
		    {{"userId", place.player->id}, {"userName", place.player->name}, {"cityNum", place.count}});
	};
	// The siege raises gcldCityCount only when a higher city is taken, and its daily reset leaves
	// it alone. So this ranks the best siege so far, not today's.
	return listed(player, {[](const Player& each) { return each.gcldCityCount; }, row});
}

Reply byActivity(Player& player)
{
	const auto row = [](const Place& place) {
		return Value::record({{"userId", place.player->id},
		                      {"userName", place.player->name},
		                      {"level", place.player->level},
		                      {"score", place.count}});
	};
	return listed(player, {activityOf, row});
}

Reply byGuild(Player& player)
{
	const std::vector<const Guild*> guilds = player.world.of<Guilds>().ranked();
	// Searched in the whole list before it is cut, so a guild in place 130 learns its rank though
	// its row isn't sent. The rank is 0 if the player's guild isn't found.
	const auto own = std::ranges::find(guilds, player.guild_id, &Guild::id);
	Value rows = Value::list();
	for (const Guild* guild : guilds | std::views::take(longestRanking)) {
		const std::vector<Player*> members = membersOf(player.world, guild->id);
		// Relies on membersOf putting the president first and on each ranked guild having at least
		// one member.
		const Player& president = *members.front();
		rows.append(Value::record({{"guildLevel", guild->level()},
		                           {"guildName", guild->name},
		                           {"adminId", president.id},
		                           {"adminName", president.name},
		                           {"vitality", guild->vitality},
		                           {"roleType", president.em_roleType},
		                           {"usedFashion", pack(president.usedFashions)},
		                           {"memberNum", members.size()}}));
	}
	return {{"myGuildRank", own == guilds.end() ? 0 : own - guilds.begin() + 1}, {"rankDatas", rows}};
}

// The members of the player's guild and what they have done to its beast.
Reply byDamageToBeast(Player& player)
{
	std::vector<Player*> members = membersOf(player.world, player.guild_id);
	const auto damage = [](const Player* member) { return member->membership.totalHitPetAttack; };
	// Those without damage go before the sorting, so they get neither a row nor a place. The
	// asking player's rank then stays 0.
	std::erase_if(members, [&](const Player* member) { return damage(member) <= 0; });
	std::ranges::stable_sort(members, std::greater(), damage);
	int mine = 0;
	Value rows = Value::list();
	for (const Player* member : members) {
		rows.append(Value::record({{"userId", member->id},
		                           {"userName", member->name},
		                           {"hurt", damage(member)},
		                           {"roleType", member->em_roleType},
		                           {"usedFashion", pack(member->usedFashions)}}));
		// The row has just been appended, so the size of the list is the member's place, counted
		// from 1.
		mine = member == &player ? static_cast<int>(rows.size()) : mine;
	}
	return {{"myRank", mine}, {"rankDatas", rows}};
}

// The game day for which the players without a client have done their tasks.
struct NeighboursDay {
	std::int64_t ends = 0;
};

void doDailyTasks(World& world)
{
	// Stores the new end of the day and compares the old one in a single step. The first call in a
	// new day finds a difference and goes on; the later ones return here. The initial 0 makes the
	// very first call go on, too.
	if (std::exchange(world.of<NeighboursDay>().ends, world.dayEnds()) == world.dayEnds()) {
		return;
	}
	for (Player* const player : world.neighbours()) {
		engine::Random dice;
		// The seed depends only on the player and the day, so a second run on the same day would
		// draw the same numbers, while neighbours with different ids differ from each other.
		dice.seed(player->id + world.dayEnds());
		for (const auto& task : player->design().getAllDailyMissions()) {
			// The higher the level, the more kinds of tasks are open.
			if (task->sort_id <= player->level / 3) {
				// The division rounds down: at level 20, the tasks up to sort_id 6 are open. The
				// draw reaches from 0 to the full number of the task.
				player->count(task->emDailyMission, dice.whole(0, task->maxCount));
			}
		}
	}
}

// Computes the fight values little by little, because those of all players together take longer than a frame.
void updateFightValues(World& world)
{
	// A player's turn comes when the time has the same remainder as his id: id 65 is computed at
	// times that leave 5, thus once in thirty seconds. The result is dropped here, so the call
	// helps only as far as fightValue remembers it.
	constexpr int parts = 30;
	for (const Player* player : world.players()) {
		if (player->id % parts == world.server.now() % parts) {
			player->fightValue();
		}
	}
}

const Feature rankings([](Answers& answer) {
	answer.eachSecond(doDailyTasks);
	answer.eachSecond(updateFightValues);
	answer("getUserDetailedMessage", detailsOf);
	answer("findFightValueRank", byFightValue);
	answer("findBeautyRank", byBeauty);
	answer("findGodRank", byRelations);
	answer("findGCLDRank", byCities);
	answer("findDailyActiveRank", byActivity);
	answer("findGuildRank", byGuild);
	answer("findHurtPetRank", byDamageToBeast);
});

} // namespace

std::vector<Place> placesOf(const World& world, Count count)
{
	std::vector<Place> places;
	for (Player* player : world.players()) {
		if (const int reached = count(*player); reached > 0) {
			places.push_back({player, reached});
		}
	}
	// The sort is stable, so players with equal counts keep their order in world.players() and get
	// different places.
	std::ranges::stable_sort(places, std::greater(), &Place::count);
	return places;
}

Reply listed(const Player& player, const Ranking& ranking)
{
	const std::vector<Place> places = placesOf(player.world, ranking.count);
	// The place comes from all ranked players, not just from those whose rows are sent: the player
	// in place 140 gets 140, and one with a count of 0 gets 0.
	const auto own = std::ranges::find(places, &player, &Place::player);
	Value rows = Value::list();
	for (std::size_t i = 0; i < std::min(longestRanking, places.size()); ++i) {
		rows.append(ranking.row(places[i]));
	}
	return {{ranking.rank, own == places.end() ? 0 : own - places.begin() + 1}, {ranking.rows, rows}};
}

} // namespace practice
