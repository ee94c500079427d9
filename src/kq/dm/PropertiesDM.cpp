#include "kq/dm/PropertiesDM.h"

#include "engine/Text.h"
#include "vtk/locale/LocaleGlobal.h"

std::string PropertiesDM::valueText(const engine::Value& value)
{
	const double number = value.number();
	return number > 0 && number < 1 ? engine::numberText(number * 100) + "%" : engine::numberText(number);
}

std::string PropertiesDM::getPropertiesDiscString() const
{
	return LocaleGlobal::getPropertyName(em_propType) + "+" + getPropertiesValueString();
}
