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

// One control as its layout file describes it, with the place that it has in the window.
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
		BitmapText,
	};
	enum class Flow { Automatic, Row, Column, Pile };
	struct Setting {
		void (*apply)(Widget& widget, const Value& value);
		Value value;
	};

	std::string name;
	std::size_t number = 0; // in the order of the file, parents first
	std::size_t count = 1;  // with all that is in it
	Kind kind = Kind::Panel;
	std::shared_ptr<Widget> (*create)() = nullptr;
	std::optional<Point> pos;
	std::optional<Size> size;
	Point anchor;
	Flow flow = Flow::Automatic;
	std::string text;
	double fontSize = 24;
	bool wraps = false;
	std::vector<Setting> settings;
	std::vector<Blueprint> children;

	// Where it stands, how large it is, and how much smaller everything around it had to become.
	Point position;
	Size extent;
	Size inside; // of a scroll view: larger than itself where need be
	double scale = 1;

	// This one or the first one in it.
	const Blueprint* find(std::string_view wanted) const;
};

// Finds a place for everything that its file gives none. The rules, for authors of layouts:
//
// 1. The root fills the window unless it has a `size`. Everything else is as large as what is in it, or as controls
//    of its kind usually are.
// 2. What the file gives holds. A control with a `pos` stands there, whatever else is there. On the root, `pos` is
//    meant for a window of 960 by 640: in a wider one it moves along, and what is 960 wide stays as wide as the window.
// 3. Images and panels called a background, a shade or a mask fill their panel and lie behind the rest of it.
// 4. The rest stands in lines, in the order of the file, as many side by side as there is room: first the title, with
//    the button that leads back or closes at its right end; then everything else; the buttons last.
// 5. Lists, and panels that hold one, share the room that is left over.
// 6. What has no room becomes smaller, all of it together. In a scroll view it goes on below instead.
//
// "flow" on a panel chooses another order: "row" and "column" put everything into one line, "pile" puts one above
// the other, for pages of which only one is visible.
void place(Blueprint& root, Size window);

} // namespace engine
