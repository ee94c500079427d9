#pragma once

#include "engine/Value.h"
#include "kq/dm/Found.h"
#include "vtk/packed/Extra.h"

#include <array>
#include <optional>

class WearDM;
class zkLevelCreatureVO;

// An accessory of a player, with the extra properties that it got by washing.
class WashedWearDM : public engine::Object {
public:
	using Extras = std::array<packed::Extra, 6>;

	WashedWearDM() : WashedWearDM(nullptr, 0, {}) {}
	WashedWearDM(Found<WearDM> wearDM, int packIndex, const Extras& extras);

	Found<WearDM> wearDM;
	// The place in the bag, from 1. Worn accessories have the number of their kind (EMWear).
	int packIndex;
	int id;
	// Those with the value 0 are still empty.
	Extras extras;

	// Orders accessories by quality, and those of the same quality by the level that they require.
	double power() const;

	// What share of the highest possible value an extra property has. Nothing for empty ones and for kinds that the
	// accessory can't get.
	std::optional<double> rate(const packed::Extra& extra) const;

	// What the accessory adds to the lord.
	void addPropertiesTo(zkLevelCreatureVO& sum) const;
};

using WearPtr = Found<WashedWearDM>;
