/*
 * Rates the extra properties of accessories and judges from them what an accessory in the bag is
 * good for. Each extra's rate becomes a quality in extraQualities, and the other functions count
 * these or take their extremes. useOfWear first compares the accessories themselves, then their
 * extras.
 */
#include "kq/rules/Wears.h"

#include "kq/dm/WashedWearDM.h"
#include "kq/dm/WearDM.h"
#include "kq/rules/Quality.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/Extra.h"

#include <algorithm>
#include <vector>

namespace {

// Extras without a rate are skipped, so the result can be shorter than wear.extras.
std::vector<int> extraQualities(const WashedWearDM& wear)
{
	std::vector<int> qualities;
	for (const packed::Extra& extra : wear.extras) {
		if (const auto rate = wear.rate(extra)) {
			qualities.push_back(Utils::getQualityByRate(*rate));
		}
	}
	return qualities;
}

} // namespace

std::optional<int> Utils::calWearsDiamondQuality(const WashedWearDM& wear)
{
	constexpr int most = 4;
	const std::vector<int> qualities = extraQualities(wear);
	for (const int quality : EMQuality::ems()) {
		if (std::ranges::count(qualities, quality) >= most) {
			return quality;
		}
	}
	// Without four alike, a fully rated accessory counts as WHITE, while a single unrated extra
	// leaves no quality.
	return qualities.size() == wear.extras.size() ? std::optional(EMQuality::WHITE) : std::nullopt;
}

int Utils::getBestQualityInWearProps(const WashedWearDM& wear)
{
	const std::vector<int> qualities = extraQualities(wear);
	return qualities.empty() ? EMQuality::WHITE : std::ranges::max(qualities);
}

int Utils::getWorstQualityInWearProps(const WashedWearDM& wear)
{
	if (std::ranges::any_of(wear.extras, [](const packed::Extra& extra) { return extra.value <= 0; })) {
		return 0;
	}
	const std::vector<int> qualities = extraQualities(wear);
	return qualities.empty() ? EMQuality::ORANGE : std::ranges::min(qualities);
}

Utils::WearUse Utils::useOfWear(const WashedWearDM& wear, const Found<WashedWearDM>& worn)
{
	if (!worn) {
		return WearUse::PutOn;
	}
	const int levels = wear.wearDM->requireLevel - worn->wearDM->requireLevel;
	const int quality = wear.wearDM->quality;
	const int wornQuality = worn->wearDM->quality;
	// Neither level nor quality may be lower, and one must be higher. A higher level with a lower
	// quality doesn't replace the worn one.
	if (levels >= 0 && quality >= wornQuality && (levels > 0 || quality > wornQuality)) {
		return WearUse::PutOn;
	}
	if (std::min(quality, wornQuality) < EMQuality::BLUE) {
		return WearUse::None;
	}
	// As long as the worn accessory lacks some extra properties, any other one can add to them.
	const int worst = getWorstQualityInWearProps(*worn);
	// A worn accessory with an empty extra gives 0, which passes whatever the levels are.
	const bool isWashed = worst == 0 || (levels >= 0 && worst < getBestQualityInWearProps(wear));
	return isWashed ? WearUse::Wash : WearUse::None;
}
