/*
 * Joins an accessory's row with the extra properties of one washed piece, to rank it, to rate its
 * extras and to add both to a lord's sum.
 */
#include "kq/dm/WashedWearDM.h"

#include "kq/dm/PropertiesDM.h"
#include "kq/dm/WearDM.h"
#include "kq/vo/zkLevelCreatureVO.h"

#include <utility>

// id reads the member wearDM, not the moved-from row, which works because wearDM is declared
// before id.
WashedWearDM::WashedWearDM(Found<WearDM> row, int packIndex, const Extras& extras)
    : wearDM(std::move(row)), packIndex(packIndex), id(wearDM->id), extras(extras)
{
}

double WashedWearDM::power() const
{
	// Quality 3 at level 10 gives 301300, quality 2 at level 90 only 209200. One step of quality
	// outweighs up to 1000 levels.
	constexpr double ofQuality = 100100;
	constexpr double ofRequiredLevel = 100;
	return wearDM->quality * ofQuality + wearDM->requireLevel * ofRequiredLevel;
}

std::optional<double> WashedWearDM::rate(const packed::Extra& extra) const
{
	const auto highest = wearDM->getExtra_properties_em()[extra.em_propType];
	return extra.value > 0 && highest ? std::optional(extra.value / highest->value) : std::nullopt;
}

void WashedWearDM::addPropertiesTo(zkLevelCreatureVO& sum) const
{
	sum.addBasic(wearDM->main_properties);
	for (const packed::Extra& extra : extras) {
		sum.setEmPropAdd(extra.em_propType, extra.value);
	}
}
