#pragma once

#include "kq/dm/WashedWearDM.h"
#include "kq/interact/player/Derived.h"

#include <map>
#include <vector>

class HeroFashionDM;

// The accessories and costumes of the lord.
class PlayerWears : public virtual CurrentPlayer {
public:
	using Wears = std::map<int, WearPtr>;

	PlayerWears();

	// Those in the bag, by their places.
	const Wears& getWears() const { return wears.of(record()); }
	// The same, the best first.
	std::vector<WearPtr> getWearsByPower() const;
	// Those that the lord wears, by their kinds (EMWear).
	const Wears& getUsedWears() const { return usedWears.of(record()); }
	// Null if the lord wears none of this kind.
	WearPtr getUsedWear(const engine::Value& em_wear) const;
	// What another player wears.
	static Wears decodeWashedWearsByData(const engine::Value& usedWears);

	std::vector<std::shared_ptr<HeroFashionDM>> getHeroFashions() const;
	static std::vector<std::shared_ptr<HeroFashionDM>> getHeroFashionsByData(const engine::Value& heroFashions);

private:
	Derived<Wears> wears;
	Derived<Wears> usedWears;
};
