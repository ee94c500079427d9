#pragma once

#include "kq/dm/PropFromColumns.h"

// The places where an item can be found.
class PropFromDM : public PropFromColumns {
public:
	// The row's id consists of the item's kind and, unless there is only one item of that kind, its id: "9_3", "19".
	explicit PropFromDM(const engine::Value& row);
};
