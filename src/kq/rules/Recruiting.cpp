/*
 * Holds the ways to recruit in a constant table and answers questions about price and free draws
 * from the row that was looked up. References to rows stay valid for the whole run.
 */
#include "kq/rules/Recruiting.h"

#include "vtk/em/EMProperties.h"
#include "vtk/em/EMRecruit.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/NearestInt.h"

#include <algorithm>
#include <iterator>

using Design = PubDesignGlobal;

namespace {

constexpr Recruiting ways[] = {
    {EMRecruit::COIN_ONE, 1, EMProperties::COIN, Design::COIN_RAFFLE_ONE_COST},
    {EMRecruit::COIN_TEN, 10, EMProperties::COIN, Design::COIN_RAFFLE_TEN_COST},
    {EMRecruit::MONEY_ONE, 1, EMProperties::MONEY, Design::MONEY_RAFFLE_ONE_COST},
    {EMRecruit::MONEY_TEN, 10, EMProperties::MONEY, Design::MONEY_RAFFLE_TEN_COST},
};

} // namespace

const Recruiting& Recruiting::of(int em_recruit)
{
	const auto* const way = std::ranges::find(ways, em_recruit, &Recruiting::em_recruit);
	return way == std::end(ways) ? ways[0] : *way;
}

bool Recruiting::isForCoin() const
{
	return currency == EMProperties::COIN;
}

double Recruiting::priceAt(int percent) const
{
	// The division comes last and in floating point, so a price of 5 at 50 percent gives 2.5.
	return isForCoin() ? price : price * percent / 100.0;
}

int Recruiting::freeDrawsLeft(int coinDraws) const
{
	// Subtracting in 64 bits keeps extreme counts from overflowing.
	const int left = engine::nearestInt(std::int64_t{Design::COIN_RAFFLE_FREE_TIMES} - coinDraws);
	return count > 1 ? 0 : isForCoin() ? left : 1;
}
