#pragma once

#include "kq/dm/PropFromColumns.h"

#include <string>

// The places where an item can be found.
class PropFromDM : public PropFromColumns {
public:
	PropFromDM() = default;
	explicit PropFromDM(const engine::Value& row);

	// The id of an item's row: the item's kind and, unless there is only one item of that kind, its id: "9_3", "19".
	static std::string keyOf(int em_properties, int id);
};
