#pragma once

// The hit points with which the player's lord enters the siege's fights. He keeps what he has left from city to city.
struct SiegeHp {
	double maximum;
	double left;

	static SiegeHp ofPlayer();
	double share() const { return maximum > 0 ? left / maximum : 0; }
};
