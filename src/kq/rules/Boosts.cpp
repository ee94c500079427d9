#include "kq/rules/Boosts.h"

double Utils::getAddedCost(int bought, int more)
{
	// The first boost costs 20, and each further one 10 more.
	const double first = 20 + 10.0 * bought;
	return more * first + 10.0 * more * (more - 1) / 2;
}
