/*
 * Writes bonuses as text: 0.25 becomes "25%", while 0, 1 and negative values stay plain numbers.
 */
#include "kq/dm/PropertiesDM.h"

#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

std::string PropertiesDM::valueText(double value)
{
	return value > 0 && value < 1 ? engine::numberText(value * 100) + "%" : engine::numberText(value);
}

std::string PropertiesDM::getPropertiesDiscString() const
{
	return LocaleGlobal::getPropertyName(em_propType) + "+" + getPropertiesValueString();
}
