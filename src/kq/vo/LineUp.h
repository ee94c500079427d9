#pragma once

#include "kq/dm/LevelHeroDM.h"

#include <array>
#include <map>
#include <vector>

class RelationsDM;

// A battle team: three places, each for a main hero and up to three partners. Empty places are null.
struct LineUp {
	struct Place {
		HeroPtr main;
		std::array<HeroPtr, 3> partners;
	};
	std::array<Place, 3> places;

	// Place by place, each main hero followed by the partners.
	std::vector<HeroPtr> heroes() const;
	std::vector<HeroPtr> mainHeroes() const;
	bool contains(int heroId) const;

	// What the main hero of a place adds to the team's fight value, with the share of the partners. Not rounded.
	static double fightValue(const Place& place);
	double fightValue() const;
};

// Bonuses for heroes who fight together.
namespace Utils {

// The relations of a hero that hold in this team.
std::vector<std::shared_ptr<RelationsDM>> getHeroActiveRelations(const LevelHeroDM& hero, const LineUp& team);
// The sums of all relations that hold, by EMPropType. A relation of several heroes counts once.
std::map<int, double> getAllActiveHeroRelationsValue(const LineUp& team);

// The bonus of each row of the design table `group`. A combination holds if all partners of the place share a trait
// with the main hero.
std::vector<double> getHeroGroupByIndex(const LineUp::Place& place);
std::map<int, double> getAllActiveHeroCombinationsValue(const LineUp& team);

} // namespace Utils
