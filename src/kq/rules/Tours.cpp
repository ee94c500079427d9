/*
 * Prices tours and computes where a caravan is from the time at which its journey ends. Nothing is
 * updated along the way: country, time left and progress all follow from timeLeft.
 */
#include "kq/rules/Tours.h"

#include "vtk/em/EMCountry.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/vo/SearchTourSimpleVO.h"

#include <algorithm>

using Design = PubDesignGlobal;

TourPrice TourPrice::of(bool isSenior, bool avoidsWar, int onlyCountry)
{
	return {isSenior ? 0 : Design::SEARCH_COMMEN_COST_COIN,
	        (isSenior ? Design::SEARCH_HIGH_COST_MONEY : 0) +
	            (avoidsWar ? Design::SEARCH_CHOOSE_ATTACK_OFF_COST_MONEY : 0) +
	            (onlyCountry ? Design::SEARCH_CHOOSE_LINE_COST_MONEY : 0)};
}

int energyOfRobbery(bool isSenior)
{
	return isSenior ? Design::HIGH_ROB_NEED : Design::LOW_ROB_NEED;
}

Journey Journey::of(const SearchTourSimpleVO& tour, std::int64_t now)
{
	const int country = tour.currentLine.toInt();
	const int legs = tour.onlyLine.flag() || !EMCountry::constains(country) ? 0 : country - EMCountry::WEI;
	// The countries still ahead add a full leg each: two of them and 100 seconds left here end the
	// tour in 2 * 300 + 100 = 700.
	return {now + legs * legTime + tour.leftTime.integer(), tour.onlyLine.flag() ? country : 0};
}

int Journey::legsAhead(std::int64_t now) const
{
	// Subtracting 1 puts a boundary into the later country: with exactly 300 left, no leg is
	// ahead.
	return onlyCountry || isFinished(now) ? 0 : (timeLeft(now) - 1) / legTime;
}

int Journey::country(std::int64_t now) const
{
	return onlyCountry ? onlyCountry : EMCountry::WEI + legsAhead(now);
}

int Journey::timeLeftInCountry(std::int64_t now) const
{
	return timeLeft(now) - legsAhead(now) * legTime;
}

int Journey::timeLeft(std::int64_t now) const
{
	// The clamp also limits legsAhead to (1200 - 1) / 300 = 3.
	return static_cast<int>(std::clamp<std::int64_t>(ends - now, 0, duration));
}

double Journey::progress(std::int64_t now) const
{
	return 1 - static_cast<double>(timeLeft(now)) / duration;
}
