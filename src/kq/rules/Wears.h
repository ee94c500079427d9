#pragma once

#include "kq/dm/Found.h"

#include <optional>

class WashedWearDM;

// How good the extra properties of accessories are. Icons and hints show it.
namespace Utils {

// The quality of most extra properties, for the gem on the icon. Nothing for accessories without a gem.
std::optional<int> calWearsDiamondQuality(const WashedWearDM& wear);

// The qualities of the best and the worst extra property. The worst is 0 as long as some are empty.
int getBestQualityInWearProps(const WashedWearDM& wear);
int getWorstQualityInWearProps(const WashedWearDM& wear);

// What an accessory from the bag is good for.
enum class WearUse {
	None,
	PutOn, // better than the one that the lord wears
	Wash,  // can improve an extra property of that one
};
// `worn` is what the lord wears of this kind, or null.
WearUse useOfWear(const WashedWearDM& wear, const Found<WashedWearDM>& worn);

} // namespace Utils
