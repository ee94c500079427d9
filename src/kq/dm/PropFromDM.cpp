#include "kq/dm/PropFromDM.h"

#include "kq/dm/ReadRows.h"

PropFromDM::PropFromDM(const engine::Value& row) : PropFromColumns(row)
{
	if (item["emproperties"].isNone()) {
		throw DesignMistake{"item/emproperties", "is missing"};
	}
	id = keyOf(item["emproperties"].toInt(), item["value1"].toInt());
}

std::string PropFromDM::keyOf(int em_properties, int id)
{
	return std::to_string(em_properties) + (id > 0 ? "_" + std::to_string(id) : "");
}
