#include "kq/dm/LevelCimeliaDM.h"

#include "kq/dm/CimeliaDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/util/Levels.h"
#include "vtk/pub/PubPropType.h"
#include "vtk/pub/PubQuality.h"

#include <utility>

LevelCimeliaDM::LevelCimeliaDM(Found<CimeliaDM> row, int index, int exp)
    : cimeliaDM(std::move(row)), index(index), id(static_cast<int>(cimeliaDM->id.integer())),
      quality(static_cast<int>(cimeliaDM->quality.integer())), exp(exp)
{
}

int LevelCimeliaDM::getLevel() const
{
	return Utils::getCimeliaLevelByExp(exp);
}

double LevelCimeliaDM::getCurExp() const
{
	return Utils::getCimeliaCurExp(exp, getLevel());
}

Rows<PropertiesDM> LevelCimeliaDM::getProperties() const
{
	const int level = getLevel();
	const double ratio = PubQuality::em_quality_ratio(quality);
	Rows<PropertiesDM> properties = cimeliaDM->properties.copy();
	for (const auto& property : properties) {
		const int type = static_cast<int>(property->em_propType.integer());
		property->value = PubPropType::cimelia_propValue(type, property->value.number(), level, ratio);
	}
	return properties;
}
