#pragma once

#include "kq/dm/Found.h"
#include "kq/interact/player/Derived.h"

#include <map>
#include <vector>

class HeroFashionDM;
using WearPtr = Found<class WashedWearDM>;

// The accessories and costumes of the lord.
class PlayerWears : public virtual CurrentPlayer {
public:
	using Wears = std::map<int, WearPtr>;

	PlayerWears();

	// The accessories in the bag, by their places.
	const Wears& getWears() const;
	// The same, the best first.
	std::vector<WearPtr> getWearsByPower() const;
	// The accessories that the lord wears, by their kinds (EMWear).
	const Wears& getUsedWears() const;
	// Null if the lord wears none of this kind.
	WearPtr getUsedWear(int em_wear) const;

	std::vector<Found<HeroFashionDM>> getHeroFashions() const;

private:
	Derived<Wears> wears;
	Derived<Wears> usedWears;
};
