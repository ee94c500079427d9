#pragma once

#include "kq/rules/Tours.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/TravellingBeauty.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace practice {

class Player;
struct TourTeam;

// What a player chooses for a tour.
struct TourPlan {
	// The number of the team, from 1.
	int team = 1;
	bool isSenior = false;
	// The country (EMCountry) in which the caravan stays, or 0 for the way through all four.
	int route = 0;
	bool avoidsWar = false;
	// Who rides along to defend the caravan: the id of a player, or 0.
	int companion = 0;
};

// A lord's heroes who defend a caravan.
struct TourGuard {
	int lord = 0;
	std::array<packed::Hero, 3> heroes;
	int fightValue = 0;
};

// Something that happens to a caravan: an event of the road (EMSearchEventType), or an attack if there is a robber.
struct TourEvent {
	std::int64_t time = 0;
	int em_country = 0;
	int em_searchEventType = 0;
	int robber = 0;
	std::string robberName;
	// The coins, stones or favour that were gained or lost. For an attack the lost coins, 0 if it was beaten off.
	int amount = 0;

	bool isRobbery() const { return robber && amount > 0; }
};

// A caravan on the road, or one that has returned. Its whole tour is known from the start, except for the attacks of
// other people: everything else follows from the time.
struct Tour {
	int id = 0;
	int owner = 0;
	TourPlan plan;
	std::int64_t begins = 0;
	std::array<packed::TravellingBeauty, 3> beauties;
	TourGuard guard;
	TourGuard companion;
	// What the tour earns if nothing happens.
	int coins = 0;
	// What it brings besides.
	packed::Item find;
	// Those to come, too.
	std::vector<TourEvent> events;
	bool isCollected = false;

	Journey journey() const { return {begins + Journey::duration, plan.route}; }
	// Of those who defend it.
	int strength() const { return guard.fightValue + companion.fightValue; }
	// Its colour on the map (EMQuality): that of the beauty who leads it.
	int quality() const;
};

struct Tours {
	std::vector<Tour> all;
	int lastId = 0;
	// When somebody last looked at the roads.
	std::int64_t lastLook = 0;
};

// The caravans of the player's world. Those of lords without a client are on the road as soon as somebody looks.
Tours& toursOf(Player& player);

// Sends a caravan on the road and draws what will happen there. The price must have been paid.
void startTour(Player& owner, const TourTeam& members, const TourPlan& plan);

// Lets somebody attack the caravan at this time, which may still come. Returns the coins that he takes, 0 if he is
// beaten off.
int attack(Tour& tour, const Player& robber, std::int64_t time);
// Lets lords without a client attack the caravan now and then.
void planRobbery(Tour& tour, const Player& owner);

// Whether the team is on the road, or has returned with a reward that the player hasn't taken yet.
bool isOnTour(const Player& owner, int team);

} // namespace practice
