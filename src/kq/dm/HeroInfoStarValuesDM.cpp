#include "kq/dm/HeroInfoStarValuesDM.h"

#include "kq/dm/ReadRows.h"

HeroInfoStarValuesDM::HeroInfoStarValuesDM(const engine::Value& row) : HeroInfoStarValuesColumns(row)
{
	// Screens show the properties in the order of the file.
	proType = engine::Value::list();
	for (const engine::Value& property : row["properties"].items()) {
		const auto type = numberIn(property["em_propType"]);
		if (type && properties[*type]) {
			proType.append(*type);
		}
	}
}
