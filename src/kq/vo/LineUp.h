#pragma once

#include "kq/dm/LevelHeroDM.h"

#include <array>
#include <map>
#include <optional>
#include <vector>

class RelationsDM;

// A slot for a hero in a team: the main hero of a place, or one of the partners there.
struct TeamSlot {
	int place;       // from 1
	int partner = 0; // 0 for the main hero

	// The lord's level at which the slot opens.
	int requiredLevel() const;
	// The number of a partner among those of all places, from 1.
	int partnerNumber() const { return 3 * (place - 1) + partner; }

	bool operator==(const TeamSlot&) const = default;
};

// All slots, place by place.
constexpr std::array<TeamSlot, 12> teamSlots{
    {{1, 0}, {1, 1}, {1, 2}, {1, 3}, {2, 0}, {2, 1}, {2, 2}, {2, 3}, {3, 0}, {3, 1}, {3, 2}, {3, 3}}};

// A battle team: three places, each for a main hero and up to three partners. Empty places are null.
struct LineUp {
	struct Place {
		HeroPtr main;
		std::array<HeroPtr, 3> partners;
	};
	std::array<Place, 3> places;

	const HeroPtr& at(const TeamSlot& slot) const;
	// By his number among the partners of all places, from 1.
	HeroPtr& partner(int number);
	// Empty if the hero isn't in the team.
	std::vector<TeamSlot> slotsOf(int heroId) const;
	// Where the next hero of a place stands: first comes the main hero, then the partners. Nothing if all slots that
	// are open at the lord's level are taken.
	std::optional<TeamSlot> freeSlot(int place, int lordLevel) const;

	// Place by place, each main hero followed by the partners.
	std::vector<HeroPtr> heroes() const;
	std::vector<HeroPtr> mainHeroes() const;
	bool contains(int heroId) const;

	// What the main hero of a place adds to the team's fight value, with the share of the partners. Not rounded.
	static double fightValue(const Place& place);
	// The same together with his own properties, which partners don't raise: the value that is shown for a place.
	static double shownValue(const Place& place);
	// The share of it that a partner adds to the place with the main hero alone: 0.3 for 30%.
	static double partnerBonus(const Place& place, const LevelHeroDM& partner);
	double fightValue() const;
};

// Bonuses for heroes who fight together.
namespace Utils {

// All relations of a hero, and whether one of them holds in a team.
std::vector<Found<RelationsDM>> getHeroRelations(const LevelHeroDM& hero);
bool isRelationActive(const RelationsDM& relation, const LineUp& team);
// The relations of a hero that hold in this team.
std::vector<Found<RelationsDM>> getHeroActiveRelations(const LevelHeroDM& hero, const LineUp& team);
// The sums of all relations that hold, by EMPropType. A relation of several heroes counts once.
std::map<int, double> getAllActiveHeroRelationsValue(const LineUp& team);

// The bonus of each row of the design table `group`. A combination holds if all partners of the place share a trait
// with the main hero.
std::vector<double> getHeroGroupByIndex(const LineUp::Place& place);
std::map<int, double> getAllActiveHeroCombinationsValue(const LineUp& team);

} // namespace Utils
