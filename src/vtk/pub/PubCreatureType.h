#pragma once

#include "vtk/em/EMCreatureType.h"
#include "vtk/pub/ByMember.h"

// The items that a hero's breakthrough and next star cost, by the kind of hero.
struct PubCreatureType {
	using Row = ByMember<EMCreatureType, 6>;

	static constexpr Row break_prop_id{71, 72, 73, 74, 75, 76};
	static constexpr Row star_prop_id{91, 92, 93, 94, 95, 96};

	static double break_prop_count(int type, double count) { return EMCreatureType::constains(type) ? count : 0; }
	static double star_prop_count(int type, double stars)
	{
		return EMCreatureType::constains(type) ? (stars + 2) * (stars + 1) * 5 : 0;
	}
};
