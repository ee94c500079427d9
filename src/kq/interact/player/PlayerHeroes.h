#pragma once

#include "kq/dm/Found.h"
#include "kq/interact/player/Derived.h"

#include <map>
#include <vector>

struct LineUp;
using HeroPtr = Found<class LevelHeroDM>;

namespace packed {
struct HeroStars;
}

// The player's heroes and the battle team.
class PlayerHeroes : public virtual CurrentPlayer {
public:
	PlayerHeroes();

	// The heroes by their numbers, which requests and pushes use.
	struct Heroes {
		std::map<int, HeroPtr> owned;
		// Heroes of whom the player only holds fragments.
		std::map<int, HeroPtr> fragments;
	};
	const Heroes& getAllLevelHeroDMs() const;
	// Null for a hero whom the player doesn't own.
	HeroPtr getLevelHeroDMById(int heroId) const;

	// The same heroes as the hero screens show them: the battle team first, then the best.
	struct Order {
		std::vector<HeroPtr> owned;
		std::vector<HeroPtr> fragments;
	};
	const Order& getHeroesByorder() const;

	const LineUp& getLineUp() const;

	// The stars of each hero by id.
	std::map<int, int> getHeroStarsInfo() const;

protected:
	// Stores the new number of a hero's stars in the record.
	void setHeroStars(const packed::HeroStars& hero);

private:
	Derived<Heroes> heroes;
	Derived<LineUp> lineUp;
	Derived<Order> order;
};

namespace Utils {

// 3 for famous generals, 2 from PURPLE on, otherwise 1.
int getHeroClass(const LevelHeroDM& hero);

} // namespace Utils
