#pragma once

#include "engine/Widget.h"

#include <memory>

// The badge on wares that are sold below their full price.
class Discount {
public:
	// The discount is the share of the full price that remains, such as 0.8.
	static std::shared_ptr<engine::Widget> create(double discount);
	// The number on the badge: 8 for 0.8, but 85 for 0.85.
	static int discountPoint2Int(double discount);
};
