/*
 * Tells a player what has happened to his tours and hands over what they bring. Balance adds up
 * the events of one tour, and both the preview in showResult and the payment in collect are worked
 * out from it, so the two agree. Events and attacks carry the time at which they happen, which may
 * still be ahead; reports and the unread number take in those whose time has come. Reading the
 * reports removes these attacks from TourNews, which tellNews checks each second.
 */
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/Beauties.h"
#include "practice/answers/TourNews.h"
#include "practice/answers/Tours.h"
#include "vtk/em/EMFavorAddVal.h"
#include "vtk/em/EMFavorSubVal.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMSearchEventType.h"
#include "vtk/packed/CountryEvents.h"
#include "vtk/packed/EventSum.h"

#include <algorithm>
#include <map>

using engine::Value;

namespace practice {

namespace {

using Event = EMSearchEventType;

// What has happened to a caravan, added up.
struct Balance {
	std::map<int, int> eventsIn; // by country
	std::map<int, int> sums;     // by kind of event
	int attacks = 0;
	int robberies = 0;
	int robbedCoins = 0;

	explicit Balance(const Tour& tour)
	{
		for (const TourEvent& event : tour.events) {
			// Attacks by robbers go into neither map. Their coins are taken off through
			// robbedCoins, apart from the sum of MEET_ROB_EVENT.
			if (event.robber) {
				++attacks;
				robberies += event.isRobbery();
				robbedCoins += event.amount;
			} else {
				++eventsIn[event.em_country];
				sums[event.em_searchEventType] += event.amount;
			}
		}
	}

	int coins(const Tour& tour) const
	{
		// A tour with 1000 coins that gains 200 by fate and loses 50, 100 and 300 to the three
		// kinds of loss brings 750.
		return tour.coins + sum(Event::FATE_EVENT) - sum(Event::MEET_ROB_EVENT) - sum(Event::MEET_DISASTER_EVENT) -
		       robbedCoins;
	}
	// An attack that was no robbery costs no favour, though it counts in attacks.
	int lostFavour() const { return robberies * EMFavorSubVal::LOOTED; }
	int favour(const Tour& tour) const
	{
		return (tour.plan.isSenior ? EMFavorAddVal::HIGH_TOUR : EMFavorAddVal::LOW_TOUR) +
		       sum(Event::MEET_GOOD_DAY_EVENT) - sum(Event::MEET_COLD_EVENT) - lostFavour();
	}
	int sum(int em_searchEventType) const
	{
		// Looking up with find adds no entry for a missing kind, which would otherwise show up in
		// the list that showResult sends.
		const auto found = sums.find(em_searchEventType);
		return found == sums.end() ? 0 : found->second;
	}
};

Goods rewardOf(const Tour& tour)
{
	const Balance balance(tour);
	Goods goods{{.em_properties = EMProperties::COIN, .count = balance.coins(tour)}, tour.find};
	// Without stones the item is left out rather than delivered with a count of 0.
	if (const int stones = balance.sum(Event::HELP_REFUGEE_EVENT)) {
		goods.push_back({.em_properties = EMProperties::PROP, .id = EMProp::BEAUTY_BREAK_NVWASHI, .count = stones});
	}
	return goods;
}

// Null if the player has no such tour that has returned and waits.
Tour* returnedTour(Player& player, int id)
{
	Tours& tours = toursOf(player);
	const auto tour = std::ranges::find(tours.all, id, &Tour::id);
	// The list also holds tours of other players, so an id from a request must be checked against
	// the owner.
	const bool isThere = tour != tours.all.end() && tour->owner == player.id && !tour->isCollected &&
	                     tour->journey().isFinished(player.server.now());
	// The pointer leads into the list of tours and is valid only as long as that tour stays in
	// place.
	return isThere ? &*tour : nullptr;
}

Reply showResult(Player& player, int id)
{
	const Tour* const tour = returnedTour(player, id);
	if (!tour) {
		return EMError::PARAM_ERROR;
	}
	const Balance balance(*tour);
	std::vector<packed::CountryEvents> countries;
	for (const auto& [em_country, count] : balance.eventsIn) {
		countries.push_back({em_country, count});
	}
	std::vector<packed::EventSum> sums;
	for (const auto& [em_searchEventType, sum] : balance.sums) {
		sums.push_back({em_searchEventType, sum});
	}
	// This is a preview: nothing is delivered, and the tour remains to be collected.
	return {{"info", Value::record({{"tourId", tour->id},
	                                {"beautyId", tour->beauties[0].id},
	                                {"eventAreaStatic", pack(countries)},
	                                {"eventTypeStatic", pack(sums)},
	                                {"robTimes", balance.attacks},
	                                {"robLoseCoins", balance.robbedCoins},
	                                {"robLoseFavor", balance.lostFavour()},
	                                {"rewards", pack(rewardOf(*tour))},
	                                {"tourGetFavor", balance.favour(*tour)}})}};
}

Reply collect(Player& player, int id)
{
	Tour* const tour = returnedTour(player, id);
	// Unknown, unfinished and other players' tours get the same answer as one that has been
	// collected.
	if (!tour) {
		return EMError::REWARD_ALREADY_ACCEPT;
	}
	// From here on returnedTour no longer finds the tour, so a repeated request can't bring the
	// reward twice.
	tour->isCollected = true;
	const Goods reward = rewardOf(*tour);
	player.deliver(reward);
	const int favour = Balance(*tour).favour(*tour);
	for (const packed::TravellingBeauty& beauty : tour->beauties) {
		// An id of 0 is a place without a beauty. The others get the full favour each, not a share
		// of it.
		if (beauty.id) {
			pleaseBeauty(player, beauty.id, favour);
		}
	}
	return {{"rewards", pack(reward)}};
}

// Tells the client how many attacks are new, if it doesn't know yet.
void tellNews(Player& player)
{
	TourNews& news = player.of<TourNews>();
	const std::int64_t now = player.server.now();
	const auto unread =
	    static_cast<int>(std::ranges::count_if(news.attacks, [now](std::int64_t time) { return time <= now; }));
	// The new number is stored while the old one is compared. With 2 told and 3 unread, 3 is
	// pushed; a second later both are 3 and nothing is sent.
	if (std::exchange(news.told, unread) != unread) {
		player.push("pushNoticeUserUpdateSearchReportNum", {unread});
	}
}

Reply readReports(Player& player)
{
	const std::int64_t now = player.server.now();
	Value reports = Value::list();
	for (const Tour& tour : toursOf(player).all) {
		if (tour.owner != player.id) {
			continue;
		}
		for (const TourEvent& event : tour.events) {
			if (event.time <= now) {
				// The ids count from 1 within this reply, so they don't identify a report in later
				// ones.
				reports.append(Value::record({{"id", std::ssize(reports.items()) + 1},
				                              {"tourId", tour.id},
				                              {"beautyId", tour.beauties[0].id},
				                              {"triggerArea", event.em_country},
				                              {"triggerEvent", event.em_searchEventType},
				                              {"enermyId", event.robber},
				                              {"enermyName", event.robberName},
				                              {"attackSuccess", event.isRobbery()},
				                              {"changeNum", event.amount},
				                              {"reportTime", event.time}}));
			}
		}
	}
	// It is the same moment as in the loop above. An attack that falls due after it stays unread
	// instead of vanishing without having been listed.
	std::erase_if(player.of<TourNews>().attacks, [now](std::int64_t time) { return time <= now; });
	// The number has dropped, so the client hears of it now and not at the next second.
	tellNews(player);
	return {{"reports", reports}};
}

const Feature tourReports([](Answers& answer) {
	// A client that has just logged in knows of no attacks, so starting from 0 makes tellNews push
	// the unread number again, unless it is 0.
	answer.greeting([](Player& player) { player.of<TourNews>().told = 0; });
	answer.eachSecond(tellNews);
	answer("querySearchTeamReports", readReports);
	answer("querySearchTeamFinishInfo", showResult);
	answer("finishSearchTour", collect);
});

} // namespace

} // namespace practice
