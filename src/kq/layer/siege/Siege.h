#pragma once

#include "kq/dm/VipDM.h"

// The hit points with which the player's lord enters the siege's fights. He keeps what he has left from city to city.
struct SiegeHp {
	double maximum;
	double left;

	static SiegeHp ofPlayer();
	double share() const { return maximum > 0 ? left / maximum : 0; }
};

// Whether a VIP level doubles what is in a chest of the siege.
bool isChestDoubled(const VipDM& vip, int chest);
