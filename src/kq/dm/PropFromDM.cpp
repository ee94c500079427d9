#include "kq/dm/PropFromDM.h"

#include "engine/Text.h"
#include "kq/dm/ReadRows.h"

PropFromDM::PropFromDM(const engine::Value& row) : PropFromColumns(row)
{
	if (item["emproperties"].isNone()) {
		throw DesignMistake{"item/emproperties", "is missing"};
	}
	std::string key = engine::numberText(item["emproperties"].number());
	if (item["value1"]) {
		key += "_" + engine::numberText(item["value1"].number());
	}
	id = std::move(key);
}
