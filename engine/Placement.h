#pragma once

#include "engine/Geometry.h"
#include "engine/Value.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Widget;

// Layouts are designed for a window of this width.
inline constexpr double designWidth = 960;

// One control as its layout file describes it.
struct Blueprint {
	enum class Kind {
		Panel,
		Button,
		Image,
		Text,
		Check,
		Bar,
		Edit,
		List,
		Scroll,
		Page,
		Rich,
		Number,
	};
	enum class Flow { Lines, Row, Column, Cell, Pile };
	// Titles and exits, such as the button that closes a pop-up, stand at the top of their panel.
	enum class Role { Content, Title, Exit };
	struct Setting {
		void (*apply)(Widget& widget, const Value& value);
		Value value;
	};
	// The place of a repeated control among its copies.
	struct Grid {
		int index = 0;
		int count = 1;
		int columns = 1;
		double gap = 10;
	};

	std::string name;
	std::size_t number = 0; // in the order of the file, parents first
	std::size_t count = 1;  // with all controls inside it
	Kind kind = Kind::Panel;
	Role role = Role::Content;
	std::shared_ptr<Widget> (*create)() = nullptr;
	Point anchor;
	std::optional<Point> pos;
	std::optional<double> left, right, top, bottom;
	std::optional<double> width, height;
	Grid grid;
	Flow flow = Flow::Lines;
	std::string text;
	double fontSize = 24;
	int lines = 1; // that a text has room for
	std::vector<Setting> settings;
	std::vector<Blueprint> children;

	bool isText() const;
	// Does the file place the control, or does its panel?
	bool isPlaced() const;
	// This control or the first one inside it with this name. Null if there is none.
	const Blueprint* find(std::string_view wanted) const;
};

// The place of one control within its panel.
struct Place {
	Rect area;
	Size inside;      // of a scroll view: larger than itself where its content needs it
	double scale = 1; // of its text

	Size size() const { return {area.width, area.height}; }
	Point position(Point anchor) const { return {area.x + anchor.x * area.width, area.y + anchor.y * area.height}; }
};

// The places of a control and of all controls inside it.
class Places {
public:
	explicit Places(const Blueprint& plan) : first(plan.number), all(plan.count) {}

	Place& operator[](const Blueprint& control) { return all.at(control.number - first); }
	const Place& operator[](const Blueprint& control) const { return all.at(control.number - first); }

private:
	std::size_t first;
	std::vector<Place> all;
};

// Places everything inside a control of this size, by the rules in Layout.h. Positions on the control itself count from
// `origin`: the root of a layout may be larger than the design, which then lies in its middle.
Places place(const Blueprint& plan, Size size, Point origin = {});
// The size that a control takes if nothing gives it one and the room has this width.
Size naturalSize(const Blueprint& plan, double room);

} // namespace engine
