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

// The layout files: JSON, one control in another.
//
//	{"name": "TipsUi_Reward", "children": [
//		{"name": "Panel_Shade"},
//		{"name": "Panel_RewardBox", "size": [760, 560], "children": [
//			{"name": "T_Text_Title", "text": "奖励邮箱"},
//			{"name": "T_Btn_Close"},
//			{"name": "T_ItemList"},
//			{"name": "T_Btn_RewardAll", "text": "全部领取"}]}]}
//
// Only the name is needed. `./play --layouts DIR` leaves a picture of each layout in DIR, without any code.
//
// kind        panel, button, image, text, check, bar, edit, list, scroll, page, rich, number or bitmapText. By default
//             the name tells it: "T_Btn_Close" is a button, "T_ItemList" a list, and what nothing is known of a panel.
//
// A control without a place of its own flows: its panel arranges it. `flow` on the panel chooses how:
//
// lines       (the default) In lines that wrap, in the order of the file: first the title, with the exits at its right
//             end; then everything else; the buttons last. Lists share the room that is left over.
// row, column One line, side by side or one below the other.
// cell        Lines of text one below the other, with everything else beside them: an icon, texts, a button.
// pile        All in the same place, for alternatives of which only one is visible.
//
// What has no room becomes smaller, all of it together; in a scroll view it goes on below. A control is placed by hand
// with
//
// left, right, top, bottom
//             The distance from these edges of its panel. Two opposite ones stretch it; in a direction without any it
//             stands in the middle. `inset` sets all four.
// pos         [x, y] of its `anchor` ([0 to 1, 0 to 1]), from the lower left corner of its panel. On the root it counts
// in
//             a window of 960 by 640; in a wider window it moves along, and what is 960 wide stays as wide as the
//             window.
// size, width, height
//             In place of the usual size of its kind. Without a width, a cell becomes as wide as the list that it is
//             added to.
//
// repeat      Makes so many copies. In names, texts and pictures, "#" becomes the number of the copy, from 1. With
//             repeated controls inside each other the last "#" is the number of the innermost one, the one before it
//             that of the next one outwards: "T_Btn_#_#". Copies that are placed by hand form a grid with `columns` (by
//             default one row) and a `gap` between them; two opposite edges stretch the whole grid.
// style       The name of an entry in Styles.json, whose keys and children are added to those of the control; its own
// keys
//             count more. An image, a button, a text or an empty panel without a style takes the one that is called
//             like a word of its name: "T_Image_Lock_1" is a lock. A button or an image with a text or picture doesn't.
//
// switches    visible, touch, enabled, bright
// look        text, fontSize, align (left, centre, right), wrap (room for several lines), color (of the text, or behind
//             what a panel holds: a name from engine/Palette.h or [red, green, blue]), opacity (0 to 255),
//             picture, pictures {normal, pressed, disabled, selected, mark, markDisabled}, scale, rotation, z,
//             background (of a panel: board, inlay, shade, screen or none; by default, panels on the root are boards
//             and panels on boards are inlays)
// state       selected, percent, direction (vertical, horizontal, both), margin (between the items of a list)
//
// At the root, `timelines` holds the movements by their names, see Timeline.h.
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
