#include "kq/dm/HeroInfoStarValuesDM.h"

HeroInfoStarValuesDM::HeroInfoStarValuesDM(const engine::Value& row) : HeroInfoStarValuesColumns(row)
{
	// Screens show the properties in the order of the file.
	proType = engine::Value::list();
	for (const engine::Value& property : row["properties"].items()) {
		proType.append(property["em_propType"]);
	}
}
