/*
 * Sends caravans on tour and shows them on the map. A player's request passes the checks in start
 * and pays there, then startTour lets setOut build the tour with all its road events drawn in
 * advance, so that its state later follows from the clock alone. The tours of a world lie in one
 * shared list. Looking at the map goes through toursOf, which first drops what is over and then
 * fills the roads with caravans of lords without a client.
 */
#include "practice/answers/Tours.h"

#include "kq/rules/Quality.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"
#include "practice/answers/Activities.h"
#include "practice/answers/Exploration.h"
#include "practice/answers/TourTeams.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMCountry.h"
#include "vtk/em/EMFavorAddVal.h"
#include "vtk/em/EMFavorSubVal.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMSearchEventType.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/Id.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <cstdlib>

using engine::Value;

namespace practice {

namespace {

using Event = EMSearchEventType;
using Design = PubDesignGlobal;

// A country on the way. Each is known for something, and who stays there meets more of it.
struct Land {
	int em_country;
	// How often its events happen, in percent.
	struct Chance {
		int em_searchEventType;
		int percent;
	};
	std::array<Chance, 6> chances;
};

// The percents of each country must add up to 100, as in QUN with 55 + 10 + 5 + 25 + 3 + 2,
// because drawEvent relies on finding an event for whatever it rolls.
constexpr std::array<Land, 4> lands{{
    {EMCountry::QUN,
     {{{Event::FATE_EVENT, 55},
       {Event::HELP_REFUGEE_EVENT, 10},
       {Event::MEET_GOOD_DAY_EVENT, 5},
       {Event::MEET_ROB_EVENT, 25},
       {Event::MEET_DISASTER_EVENT, 3},
       {Event::MEET_COLD_EVENT, 2}}}},
    {EMCountry::WU,
     {{{Event::FATE_EVENT, 10},
       {Event::HELP_REFUGEE_EVENT, 60},
       {Event::MEET_GOOD_DAY_EVENT, 10},
       {Event::MEET_ROB_EVENT, 5},
       {Event::MEET_DISASTER_EVENT, 10},
       {Event::MEET_COLD_EVENT, 5}}}},
    {EMCountry::SHU,
     {{{Event::FATE_EVENT, 10},
       {Event::HELP_REFUGEE_EVENT, 10},
       {Event::MEET_GOOD_DAY_EVENT, 60},
       {Event::MEET_ROB_EVENT, 5},
       {Event::MEET_DISASTER_EVENT, 5},
       {Event::MEET_COLD_EVENT, 10}}}},
    {EMCountry::WEI,
     {{{Event::FATE_EVENT, 50},
       {Event::HELP_REFUGEE_EVENT, 15},
       {Event::MEET_GOOD_DAY_EVENT, 15},
       {Event::MEET_ROB_EVENT, 5},
       {Event::MEET_DISASTER_EVENT, 10},
       {Event::MEET_COLD_EVENT, 5}}}},
}};

int drawEvent(int em_country, engine::Random& dice)
{
	const Land& land = *std::ranges::find(lands, em_country, &Land::em_country);
	// Each chance is taken off the roll until nothing is left. In QUN a roll up to 55 is a
	// FATE_EVENT. A roll of 60 leaves 5 after it, which the next 10 use up, so it gives
	// HELP_REFUGEE_EVENT.
	auto left = dice.whole(1, 100);
	const auto drawn = std::ranges::find_if(
	    land.chances, [&left](const Land::Chance& chance) { return (left -= chance.percent) <= 0; });
	return drawn->em_searchEventType;
}

// What an event changes. Tours that earn more also meet with more.
int amountOf(int em_searchEventType, int coins)
{
	switch (em_searchEventType) {
	// Multiplying before dividing keeps the integer division from losing too much: 150 coins give
	// 10, where 150 / 100 * 7 would give 7.
	case Event::FATE_EVENT: return coins * 7 / 100;
	// This is 1 for a common tour and 2 for a common tour with doubled reward.
	case Event::HELP_REFUGEE_EVENT: return coins / Design::SEARCH_COMMEN_COIN_POOL_NUM;
	case Event::MEET_GOOD_DAY_EVENT: return EMFavorAddVal::GOOD_TIME;
	case Event::MEET_ROB_EVENT: return coins * 5 / 100;
	case Event::MEET_DISASTER_EVENT: return coins * 3 / 100;
	default: return EMFavorSubVal::CATCH_COLD;
	}
}

void drawEvents(Tour& tour, engine::Random& dice)
{
	constexpr int pause = Journey::legTime / 2;
	const Journey journey = tour.journey();
	for (std::int64_t from = tour.begins; from < journey.ends; from += pause) {
		// One event falls into each half leg and never on its borders, so the list is in order of
		// time. The country is the one where the caravan will be at that moment.
		const std::int64_t time = from + dice.whole(1, pause - 1);
		const int country = journey.country(time);
		const int event = drawEvent(country, dice);
		tour.events.push_back(
		    {.time = time, .em_country = country, .em_searchEventType = event, .amount = amountOf(event, tour.coins)});
	}
}

// The lord fights with the heroes of the team.
TourGuard guardOf(const Player& lord, const TourTeam& team)
{
	// Works on a copy of the lord's record, so that his fight value can be computed with the
	// heroes and partners of the tour while his real battle team stays as it is.
	PlayerRecord record = lord;
	TourGuard guard{.lord = lord.id};
	for (std::size_t place = 0; place < guard.heroes.size(); ++place) {
		// An empty place, or a hero the lord doesn't have, becomes a default Hero.
		const auto hero = std::ranges::find(lord.heroes, team.mainHeroes[place], &packed::Hero::id);
		guard.heroes[place] = hero == lord.heroes.end() ? packed::Hero() : *hero;
	}
	record.usedHeroes = {guard.heroes[0], guard.heroes[1], guard.heroes[2]};
	record.affiliateHeros = {};
	for (const int partner : team.partners) {
		record.affiliateHeros.add({partner});
	}
	guard.fightValue = fightValueOf(record);
	return guard;
}

// The lord's battle team. His fight value is known already.
TourGuard battleTeamOf(const Player& lord)
{
	TourGuard guard{.lord = lord.id, .fightValue = lord.fightValue()};
	// Copies no more heroes than there are places. If the lord has fewer, the remaining places
	// keep default heroes.
	std::copy_n(lord.usedHeroes.begin(), std::min<int>(std::ssize(guard.heroes), lord.usedHeroes.size()),
	            guard.heroes.begin());
	return guard;
}

Tour& setOut(Player& owner, const TourTeam& members, const TourPlan& plan, std::int64_t begins)
{
	Tours& tours = owner.world.of<Tours>();
	const int times = isRunning(owner.server, EMActivity::SEARCH_DOUBLE_REWARD) ? 2 : 1;
	Tour tour{.id = ++tours.lastId,
	          .owner = owner.id,
	          .plan = plan,
	          .begins = begins,
	          .guard = owner.hasClient() ? guardOf(owner, members) : battleTeamOf(owner),
	          .coins =
	              times * (plan.isSenior ? Design::SEARCH_HIGH_COIN_POOL_NUM : Design::SEARCH_COMMEN_COIN_POOL_NUM)};
	for (std::size_t place = 0; place < tour.beauties.size(); ++place) {
		const auto beauty = std::ranges::find(owner.beauty, members.beauties[place], &packed::Beauty::id);
		if (beauty != owner.beauty.end()) {
			tour.beauties[place] = {beauty->id, beauty->em_heroQuality};
		}
	}
	// The companion defends with his battle team as it is now. The tour keeps copies, so later
	// changes to his heroes don't reach it.
	if (const Player* const companion = owner.server.players.withId(plan.companion)) {
		tour.companion = battleTeamOf(*companion);
	}
	tour.find = findings(owner).back();
	tour.find.count *= times;
	// The events depend on the start, the route and the coins, so all of these must be set before.
	drawEvents(tour, owner.server.dice);
	// The returned reference points into the vector and holds only until a tour is added or
	// removed.
	return tours.all.emplace_back(std::move(tour));
}

// The caravan as others see it on the map, a SearchTourSimpleVO.
Value onMap(const Tour& tour, std::int64_t now)
{
	std::vector<packed::Id> beauties;
	for (const packed::TravellingBeauty& beauty : tour.beauties) {
		beauties.push_back({beauty.id});
	}
	const Journey journey = tour.journey();
	return Value::record({{"tourId", tour.id},
	                      {"userId", tour.owner},
	                      {"beautys", pack(beauties)},
	                      {"teamQuality", tour.quality()},
	                      {"high", tour.plan.isSenior},
	                      {"onlyLine", tour.plan.route != 0},
	                      {"currentLine", journey.country(now)},
	                      {"leftTime", journey.timeLeftInCountry(now)}});
}

// A beauty leads the caravan, and at least one hero defends it.
bool isComplete(const Player& player, const TourTeam& team)
{
	const auto leader = std::ranges::find(player.beauty, team.beauties[0], &packed::Beauty::id);
	return leader != player.beauty.end() && leader->called && std::ranges::any_of(team.mainHeroes, [&player](int id) {
		       const auto hero = std::ranges::find(player.heroes, id, &packed::Hero::id);
		       return hero != player.heroes.end() && hero->owned;
	       });
}

// A team of somebody's first heroes and of some beauties who have joined him. It may lack either.
TourTeam anyTeam(const Player& lord, engine::Random& dice)
{
	TourTeam team;
	std::size_t chosen = 0;
	for (const packed::Beauty& beauty : lord.beauty) {
		// The first beauty who has joined leads without a roll. Each later one comes along with a
		// chance of 30 percent while a place is free.
		if (beauty.called && chosen < team.beauties.size() && (chosen == 0 || dice.real() < 0.3)) {
			team.beauties[chosen++] = beauty.id;
		}
	}
	std::ranges::transform(lord.usedHeroes, team.mainHeroes.begin(), &packed::Hero::id);
	std::ranges::transform(lord.affiliateHeros, team.partners.begin(), &packed::HeroId::id);
	return team;
}

// Lords without a client keep the roads busy, mostly those of the level of the player who looks. They seem to have set
// out at any time since the last look.
void sendNeighbours(Player& player, std::int64_t lastLook)
{
	constexpr int most = 24;
	World& world = player.world;
	// Stays below the full duration, so that no caravan is sent out that would have returned
	// already. It matters above all at the first look, when lastLook is still 0.
	constexpr std::int64_t longestAgo = Journey::duration * 9 / 10;
	const std::int64_t now = world.server.now();
	engine::Random& dice = world.server.dice;
	std::vector<Player*> atHome;
	int neighbours = 0;
	for (Player* const lord : world.neighbours()) {
		// The rolls in anyTeam concern only the beauties after the leader, so whether a lord
		// counts here doesn't depend on luck.
		if (isComplete(*lord, anyTeam(*lord, dice))) {
			++neighbours;
			// The plans made below leave the team number at its default of 1, so that is the one
			// to ask for.
			if (!isOnTour(*lord, 1)) {
				atHome.push_back(lord);
			}
		}
	}
	std::ranges::stable_sort(atHome, {},
	                         [&player](const Player* lord) { return std::abs(lord->level - player.level); });
	// Of 30 lords who can travel 20 should be away, of 60 only 24. This is less than their whole
	// number whenever there are some, so the loop below can't run out of lords at home.
	const int wanted = std::min(neighbours * 2 / 3, most);
	for (int away = neighbours - static_cast<int>(std::ssize(atHome)); away < wanted; ++away) {
		// Picks among the 48 who are closest in level, or among all if there are fewer.
		const auto chosen = atHome.begin() + dice.whole(0, std::min<std::int64_t>(2 * most, std::ssize(atHome)) - 1);
		Player& lord = **chosen;
		// He has to leave the list before the plan is made, or he could become his own companion.
		atHome.erase(chosen);
		const bool staysInCountry = dice.real() < 0.25;
		const bool isSenior = dice.real() < 0.25;
		const TourPlan plan{.isSenior = isSenior,
		                    .route = staysInCountry ? static_cast<int>(dice.whole(EMCountry::WEI, EMCountry::QUN)) : 0,
		                    .avoidsWar = dice.real() < 0.1,
		                    .companion = isSenior && !atHome.empty() ? atHome.front()->id : 0};
		// If the last look was 60 seconds ago, he set out between 0 and 60 seconds ago. This calls
		// setOut and not startTour, so planRobbery isn't run for these caravans.
		setOut(lord, anyTeam(lord, dice), plan, now - dice.whole(0, std::min(now - lastLook, longestAgo)));
	}
}

Reply showMap(Player& player)
{
	const std::int64_t now = player.server.now();
	Value own = Value::list();
	Value others = Value::list();
	for (const Tour& tour : toursOf(player).all) {
		// The player's own caravan stays listed after its return until it is collected, while
		// those of others vanish once they are finished.
		if (tour.owner == player.id && !tour.isCollected) {
			own.append(onMap(tour, now));
		} else if (tour.owner != player.id && !tour.journey().isFinished(now)) {
			others.append(onMap(tour, now));
		}
	}
	return {{"myTeams", own}, {"otherTeams", others}};
}

Goods priceOf(const TourPlan& plan)
{
	const TourPrice price = TourPrice::of(plan.isSenior, plan.avoidsWar, plan.route);
	return {{.em_properties = EMProperties::COIN, .count = price.coin},
	        {.em_properties = EMProperties::MONEY, .count = price.money}};
}

Reply start(Player& player, int senior, int team, int route, int avoidWar)
{
	TourTeams& teams = player.of<TourTeams>();
	const bool isRoute = route == 0 || EMCountry::constains(route);
	if (team < 1 || team > std::ssize(teams.all) || !isRoute) {
		return EMError::PARAM_ERROR;
	}
	const TourTeam& members = teams.all[team - 1];
	if (!isComplete(player, members)) {
		return EMError::SEARCH_START_NOT_ENOUGH_BEAUTY_OR_HERO;
	}
	if (player.searchTourNum >= PubDesign::SEARCH_TOUR_MAX_NUM) {
		return EMError::NOT_ENOUGH_FREE_TIMES;
	}
	if (isOnTour(player, team)) {
		return EMError::SEARCH_START_TEAM_IN_TOUR;
	}
	// A companion who has joined is taken along only on a senior tour.
	const TourPlan plan{.team = team,
	                    .isSenior = senior != 0,
	                    .route = route,
	                    .avoidsWar = avoidWar != 0,
	                    .companion = senior != 0 ? teams.companion : 0};
	// Paying comes after all the checks, so a refused tour costs nothing and doesn't count for the
	// day.
	if (const int refusal = player.trade(priceOf(plan))) {
		return refusal;
	}
	++player.searchTourNum;
	startTour(player, members, plan);
	return {};
}

const Feature tours([](Answers& answer) {
	answer.eachDay([](Player& player) { player.searchTourNum = 0; });
	answer("userStartToSearch", start);
	answer("querySearchTeamSimpleInfos", showMap);
});

} // namespace

int Tour::quality() const
{
	return Utils::getMainQuality(beauties[0].em_heroQuality);
}

Tours& toursOf(Player& player)
{
	constexpr std::int64_t reportsLast = 24 * 60 * 60;
	World& world = player.world;
	Tours& tours = world.of<Tours>();
	const std::int64_t now = world.server.now();
	// A collected tour of a player with a client stays until a day after its end. One of a lord
	// without a client goes as soon as it is finished, which must happen before sendNeighbours, so
	// that he counts as at home again.
	std::erase_if(tours.all, [&](const Tour& tour) {
		return world.server.players.withId(tour.owner)->hasClient()
		           ? tour.isCollected && tour.journey().ends + reportsLast < now
		           : tour.journey().isFinished(now);
	});
	// Notes the present look and passes on the time of the one before.
	sendNeighbours(player, std::exchange(tours.lastLook, now));
	return tours;
}

void startTour(Player& owner, const TourTeam& members, const TourPlan& plan)
{
	planRobbery(setOut(owner, members, plan, owner.server.now()), owner);
}

bool isOnTour(const Player& owner, int team)
{
	// Reads the list directly. Going through toursOf would never end, because sendNeighbours asks
	// this from within it.
	return std::ranges::any_of(owner.world.of<Tours>().all, [&](const Tour& tour) {
		return tour.owner == owner.id && tour.plan.team == team && !tour.isCollected;
	});
}

} // namespace practice
