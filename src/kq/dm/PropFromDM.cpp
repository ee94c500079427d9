/*
 * Builds a row's text id from its item. A missing `value1` counts as 0, which leaves out the
 * suffix.
 */
#include "kq/dm/PropFromDM.h"

#include "kq/dm/ReadRows.h"

PropFromDM::PropFromDM(const engine::Value& row) : PropFromColumns(row)
{
	const engine::Value& value1 = item["value1"];
	id = keyOf(checkNumber(item["emproperties"], "item/emproperties"),
	           value1.isNone() ? 0 : checkNumber(value1, "item/value1"));
}

std::string PropFromDM::keyOf(int em_properties, int id)
{
	return std::to_string(em_properties) + (id > 0 ? "_" + std::to_string(id) : "");
}
