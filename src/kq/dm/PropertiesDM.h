#pragma once

#include "kq/dm/PropertiesColumns.h"

#include <string>

// A bonus to a property of the lord, a hero or an item.
class PropertiesDM : public PropertiesColumns {
public:
	using PropertiesColumns::PropertiesColumns;

	// Values between 0 and 1 are written as percentages.
	static std::string valueText(double value);
	std::string getPropertiesValueString() const { return valueText(value); }
	// For example "物攻+10%".
	std::string getPropertiesDiscString() const;
};
