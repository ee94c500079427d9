#pragma once

#include "kq/dm/PropColumns.h"

// An item of the bag: a key, a book, a material, a gift.
class PropDM : public PropColumns {
public:
	using PropColumns::PropColumns;

	engine::Value getDescription() const;
};
