#include "kq/layer/cimelia/Devouring.h"

#include "kq/dm/CimeliaDM.h"
#include "kq/dm/PropertiesDM.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

#include <algorithm>

using Design = PubDesignGlobal;

namespace {

// Values between 0 and 1 are shares.
std::string valueText(const LevelCimeliaDM& cimelia)
{
	const double value = (*cimelia.getProperties().begin())->value.number();
	return "+" + (value > 0 && value < 1 ? engine::numberText(value * 100) + "%" : engine::numberText(value));
}

} // namespace

Growth growthOf(const LevelCimeliaDM& cimelia, const std::vector<CimeliaPtr>& eaten)
{
	Growth growth;
	for (const CimeliaPtr& each : eaten) {
		growth.expGet += static_cast<int>(Design::cimelia_upgrade_exp_offer(each->cimeliaDM->exp.number(), each->exp));
	}
	const LevelCimeliaDM grown(cimelia.cimeliaDM, cimelia.index, cimelia.exp + growth.expGet);
	growth.level = cimelia.getLevel();
	growth.nextLevel = grown.getLevel();
	growth.exp = static_cast<int>(grown.getCurExp());
	growth.neededExp =
	    static_cast<int>(Design::cimelia_level_exp(std::min(growth.nextLevel + 1, Design::MAX_CIMELIA_LEVEL)));
	if (cimelia.cimeliaDM->properties) {
		growth.property = (*cimelia.cimeliaDM->properties.begin())->name.text();
		growth.value = valueText(cimelia);
		growth.nextValue = valueText(grown);
	}
	return growth;
}
