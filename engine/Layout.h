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

// The controls that were created together from a layout file. The copy exists as long as one of them does, even after
// they were moved to other parents.
class LayoutCopy {
public:
	LayoutCopy(const Blueprint& plan, std::shared_ptr<const Places> places);

	std::shared_ptr<Widget> build() { return build(plan); }

	bool isThere() const;
	bool isRunning() const;
	bool isLeaving() const;

	// Null if the control no longer exists, or if this is a copy of another part of the file.
	std::shared_ptr<Widget> control(const Blueprint& control) const;
	// The position that the layout gives to this control of the copy.
	Point home(const Blueprint& control, const Widget& widget) const
	{
		return (*places)[control].position(widget.anchor());
	}
	bool isAt(const std::shared_ptr<const Places>& given) const { return places == given; }
	// Moves and resizes the controls. Those that code has moved keep their distance from where the layout places them,
	// and those that code has resized keep their size.
	void moveTo(std::shared_ptr<const Places> next);

	const Blueprint& plan;

private:
	std::shared_ptr<Widget> build(const Blueprint& control);
	void move(const Blueprint& control, const Places& next, const Node* parent) const;
	void resize(Widget& panel, const Blueprint& described, Size next) const;

	std::vector<std::weak_ptr<Widget>> controls; // by their numbers
	std::shared_ptr<const Places> places;
};

// The content of a layout file, and the copies that were made of it.
struct Layout {
	Blueprint root;
	Value timelines;
	std::vector<std::shared_ptr<LayoutCopy>> copies; // the newest last
	std::size_t tidyAt = 0;
	// Calculated before: the places of the whole file, and those of single controls by their number and width.
	std::shared_ptr<const Places> inWindow;
	std::map<std::pair<std::size_t, double>, std::shared_ptr<const Places>> cells;

	// The places of all controls in the current window.
	std::shared_ptr<const Places> placesInWindow();
	// The places inside a single cell. With a width of 0, the cell is as wide as it needs to be.
	std::shared_ptr<const Places> placesOfCell(const Blueprint& cell, double width = 0);

	// Creates all controls of the file.
	std::shared_ptr<Widget> build();
	std::shared_ptr<LayoutCopy> newCopy(const Blueprint& plan, std::shared_ptr<const Places> places);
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
// Only the names are needed. `./play --layouts DIR` leaves a picture of each layout in DIR.
//
// Design a layout for a window of 960 by 640: its root fills the window, and no window has fewer points than these in
// either direction. Long phones have up to 1422 by 640, tablets 960 by 720. What has a size keeps it everywhere. Boards
// without edges stay in the middle; what belongs to the border of the window is tied to it with `left`, `right`, `top`
// and `bottom`; the content of a full screen is tied to the top and the bottom and has a width; and pictures that fill
// the window are at least 1422 by 720.
// A page that is shown inside a full screen has its own file. Give its root a width, and the distances from the top and
// the bottom of the window, so that it grows with the screen.
//
// kind      panel, button, image, text, check, bar, edit, list, scroll, page, rich or number (a text in gold). By
//           default the name tells the kind: "T_Btn_Close" is a button, "T_ItemList" a list. Without such a word in
//           its name, a control is a panel.
//
// A control without a place of its own is arranged by its panel. `flow` on the panel chooses how:
//
// lines     In lines that wrap, in the order of the file: first the title, with the exits at its right end (controls
//           whose `role` is "title" or "exit", which the styles set); then everything else; the buttons last. Lists and
//           scroll views share the room that is left over. This is the default.
// row       In one line, side by side.
// column    One below the other, texts at the left.
// cell      Texts and bars one below the other, and everything else beside them: an icon, texts, a button.
// pile      All in the same place, for alternatives of which one is visible.
//
// If there isn't enough room, everything becomes smaller. A panel without a name only groups its controls.
//
// A control is placed by hand with:
//
// edges     left, right, top, bottom: the distances from these edges of its panel. Two opposite ones stretch the
//           control; in a direction without any it is centred. `inset` sets all four.
// pos       The position [x, y] of its `anchor` (both from 0 to 1) from the lower left corner of its panel. On the
//           root, it counts from the corner of an area of 960 by 640 in the middle of the window, so that such
//           controls keep their places on a picture that is in the middle, too.
// size      [width, height], or only `width` or `height`, in place of the usual size of its kind. A panel without a
//           width becomes as wide as the list that it is added to.
//
// What makes layouts short:
//
// repeat    Makes this number of copies. "#" in their names, texts and pictures becomes the number of the copy, from
//           1. If repeated controls are inside each other, the last "#" is the number of the innermost one, and the
//           one before it that of the next one outwards: "T_Btn_#_#". Copies that are placed by hand form a grid
//           with `columns` (by default a single row) and a `gap` between them; two opposite edges stretch the whole
//           grid.
// style     Adds the keys and children of an entry in Styles.json; the control's own keys take precedence. A control
//           without a style takes the one that is named like a word of its name, if the kind is the same:
//           "T_Image_Lock_1" is a lock, "T_Btn_Close" a cross. Panels with children, and buttons and images with a
//           text or picture, don't.
//
// The other keys:
//
// look      text, label (in grey in front of a text), fontSize, align (left, centre, right), lines (that a text has
//           room for), color (of a text or a bar, or behind a panel: a name from engine/Palette.h or [red, green,
//           blue]), outline (the colour around the letters of a text), opacity (0 to 255), picture (also in front of a
//           text, such as the coin of a price), pictures {normal, pressed, disabled, selected, mark, markDisabled},
//           scale, rotation, z, and the background of a panel (board, inlay, light, shade, screen, none). By default,
//           panels on the root are boards, and panels on those are inlays.
// switches  visible, touch, enabled, bright
// reach     [left, bottom, right, top]: how far beyond its edges a control takes touches, for example on the name below
//           an icon
// state     selected, percent, direction (vertical, horizontal, both), margin (between the items of a list)
//
// At the root, `timelines` holds animations by their names, see Timeline.h.
class Layouts {
public:
	Layouts();

	// Creates the controls of a layout file. The file is read only once. If it is missing or broken, that is logged as
	// a mistake, and an empty panel is returned.
	std::shared_ptr<Widget> load(std::string_view file);
	// Creates a single control of the file with everything inside it, such as the cell of a list. Returns null if the
	// file has no such control.
	std::shared_ptr<Widget> loadCell(std::string_view file, std::string_view name);
	// Creates the controls of a layout that comes from the code and not from a file.
	std::shared_ptr<Widget> build(std::string_view name, const Value& description);

	// The layout with this name, with or without a folder and ".json". Null if it has not been loaded.
	std::shared_ptr<Layout> find(std::string_view file) const;
	// Why the file can't be read, or "" if it can.
	std::string mistakeIn(std::string_view file) const;

private:
	std::shared_ptr<Layout> read(std::string_view file);
	std::shared_ptr<Layout> add(std::string_view name, const Value& description);
	const Value& styles();
	void followWindow();

	std::map<std::string, std::shared_ptr<Layout>, std::less<>> kept;
	std::optional<Value> sharedStyles;
};

Layouts& layouts();

// "TipsUi" for "UIStudio/UI/TipsUi.json".
std::string_view layoutName(std::string_view file);

} // namespace engine
