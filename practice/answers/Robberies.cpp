/*
 * Lets lords rob the caravans of others. A player lists the tours on the road or inspects those of
 * one owner; rob then checks the chosen tour, takes the energy and calls attack, which draws the
 * winner and adds an event to the tour. These events are the shared memory: refusalToRob reads
 * them to limit the robberies and to keep a pause between attacks. planRobbery sends a lord
 * without a client through the same attack, with a time chosen within the journey.
 */
#include "kq/rules/Tours.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/Exploration.h"
#include "practice/answers/TourNews.h"
#include "practice/answers/Tours.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMSearchEventType.h"
#include "vtk/em/EMSearchTeamStatus.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <cstdlib>

using engine::Value;

namespace practice {

namespace {

constexpr int mostRobberies = 3;
constexpr int pauseBetweenAttacks = 60;

// Why the caravan can't be robbed now (EMError), or 0.
int refusalToRob(const Tour& tour, std::int64_t now)
{
	if (tour.journey().isFinished(now)) {
		return EMError::SEARCH_ROB_FAIL_FINISH_TOUR;
	}
	if (tour.plan.avoidsWar) {
		return EMError::SEARCH_ROB_FAIL_TOUR_ATTACK_OFF;
	}
	if (std::ranges::count_if(tour.events, &TourEvent::isRobbery) >= mostRobberies) {
		return EMError::SEARCH_ROB_FAIL_TOUR_PROTECT;
	}
	// planRobbery can enter attacks whose time is still to come; without the first comparison of
	// times they would block robbers long before they happen. An attack at time 1000 blocks from
	// 1000 to 1059.
	const bool wasJustAttacked = std::ranges::any_of(tour.events, [now](const TourEvent& event) {
		return event.robber && event.time <= now && now < event.time + pauseBetweenAttacks;
	});
	return wasJustAttacked ? EMError::SEARCH_ROB_FAIL_IN_ATTACK_CD : EMError::SUCCESS;
}

int statusOf(const Tour& tour, std::int64_t now)
{
	// Uses the same check as rob, so list and robbery follow the same rules. The pause after an
	// attack has no status of its own: such a caravan shows NO_STATUS, yet rob refuses it.
	switch (refusalToRob(tour, now)) {
	case EMError::SEARCH_ROB_FAIL_TOUR_ATTACK_OFF: return EMSearchTeamStatus::ATTACK_OFF_STATUS;
	case EMError::SEARCH_ROB_FAIL_TOUR_PROTECT: return EMSearchTeamStatus::PROTECT_STATUS;
	default: return EMSearchTeamStatus::NO_STATUS;
	}
}

std::vector<const Tour*> othersOnTheRoad(Player& player)
{
	// The pointers lead into the list of tours, so they mustn't be kept once that list may change.
	// The callers use them up within one request.
	std::vector<const Tour*> others;
	for (const Tour& tour : toursOf(player).all) {
		if (tour.owner != player.id && !tour.journey().isFinished(player.server.now())) {
			others.push_back(&tour);
		}
	}
	return others;
}

// The weakest come first.
Reply listOthers(Player& player)
{
	std::vector<const Tour*> others = othersOnTheRoad(player);
	std::ranges::stable_sort(others, {}, [](const Tour* tour) { return tour->strength(); });
	Value list = Value::list();
	for (const Tour* const tour : others) {
		list.append(Value::record({{"tourId", tour->id},
		                           {"userId", tour->owner},
		                           {"userName", player.server.players.withId(tour->owner)->name},
		                           {"teamQuality", tour->quality()},
		                           {"high", tour->plan.isSenior},
		                           {"fightValue", tour->strength()},
		                           {"attackType", statusOf(*tour, player.server.now())}}));
	}
	return {{"teamList", list}};
}

Reply inspect(Player& player, int owner)
{
	Value teams = Value::list();
	for (const Tour* const tour : othersOnTheRoad(player)) {
		if (tour->owner == owner) {
			// The keys are seen from the owner's side: myFightValue is the strength of his guard,
			// not that of the player who asks. An owner can have several tours here; if he has
			// none, the reply is an empty list and no error.
			teams.append(Value::record({{"tourId", tour->id},
			                            {"userId", owner},
			                            {"high", tour->plan.isSenior},
			                            {"myFightValue", tour->guard.fightValue},
			                            {"attackType", statusOf(*tour, player.server.now())},
			                            {"beautys", pack(tour->beauties)},
			                            {"mainHeros", pack(tour->guard.heroes)},
			                            {"friendFightValue", tour->companion.fightValue},
			                            {"friendMainHeros", pack(tour->companion.heroes)}}));
		}
	}
	return {{"teams", teams}};
}

// The coins of the caravan, and what a robber finds on the way to it.
Goods lootFor(Player& robber, int coins)
{
	constexpr int searches = 7;
	Goods loot{{.em_properties = EMProperties::COIN, .count = coins}};
	for (int search = 0; search < searches; ++search) {
		for (const packed::Item& found : findings(robber)) {
			// Equal things are merged, so that 2 and then 3 of the same item appear as one entry
			// of 5. The search starts afresh for each find, because push_back may move the
			// entries.
			const auto same = std::ranges::find_if(loot, [&found](const packed::Item& item) {
				return item.em_properties == found.em_properties && item.id == found.id;
			});
			if (same == loot.end()) {
				loot.push_back(found);
			} else {
				same->count += found.count;
			}
		}
	}
	return loot;
}

Reply rob(Player& player, int owner, int tourId)
{
	Tours& tours = toursOf(player);
	const auto tour = std::ranges::find(tours.all, tourId, &Tour::id);
	if (owner == player.id) {
		return EMError::PARAM_ERROR;
	}
	const std::int64_t now = player.server.now();
	// The iterator may be the end until this check has passed, so the comparison with end() must
	// come first. A tour that is unknown or belongs to someone else is reported as finished.
	const int refusal = tour == tours.all.end() || tour->owner != owner ? EMError::SEARCH_ROB_FAIL_FINISH_TOUR
	                                                                    : refusalToRob(*tour, now);
	if (refusal) {
		return refusal;
	}
	// The energy is paid before the dice decide, so a lost attack costs it, too. If the player
	// can't pay, the tour stays untouched.
	if (const int poverty =
	        player.trade({{.em_properties = EMProperties::ENERGY, .count = energyOfRobbery(tour->plan.isSenior)}})) {
		return poverty;
	}
	// attack returns 0 coins after a defeat, so the amount also tells whether the robbery has
	// succeeded.
	const int coins = attack(*tour, player, now);
	const Goods loot = coins > 0 ? lootFor(player, coins) : Goods();
	player.deliver(loot);
	return {{"robSuccess", coins > 0}, {"rewards", pack(loot)}};
}

const Feature robberies([](Answers& answer) {
	answer("querySearchTeamListView", listOthers);
	answer("queryUserDetailSearchTeams", inspect);
	answer("robSearchTeam", rob);
});

} // namespace

// Checks nothing itself; whether the tour may be robbed is up to the callers. The time needn't be
// the present.
int attack(Tour& tour, const Player& robber, std::int64_t time)
{
	const bool wins = robber.server.dice.real() < PubDesignGlobal::pvp_win_rate(robber.fightValue(), tour.strength());
	// Fifteen percent, rounded down: 298 of 1990 coins. tour.coins isn't changed here; the loss is
	// noted as the amount of the event.
	const int coins = wins ? tour.coins * 15 / 100 : 0;
	tour.events.push_back({.time = time,
	                       .em_country = tour.journey().country(time),
	                       .em_searchEventType = EMSearchEventType::MEET_ROB_EVENT,
	                       .robber = robber.id,
	                       .robberName = robber.name,
	                       .amount = coins});
	robber.server.players.withId(tour.owner)->of<TourNews>().attacks.push_back(time);
	return coins;
}

// Lords without a client rob, too: sometimes one of those who are as strong as the owner.
void planRobbery(Tour& tour, const Player& owner)
{
	constexpr double chance = 0.3;
	constexpr int alike = 8;
	engine::Random& dice = owner.server.dice;
	std::vector<Player*> robbers = owner.world.neighbours();
	// The check for an empty list also protects the draw below, which needs at least one robber.
	if (tour.plan.avoidsWar || robbers.empty() || dice.real() >= chance) {
		return;
	}
	std::ranges::stable_sort(robbers, {}, [&owner](const Player* lord) { return std::abs(lord->level - owner.level); });
	// After the sorting, the lords nearest to the owner's level stand in front. The draw includes
	// both bounds, hence the -1: of 20 lords it picks index 0 to 7, of 5 lords 0 to 4.
	const Player& robber = *robbers[dice.whole(0, std::min<std::int64_t>(alike, std::ssize(robbers)) - 1)];
	// Keeps the attack a full pause away from both the start and the end of the journey.
	attack(tour, robber, tour.begins + dice.whole(pauseBetweenAttacks, Journey::duration - pauseBetweenAttacks));
}

} // namespace practice
