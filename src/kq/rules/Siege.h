#pragma once

#include "kq/dm/VipDM.h"

namespace packed {
struct SiegeDay;
}

// The siege of fifteen cities.

// Every third city earns a chest. `city` is the one that the lord attacks next.
inline constexpr int citiesPerChest = 3;
bool isChestEarned(int chest, int city);
// Whether a VIP level doubles what is in a chest.
bool isChestDoubled(const VipDM& vip, int chest);

// After a reset, the cities that the lord has taken before (`gcldRaidNum`) fall without a fight.
bool canSweepSiege(const packed::SiegeDay& day, int gcldRaidNum);

// How much of the count in a city's design row a lord of this level gets. Most kinds (EMProperties) grow with him.
int siegeDropCount(int em_properties, int count, int level);
