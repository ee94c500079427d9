#pragma once

#include "engine/Widget.h"

#include <memory>

class ItemVO;

// The rows of a list of rewards.
class BigItemDrop {
public:
	// Creates a row with the icon, the name and the amount of an item.
	static std::shared_ptr<engine::Widget> create(const ItemVO& item);
};
