#pragma once

#include "kq/dm/PropColumns.h"

// An item of the bag, such as a key, a book, a material or a gift.
class PropDM : public PropColumns {
public:
	using PropColumns::PropColumns;

	std::string getDescription() const;
	// The key (EMProp) that opens this box; 0 for everything else.
	int key() const;
};
