#pragma once

#include "kq/dm/PropertiesColumns.h"

#include <string>

// A bonus to one property of the role, a hero or a thing.
class PropertiesDM : public PropertiesColumns {
public:
	using PropertiesColumns::PropertiesColumns;

	// A value between 0 and 1 is a share and reads as a percentage.
	static std::string valueText(const engine::Value& value);
	std::string getPropertiesValueString() const { return valueText(value); }
	// "物攻+10%"
	std::string getPropertiesDiscString() const;
};
