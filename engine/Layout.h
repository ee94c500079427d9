#pragma once

#include "engine/Placement.h"
#include "engine/Widget.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// One tree of controls that was made from a layout file. It is there as long as any of its controls is, also one that
// was moved to another parent.
class LayoutCopy {
public:
	LayoutCopy(const Blueprint& plan, std::shared_ptr<const Places> places);

	std::shared_ptr<Widget> build() { return build(plan); }

	bool isThere() const;
	bool isRunning() const;
	bool isLeaving() const;

	// Null if it has gone, or if this copy is of another part of the file.
	std::shared_ptr<Widget> control(const Blueprint& control) const;
	// Where the layout puts this control of the copy.
	Point home(const Blueprint& control, const Widget& widget) const
	{
		return (*places)[control].position(widget.anchor());
	}
	// Moves the controls that still stand where the layout has put them, and leaves those that code has moved.
	void moveTo(std::shared_ptr<const Places> next);

	const Blueprint& plan;

private:
	std::shared_ptr<Widget> build(const Blueprint& control);
	void move(const Blueprint& control, const Places& next, const Node* parent) const;

	std::vector<std::weak_ptr<Widget>> controls; // by their numbers
	std::shared_ptr<const Places> places;
};

// What a layout file says, and the trees that were made from it.
struct Layout {
	Blueprint root;
	Value timelines;
	std::vector<std::shared_ptr<LayoutCopy>> copies; // the newest last
	std::size_t tidyAt = 0;
	// Cells by their number and width, and the whole file as 0 in a window of the width.
	std::map<std::pair<std::size_t, double>, std::shared_ptr<const Places>> placed;

	std::shared_ptr<const Places> placesInWindow();
	// Without a width, the cell takes the room that it needs.
	std::shared_ptr<const Places> placesOfCell(const Blueprint& cell, double width = 0);

	std::shared_ptr<LayoutCopy> newestCopy() const;
	std::shared_ptr<LayoutCopy> leavingOrNewestCopy() const;
};

// The layout files: JSON, one control inside another.
//
//	{"name": "TipsUi_Reward", "children": [
//		{"name": "Panel_Shade"},
//		{"name": "Panel_RewardBox", "size": [760, 560], "children": [
//			{"name": "T_Text_Title", "text": "奖励邮箱"},
//			{"name": "T_Btn_Close"},
//			{"name": "T_ItemList"},
//			{"name": "T_Btn_RewardAll", "text": "全部领取"}]}]}
//
// Every control needs a name, and nothing else is required. `./play --layouts DIR` leaves a picture of each layout in
// DIR.
//
// kind        panel, button, image, text, check, bar, edit, list, scroll, page, rich, number or bitmapText. By default
//             the name tells the kind: "T_Btn_Close" is a button, "T_ItemList" a list. Names without such a word belong
//             to panels.
//
// A control without a place of its own is arranged by its panel. `flow` on the panel chooses how:
//
// lines       In lines that wrap, in the order of the file: first the title, with the exits at its right end; then
//             everything else; the buttons last. Lists and scroll views share the room that is left over. This is the
//             default.
// row, column In one line, side by side or one below the other.
// cell        Texts and bars one below the other, and everything else beside them: an icon, texts, a button.
// pile        All in the same place, for alternatives of which one is visible.
//
// If there is not enough room, everything becomes smaller. A panel without a name only groups its controls.
//
// A control is placed by hand with:
//
// left, right, top, bottom
//             The distance from these edges of its panel. Two opposite ones stretch the control; without any in one
//             direction, it is centred there. `inset` sets all four.
// pos         The position [x, y] of its `anchor` ([0 to 1, 0 to 1]) from the lower left corner of its panel. On the
// root,
//             it is meant for a window of 960 by 640: in a wider one the control moves along, and what is 960 wide
//             stays as wide as the window.
// size, width, height
//             Replace the usual size of its kind. Panels without a width become as wide as the list they are added to.
//
// repeat      Makes this number of copies. "#" in their names, texts and pictures becomes the number of the copy,
// from 1.
//             If repeated controls are inside each other, the last "#" is the number of the innermost one and the one
//             before it that of the next one outwards: "T_Btn_#_#". Copies that are placed by hand form a grid with
//             `columns` (by default a single row) and a `gap` between them. Two opposite edges stretch the whole grid.
// style       Adds the keys and children of an entry in Styles.json. The control's own keys take precedence. A control
//             without a style takes the one that is named like a word of its name, if the kinds match: "T_Image_Lock_1"
//             is a lock, "T_Btn_Close" a cross. Panels with children and images and buttons with a text or picture
//             don't.
//
// Looks       text, label (in grey, in front of a text), fontSize, align (left, centre, right), lines (that a text has
//             room for), color (of a text or behind a panel: a name from engine/Palette.h or [red, green, blue]),
//             opacity (0 to 255), picture, pictures {normal, pressed, disabled, selected, mark, markDisabled}, scale,
//             rotation, z, background (of a panel: board, inlay, light, shade, screen or none; by default, panels on
//             the root are boards and panels on those are inlays)
// Switches    visible, touch, enabled, bright
// State       selected, percent, direction (vertical, horizontal, both), margin (between the items of a list)
//
// At the root, `timelines` holds animations by their names, see Timeline.h.
class Layouts {
public:
	Layouts();

	// A new tree, which belongs to nobody yet. The file is read once. If it is missing or broken, that is logged as a
	// mistake, and an empty panel stands in for it.
	std::shared_ptr<Widget> load(std::string_view file);
	// One control of it alone, as lists need it for each of their rows; null if the file has no such control. Unless
	// the file gives it a position, it fits the lower left corner of what it is added to.
	std::shared_ptr<Widget> loadCell(std::string_view file, std::string_view name);
	// A tree from what a file would say.
	std::shared_ptr<Widget> build(std::string_view name, const Value& description);

	// What was loaded under this name, with or without a folder and ".json"; null if nothing was.
	std::shared_ptr<Layout> find(std::string_view file) const;
	// What is wrong with the file: it is missing, or it can't be read. "" if nothing is.
	std::string mistakeIn(std::string_view file) const;

private:
	std::shared_ptr<Layout> read(std::string_view file);
	std::shared_ptr<Layout> add(std::string_view name, const Value& description);
	static std::shared_ptr<Widget> copyOf(Layout& layout);
	static std::shared_ptr<LayoutCopy> newCopy(Layout& layout, const Blueprint& plan,
	                                           std::shared_ptr<const Places> places);
	const Value& styles();
	// Follows a window that has changed its shape.
	void follow();

	std::map<std::string, std::shared_ptr<Layout>, std::less<>> kept;
	std::optional<Value> sharedStyles;
};

Layouts& layouts();

// "TipsUi" for "UIStudio/UI/TipsUi.json".
std::string_view layoutName(std::string_view file);

} // namespace engine
