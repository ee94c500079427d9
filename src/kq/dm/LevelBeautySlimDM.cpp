/*
 * Calculates what the beauties in a room earn, as a number per hour or as a text for several
 * hours. Coin and hero soul come from the design formulas, scaled by each beauty's quality. Gold
 * is shown as a range from fixed bounds, since its formula is random and would give another text
 * with each call.
 */
#include "kq/dm/LevelBeautySlimDM.h"

#include "kq/dm/BeautySlimDM.h"
#include "kq/dm/DropDM.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubHeroQuality.h"

#include "engine/Text.h"

#include <algorithm>
#include <cmath>

namespace {

using HourlyOutput = double (*)(double base, double hours, double ratio);

HourlyOutput formulaFor(int em_properties)
{
	switch (em_properties) {
	case EMProperties::COIN: return PubDesignGlobal::beauty_slim_hour_coin_output;
	case EMProperties::MONEY: return PubDesignGlobal::beauty_slim_hour_money_output;
	case EMProperties::HERO_SOUL: return PubDesignGlobal::beauty_slim_hour_hero_soul_output;
	default: return nullptr;
	}
}

// Without the empty seats.
auto countOf(const std::vector<BeautyPtr>& beauties)
{
	return std::ssize(beauties) - std::ranges::count(beauties, nullptr);
}

int wholeOf(double hourly, double hours)
{
	// The cast drops the fraction, so 1.5 an hour gives 4 in three hours.
	return static_cast<int>(hourly * hours);
}

std::string rangeText(int lowest, int highest)
{
	return lowest == highest ? std::to_string(lowest) : std::to_string(lowest) + "～" + std::to_string(highest);
}

} // namespace

double LevelBeautySlimDM::getOutputValue(int em_properties, const std::vector<BeautyPtr>& beauties) const
{
	const auto& output = beautySlimDM->output;
	const auto row =
	    std::ranges::find_if(output, [&](const auto& drop) { return drop->em_properties == em_properties; });
	const HourlyOutput formula = formulaFor(em_properties);
	double sum = 0;
	for (const BeautyPtr& beauty : beauties) {
		// Empty seats, kinds without a formula and kinds that the room doesn't produce all add
		// nothing, so the sum can be 0.
		if (beauty && formula && row != output.end()) {
			sum += formula((*row)->value1, 1, PubHeroQuality::beauty_quality_em_quality_ratio(beauty->emQuality));
		}
	}
	return sum;
}

std::string LevelBeautySlimDM::outputText(int em_properties, const std::vector<BeautyPtr>& beauties, double hours) const
{
	if (em_properties != EMProperties::MONEY) {
		// The room is checked first because getOutputValue reads its row, and reading a missing
		// one is logged as a mistake.
		return engine::numberText(beautySlimDM ? std::floor(getOutputValue(em_properties, beauties) * hours) : 0);
	}
	// The bounds of beauty_slim_hour_money_output.
	const auto count = static_cast<double>(countOf(beauties));
	const Range product{0.5 * count, 2.5 * count};
	const Range usual = getOutputMoney(beauties);
	// Both parts are rounded down before they are added. One beauty in one hour gives 0 + 1 to 2 +
	// 3, thus "1～5", whereas rounding the sums would give 2 and 6.
	return rangeText(wholeOf(product.lowest, hours) + wholeOf(usual.lowest, hours),
	                 wholeOf(product.highest, hours) + wholeOf(usual.highest, hours));
}

LevelBeautySlimDM::Range LevelBeautySlimDM::getOutputMoney(const std::vector<BeautyPtr>& beauties)
{
	// The amount doesn't grow with the number of beauties, but a room without any brings nothing.
	return countOf(beauties) == 0 ? Range() : Range{1.5, 3.5};
}

std::string LevelBeautySlimDM::Range::during(double hours) const
{
	return rangeText(wholeOf(lowest, hours), wholeOf(highest, hours));
}
