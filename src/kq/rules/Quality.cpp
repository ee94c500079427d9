/*
 * Ranks the qualities of heroes, where a plain grade stands just below its own steps, and turns
 * shares into qualities of things.
 */
#include "kq/rules/Quality.h"

#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMQuality.h"

#include <algorithm>
#include <iterator>

namespace {

std::optional<int> neighbour(int quality, int distance)
{
	const auto grades = EMHeroQuality::ems();
	const auto grade = std::ranges::find(grades, quality);
	if (grade == grades.end()) {
		return std::nullopt;
	}
	const auto place = std::distance(grades.begin(), grade) + distance;
	// Clamping the place keeps the ends in the list: one step below the first grade is place -1,
	// which becomes 0.
	return grades[static_cast<std::size_t>(std::clamp<std::ptrdiff_t>(place, 0, std::ssize(grades) - 1))];
}

} // namespace

int Utils::getMainQuality(int quality)
{
	return quality > 10 ? quality / 10 : quality;
}

std::optional<int> Utils::getHeroQualityNext(int quality)
{
	return neighbour(quality, 1);
}

std::optional<int> Utils::getHeroQualityPre(int quality)
{
	return neighbour(quality, -1);
}

int Utils::compHeroQuality(int a, int b)
{
	// Plain grades are scaled to the range of the steps: 4 counts as 40, below 42 but above 32.
	const auto height = [](int quality) { return quality < 10 ? quality * 10 : quality; };
	return height(a) - height(b);
}

int Utils::getQualityByRate(double rate)
{
	constexpr double bounds[] = {0.2, 0.5, 0.7, 0.9};
	// A share that equals a bound has reached it: 0.7 reaches three bounds and gives WHITE + 3.
	const auto reached = std::ranges::count_if(bounds, [rate](double bound) { return rate >= bound; });
	return EMQuality::WHITE + static_cast<int>(reached);
}
