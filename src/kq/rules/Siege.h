#pragma once

#include "kq/dm/VipDM.h"

// The siege of fifteen cities.

// Whether a VIP level doubles what is in a chest.
bool isChestDoubled(const VipDM& vip, int chest);

// How much of the count in a city's design row a lord of this level gets. Most kinds (EMProperties) grow with him.
int siegeDropCount(int em_properties, int count, int level);
