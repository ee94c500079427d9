#pragma once

#include "engine/Widget.h"

#include <memory>
#include <string_view>
#include <vector>

// Creates cells from panels of layout files.
class Unit {
public:
	// Returns a new copy of the panel without a parent, or null if the layout has no such panel.
	static std::shared_ptr<engine::Widget> create(std::string_view layout, std::string_view widget);
	// Replaces the content of a panel, for example by a cell or a figure. It stands in the middle, as large as fits.
	static void showIn(engine::Node& panel, const engine::NodePtr& content);
	// The same for cells of equal size, side by side. In a panel, they become smaller if there are many; a list
	// scrolls.
	static void showAll(engine::Node& panel, const std::vector<engine::NodePtr>& cells);

	// Marks a cell as chosen, or lights it up. Its layout has a panel "T_Panel_Draw" for that.
	static void setMark(engine::Node& cell, bool isShown);
	static void setLight(engine::Node& cell, bool isShown);
};
