#pragma once

#include "engine/Placement.h"
#include "engine/Widget.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// One tree made from a layout file. It is there as long as any of its controls is, wherever that has been moved to.
struct LayoutCopy {
	std::vector<std::weak_ptr<Widget>> controls; // by their numbers

	bool isThere() const;
	bool isRunning() const;
	bool isLeaving() const;
};

// What a layout file says, and the trees that were made from it.
struct Layout {
	Blueprint root;
	Value timelines;
	Size placedFor;
	std::vector<std::shared_ptr<LayoutCopy>> copies; // the newest last
	std::size_t tidyAt = 0;

	std::shared_ptr<LayoutCopy> newestCopy() const;
	std::shared_ptr<LayoutCopy> leavingOrNewestCopy() const;
};

// The layout files: JSON, one control in another.
//
//	{"name": "TipsUi", "kind": "panel", "children": [
//		{"name": "T_Title", "kind": "text"},
//		{"name": "T_Btn_Commit", "kind": "button", "text": "确定"}]}
//
// Only `name` and `kind` are needed, see Placement.h for what becomes of the rest. The kinds are panel, button, image,
// text, check, bar, edit, list, scroll, page, rich, number and bitmapText. The keys:
//
//	place       pos [x, y] of the anchor, size [width, height], anchor [0 to 1, 0 to 1], flow, wrap (a text of
//	            several lines), scale, rotation, z
//	switches    visible, touch, enabled, bright
//	look        opacity (0 to 255), color [red, green, blue] (of the text, or behind what a panel holds), text,
//	            fontSize, align ("left", "centre", "right"), font (for one day: there is a single one),
//	            pictures {normal, pressed, disabled, selected, mark, markDisabled}
//	state       selected, percent, direction ("vertical", "horizontal", "both"), margin (between the items of a list)
//
// What code adds to a list or a page stands in line by itself, in a panel or a scroll view where the code says.
//
// At the root, `timelines` holds the movements by their names, see Timeline.h.
class Layouts {
public:
	Layouts();

	// A new tree, which belongs to nobody yet. The file is read once. A missing or broken one costs one log line,
	// and an empty panel stands in for it.
	std::shared_ptr<Widget> load(std::string_view file);
	// One control of it alone, as lists need it for each of their rows; none when the file has no such control. Unless
	// the file says where it stands, it fits the lower left corner of what it is added to.
	std::shared_ptr<Widget> loadCell(std::string_view file, std::string_view name);
	// A tree from what a file would say.
	std::shared_ptr<Widget> build(std::string_view name, const Value& description);

	// What was loaded under this name; with or without a folder and ".json".
	std::shared_ptr<Layout> find(std::string_view file) const;

private:
	std::shared_ptr<Layout> read(std::string_view file);
	std::shared_ptr<Layout> add(std::string_view name, const Value& description);
	std::shared_ptr<Widget> copyOf(Layout& layout, const Blueprint& plan);
	// The window has another shape: every control that still stands where its layout put it moves along.
	void follow();

	std::map<std::string, std::shared_ptr<Layout>, std::less<>> kept;
};

Layouts& layouts();

// "TipsUi" for "UIStudio/UI/TipsUi.json".
std::string_view layoutName(std::string_view file);

} // namespace engine
