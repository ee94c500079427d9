#include "kq/rules/Boosts.h"

#include "vtk/pub/PubDesignGlobal.h"

double Utils::getAddedCost(int bought, int more)
{
	// The first boost costs 20, and each further one 10 more.
	const double first = 20 + 10.0 * bought;
	return more * first + 10.0 * more * (more - 1) / 2;
}

double Utils::siegeBoostPrice(int more)
{
	return more == 1 ? PubDesignGlobal::ATTACK_CHANGAN_INCEMTIVE_ONCE : PubDesignGlobal::ATTACK_CHANGAN_INCEMTIVE_FIVE;
}
