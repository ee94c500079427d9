#include "practice/answers/Tours.h"

#include "kq/util/Quality.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"
#include "practice/answers/Activities.h"
#include "practice/answers/TourTeams.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMCountry.h"
#include "vtk/em/EMFavorAddVal.h"
#include "vtk/em/EMFavorSubVal.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMSearchEventType.h"
#include "vtk/packed/Id.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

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

constexpr std::array<Land, 4> journey{{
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
	const Land& land = *std::ranges::find(journey, em_country, &Land::em_country);
	auto left = dice.whole(1, 100);
	const auto drawn = std::ranges::find_if(
	    land.chances, [&left](const Land::Chance& chance) { return (left -= chance.percent) <= 0; });
	return drawn->em_searchEventType;
}

// What an event changes. Tours that earn more also meet with more.
int amountOf(int em_searchEventType, int coins)
{
	switch (em_searchEventType) {
	case Event::FATE_EVENT: return coins * 7 / 100;
	case Event::HELP_REFUGEE_EVENT: return coins / Design::SEARCH_COMMEN_COIN_POOL_NUM;
	case Event::MEET_GOOD_DAY_EVENT: return EMFavorAddVal::GOOD_TIME;
	case Event::MEET_ROB_EVENT: return coins * 5 / 100;
	case Event::MEET_DISASTER_EVENT: return coins * 3 / 100;
	default: return EMFavorSubVal::CATCH_COLD;
	}
}

void drawEvents(Tour& tour, engine::Random& dice)
{
	constexpr int pause = Tour::legTime / 2;
	for (std::int64_t from = tour.begins; from < tour.ends(); from += pause) {
		const std::int64_t time = from + dice.whole(1, pause - 1);
		const int country = tour.countryAt(time);
		const int event = drawEvent(country, dice);
		tour.events.push_back(
		    {.time = time, .em_country = country, .em_searchEventType = event, .amount = amountOf(event, tour.coins)});
	}
}

// The lord fights with the heroes of the team.
TourGuard guardOf(const Player& lord, const TourTeam& team)
{
	PlayerRecord record = lord;
	TourGuard guard{.lord = lord.id};
	for (std::size_t place = 0; place < guard.heroes.size(); ++place) {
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

TourGuard companionOf(const Player& lord)
{
	TourGuard guard{.lord = lord.id, .fightValue = lord.fightValue()};
	std::copy_n(lord.usedHeroes.begin(), std::min<int>(std::ssize(guard.heroes), lord.usedHeroes.size()),
	            guard.heroes.begin());
	return guard;
}

// The caravan as others see it on the map, a SearchTourSimpleVO.
Value onMap(const Tour& tour, std::int64_t now)
{
	std::vector<packed::Id> beauties;
	for (const packed::TravellingBeauty& beauty : tour.beauties) {
		beauties.push_back({beauty.id});
	}
	const auto left = static_cast<int>(std::max<std::int64_t>(tour.ends() - now, 0));
	const int legsAhead = tour.plan.route || left == 0 ? 0 : (left - 1) / Tour::legTime;
	return Value::record({{"tourId", tour.id},
	                      {"userId", tour.owner},
	                      {"beautys", pack(beauties)},
	                      {"teamQuality", Utils::getMainQuality(tour.beauties[0].em_heroQuality)},
	                      {"high", tour.plan.isSenior},
	                      {"onlyLine", tour.plan.route != 0},
	                      {"currentLine", tour.countryAt(now)},
	                      {"leftTime", left - legsAhead * Tour::legTime}});
}

Reply showMap(Player& player)
{
	const std::int64_t now = player.server.now();
	Value own = Value::list();
	Value others = Value::list();
	for (const Tour& tour : player.world.of<Tours>().all) {
		if (tour.owner == player.id && !tour.isCollected) {
			own.append(onMap(tour, now));
		} else if (tour.owner != player.id && tour.ends() > now) {
			others.append(onMap(tour, now));
		}
	}
	return {{"myTeams", own}, {"otherTeams", others}};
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

Goods priceOf(const TourPlan& plan)
{
	const int coin = plan.isSenior ? 0 : Design::SEARCH_COMMEN_COST_COIN;
	const int money = (plan.isSenior ? Design::SEARCH_HIGH_COST_MONEY : 0) +
	                  (plan.avoidsWar ? Design::SEARCH_CHOOSE_ATTACK_OFF_COST_MONEY : 0) +
	                  (plan.route ? Design::SEARCH_CHOOSE_LINE_COST_MONEY : 0);
	return {{.em_properties = EMProperties::COIN, .count = coin},
	        {.em_properties = EMProperties::MONEY, .count = money}};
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
	const TourPlan plan{.team = team,
	                    .isSenior = senior != 0,
	                    .route = route,
	                    .avoidsWar = avoidWar != 0,
	                    .companion = senior != 0 ? teams.companion : 0};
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

int Tour::countryAt(std::int64_t time) const
{
	const auto leg = std::clamp<std::int64_t>((time - begins) / legTime, 0, std::ssize(journey) - 1);
	return plan.route ? plan.route : journey[leg].em_country;
}

Tour& startTour(Player& owner, const TourTeam& members, const TourPlan& plan)
{
	Tours& tours = owner.world.of<Tours>();
	const int times = isRunning(owner.server, EMActivity::SEARCH_DOUBLE_REWARD) ? 2 : 1;
	Tour tour{.id = ++tours.lastId,
	          .owner = owner.id,
	          .plan = plan,
	          .begins = owner.server.now(),
	          .guard = guardOf(owner, members),
	          .coins =
	              times * (plan.isSenior ? Design::SEARCH_HIGH_COIN_POOL_NUM : Design::SEARCH_COMMEN_COIN_POOL_NUM)};
	for (std::size_t place = 0; place < tour.beauties.size(); ++place) {
		const auto beauty = std::ranges::find(owner.beauty, members.beauties[place], &packed::Beauty::id);
		if (beauty != owner.beauty.end()) {
			tour.beauties[place] = {beauty->id, beauty->em_heroQuality};
		}
	}
	if (const Player* const companion = owner.server.players.withId(plan.companion)) {
		tour.companion = companionOf(*companion);
	}
	drawEvents(tour, owner.server.dice);
	return tours.all.emplace_back(std::move(tour));
}

bool isOnTour(const Player& owner, int team)
{
	return std::ranges::any_of(owner.world.of<Tours>().all, [&](const Tour& tour) {
		return tour.owner == owner.id && tour.plan.team == team && !tour.isCollected;
	});
}

} // namespace practice
