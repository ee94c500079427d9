/*
 * Derives a treasure's level and bonuses from its total experience. Nothing derived is stored, so
 * a change of exp shows at the next call.
 */
#include "kq/dm/LevelCimeliaDM.h"

#include "kq/dm/CimeliaDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/rules/Levels.h"
#include "vtk/pub/PubPropType.h"
#include "vtk/pub/PubQuality.h"

#include <utility>

LevelCimeliaDM::LevelCimeliaDM(Found<CimeliaDM> row, int index, int exp)
    : cimeliaDM(std::move(row)), index(index), id(cimeliaDM->id), quality(cimeliaDM->quality), exp(exp)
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
	// The loop overwrites the values with those for the level, so it works on a copy; otherwise
	// each call would scale the design data again.
	Rows<PropertiesDM> properties = cimeliaDM->properties.copy();
	for (const auto& property : properties) {
		const int type = property->em_propType;
		property->value = PubPropType::cimelia_propValue(type, property->value, level, ratio);
	}
	return properties;
}
