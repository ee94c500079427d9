#pragma once

#include "engine/Widget.h"

#include <memory>
#include <string_view>

// Cells that are designed as panels of a layout file and stamped out where they are needed.
class Unit {
public:
	// A new one, attached to nothing; none when the layout lacks it.
	static std::shared_ptr<engine::Widget> create(std::string_view layout, std::string_view widget);
};
