#pragma once

#include "engine/Widget.h"

#include <memory>
#include <string_view>

// Creates cells from panels of layout files.
class Unit {
public:
	// Returns a new copy of the panel without a parent, or null if the layout has no such panel.
	static std::shared_ptr<engine::Widget> create(std::string_view layout, std::string_view widget);
};
