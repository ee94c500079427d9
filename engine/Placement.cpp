#include "engine/Placement.h"

#include "engine/Measure.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <utility>

namespace engine {

namespace {

using Kind = Blueprint::Kind;
using Flow = Blueprint::Flow;

constexpr double designWidth = 960;
constexpr double rounding = 0.001;

bool named(const Blueprint& control, std::initializer_list<std::string_view> words)
{
	return std::ranges::any_of(words,
	                           [&](std::string_view word) { return control.name.find(word) != std::string::npos; });
}

bool fillsItsPanel(const Blueprint& control)
{
	return (control.kind == Kind::Image || control.kind == Kind::Panel) && control.children.empty() && !control.size &&
	       named(control, {"Background", "Shade", "Mask", "_BG"});
}

bool isTitle(const Blueprint& control)
{
	return control.kind == Kind::Text && named(control, {"Title", "title"});
}

bool leadsBack(const Blueprint& control)
{
	return control.kind == Kind::Button && named(control, {"Back", "Close"});
}

std::vector<Blueprint*> inLine(Blueprint& panel)
{
	std::vector<Blueprint*> controls;
	for (Blueprint& child : panel.children) {
		if (!child.pos && !fillsItsPanel(child)) {
			controls.push_back(&child);
		}
	}
	return controls;
}

// Holds more than one thing.
bool isBox(const Blueprint& control)
{
	return !control.children.empty() || control.kind == Kind::List || control.kind == Kind::Scroll ||
	       control.kind == Kind::Page;
}

// Takes all the room there is.
bool stretches(const Blueprint& control)
{
	if (control.size) {
		return false;
	}
	if (control.kind == Kind::List || control.kind == Kind::Scroll || control.kind == Kind::Page) {
		return true;
	}
	return std::ranges::any_of(control.children, [](const Blueprint& child) { return !child.pos && stretches(child); });
}

struct Row {
	std::vector<Blueprint*> items;
	enum class Part { Top, Small, Boxes, Buttons } part = Part::Small;
	double width = 0;
	double height = 0;
	bool stretches = false;
};

Row::Part partOf(const Blueprint& control)
{
	return isTitle(control) || leadsBack(control) ? Row::Part::Top
	       : control.kind == Kind::Button         ? Row::Part::Buttons
	       : isBox(control)                       ? Row::Part::Boxes
	                                              : Row::Part::Small;
}

Size extentOf(const std::vector<Row>& rows, double gap)
{
	Size extent;
	for (const Row& row : rows) {
		extent.width = std::max(extent.width, row.width);
		extent.height += row.height + (extent.height > 0 ? gap : 0);
	}
	return extent;
}

// Works at one scale; a panel without room for everything at this one takes a smaller one.
class Placement {
public:
	explicit Placement(double scale) : scale(scale) {}

	// Gives everything in the panel its place. `along` is how much wider than the design the window is, for what
	// stands where the file says.
	static void arrange(Blueprint& panel, double scale, double along = 1);

private:
	static double fittingScale(Blueprint& panel, double scale);
	bool fits(Blueprint& panel) const;
	void fill(Blueprint& panel) const;
	double gap() const { return 10 * scale; }
	double margin() const { return 14 * scale; }
	double roomIn(const Blueprint& panel) const;

	// How large things would like to be. A panel's own answer leaves those in it with theirs.
	Size natural(Blueprint& control, double room) const;
	Size naturalPanel(Blueprint& panel, double room) const;
	Size naturalText(const Blueprint& text, double room) const;
	void measureChildren(Blueprint& panel, double room) const;

	std::vector<Row> rows(Blueprint& panel, double room) const;
	void arrange(std::vector<Row>& rows, Rect area) const;
	void arrange(const Row& row, Rect area) const;
	void arrangeTop(const Row& row, Rect area) const;
	void pile(Blueprint& panel) const;
	void stand(Blueprint& control, double along) const;

	double scale;
};

void put(Blueprint& control, Rect area)
{
	control.extent = {area.width, area.height};
	control.position = {area.x + control.anchor.x * area.width, area.y + control.anchor.y * area.height};
}

// In the middle of an area.
void centre(Blueprint& control, Rect area)
{
	const Size size = control.extent;
	put(control, {area.centre().x - size.width / 2, area.centre().y - size.height / 2, size.width, size.height});
}

Size Placement::natural(Blueprint& control, double room) const
{
	if (control.size) {
		return *control.size;
	}
	const auto scaled = [this](double width, double height) { return Size{width * scale, height * scale}; };
	const double textWide = textWidth(control.text, control.fontSize);
	switch (control.kind) {
	case Kind::Panel: return control.children.empty() ? scaled(110, 70) : naturalPanel(control, room);
	case Kind::Button: return scaled(std::max(120.0, textWide + 36), 46);
	case Kind::Check: return scaled(std::max(110.0, textWide + 30), 42);
	case Kind::Text: return naturalText(control, room);
	case Kind::Number:
	case Kind::BitmapText: return scaled(100, control.fontSize * lineHeight);
	case Kind::Image: return scaled(76, 76);
	case Kind::Bar: return scaled(220, 20);
	case Kind::Edit: return scaled(260, 44);
	case Kind::Rich: return {std::min(room, 420 * scale), 100 * scale};
	case Kind::List:
	case Kind::Scroll:
	case Kind::Page: return scaled(260, 180);
	}
	return {};
}

Size Placement::naturalText(const Blueprint& text, double room) const
{
	const double line = text.fontSize * lineHeight;
	if (!text.wraps) {
		return {std::max(140.0, textWidth(text.text, text.fontSize) + 10) * scale, line * scale};
	}
	constexpr double wide = 420;
	constexpr double lines = 3;
	const double height = std::max(lines * line, measure(text.text, text.fontSize, wide).height);
	return {std::min(room, wide * scale), height * scale};
}

void Placement::measureChildren(Blueprint& panel, double room) const
{
	for (Blueprint& child : panel.children) {
		child.extent = natural(child, room);
	}
}

// About one and a half times as wide as high, like most things that are pleasant to look at.
Size Placement::naturalPanel(Blueprint& panel, double room) const
{
	constexpr double shape = 1.6;
	constexpr int together = 3; // buttons, between which the player decides
	const double inner = std::max(room - 2 * margin(), 1.0);
	measureChildren(panel, inner);
	double area = 0;
	Size largest;
	double buttons = 0;
	int buttonCount = 0;
	for (const Blueprint* child : inLine(panel)) {
		const Size size = child->extent;
		area += (size.width + gap()) * (size.height + gap());
		largest = {std::max(largest.width, size.width), std::max(largest.height, size.height)};
		if (partOf(*child) == Row::Part::Buttons && buttonCount++ < together) {
			buttons += size.width + (buttonCount > 1 ? gap() : 0);
		}
	}
	if (panel.flow != Flow::Pile) {
		const double width = std::min(inner, std::max({largest.width, buttons, std::sqrt(area * shape)}));
		largest = extentOf(rows(panel, width), gap());
	}
	return {largest.width + 2 * margin(), largest.height + 2 * margin()};
}

std::vector<Row> Placement::rows(Blueprint& panel, double room) const
{
	std::vector<Row> lines;
	const auto add = [&](Blueprint& control, Row::Part part, bool newLine = false) {
		const Size size = control.extent;
		if (lines.empty() || lines.back().part != part || newLine ||
		    (panel.flow != Flow::Row && lines.back().width + gap() + size.width > room + rounding)) {
			lines.push_back({.part = part});
		}
		Row& row = lines.back();
		row.width += size.width + (row.items.empty() ? 0 : gap());
		row.height = std::max(row.height, size.height);
		row.stretches = row.stretches || stretches(control);
		row.items.push_back(&control);
	};
	if (panel.flow != Flow::Automatic) {
		for (Blueprint* child : inLine(panel)) {
			add(*child, Row::Part::Small, panel.flow == Flow::Column);
		}
		return lines;
	}
	// The top first, the buttons last, all else as it comes.
	std::vector<Blueprint*> inOrder = inLine(panel);
	std::ranges::stable_sort(inOrder, {}, [](const Blueprint* control) {
		const Row::Part part = partOf(*control);
		return part == Row::Part::Top ? 0 : part == Row::Part::Buttons ? 2 : 1;
	});
	for (Blueprint* child : inOrder) {
		add(*child, partOf(*child));
	}
	return lines;
}

void Placement::arrange(Blueprint& panel, double scale, double along)
{
	scale = fittingScale(panel, scale);
	const Placement placement(scale);
	placement.fill(panel);
	for (Blueprint& child : panel.children) {
		child.scale = scale;
		if (child.pos) {
			placement.stand(child, along);
		} else if (fillsItsPanel(child)) {
			put(child, {0, 0, panel.extent.width, panel.extent.height});
		}
		if (!child.children.empty()) {
			arrange(child, scale);
		}
	}
}

// The largest scale, from the given one downwards, at which everything has room.
double Placement::fittingScale(Blueprint& panel, double scale)
{
	if (panel.kind != Kind::Panel || panel.flow == Flow::Pile) {
		return scale;
	}
	constexpr double step = 0.9;
	constexpr double smallest = 0.5;
	double smaller = scale;
	while (!Placement(smaller).fits(panel)) {
		if (smaller * step < smallest) {
			// Where the file gives a size, nothing is gained by making the rest smaller.
			const bool isGiven =
			    std::ranges::any_of(panel.children, [](const Blueprint& child) { return child.size.has_value(); });
			return isGiven ? scale : smaller;
		}
		smaller *= step;
	}
	return smaller;
}

double Placement::roomIn(const Blueprint& panel) const
{
	return panel.size ? panel.extent.width : panel.extent.width - 2 * margin();
}

// Margins give way before anything becomes smaller.
bool Placement::fits(Blueprint& panel) const
{
	measureChildren(panel, roomIn(panel));
	const Size needed = extentOf(rows(panel, roomIn(panel)), gap());
	return needed.width <= panel.extent.width + rounding && needed.height <= panel.extent.height + rounding;
}

void Placement::fill(Blueprint& panel) const
{
	measureChildren(panel, roomIn(panel));
	if (panel.kind == Kind::List) {
		return; // It stacks its items by itself.
	}
	if (panel.kind == Kind::Page || panel.flow == Flow::Pile) {
		pile(panel);
		return;
	}
	std::vector<Row> lines = rows(panel, roomIn(panel));
	const Size needed = extentOf(lines, gap());
	Size size = panel.extent;
	if (panel.kind == Kind::Scroll) {
		size.height = std::max(size.height, needed.height + 2 * margin());
		panel.inside = size;
	}
	const double side = std::clamp((size.width - needed.width) / 2, 0.0, margin());
	const double edge = std::clamp((size.height - needed.height) / 2, 0.0, margin());
	arrange(lines, {side, edge, size.width - 2 * side, size.height - 2 * edge});
}

// Where the file says.
void Placement::stand(Blueprint& control, double along) const
{
	const double toCentre = (0.5 - control.anchor.x) * control.extent.width;
	control.position = {(control.pos->x + toCentre) * along, control.pos->y};
	if (control.extent.width == designWidth) {
		control.extent.width *= along;
	}
	control.position.x -= (0.5 - control.anchor.x) * control.extent.width;
}

// One above the other. Boxes and lists fill the panel, so that one hides the other.
void Placement::pile(Blueprint& panel) const
{
	const Rect inner{margin(), margin(), panel.extent.width - 2 * margin(), panel.extent.height - 2 * margin()};
	for (Blueprint* child : inLine(panel)) {
		if (isBox(*child) && !child->size) {
			put(*child, inner);
		} else {
			centre(*child, inner);
		}
	}
}

void Placement::arrange(std::vector<Row>& rows, Rect area) const
{
	const double spare = std::max(0.0, area.height - extentOf(rows, gap()).height);
	const auto stretching = std::ranges::count_if(rows, &Row::stretches);
	double top = area.y + area.height;
	bool isBelowTitle = false;
	for (Row& row : rows) {
		if (row.stretches) {
			row.height += spare / static_cast<double>(stretching);
		}
		// Without a list, what is below the title stands in the middle of the room.
		if (row.part != Row::Part::Top && !std::exchange(isBelowTitle, true) && stretching == 0) {
			top -= spare / 2;
		}
		top -= row.height;
		arrange(row, {area.x, top, area.width, row.height});
		top -= gap();
	}
}

void Placement::arrange(const Row& row, Rect area) const
{
	if (row.part == Row::Part::Top) {
		arrangeTop(row, area);
		return;
	}
	if (row.items.size() == 1 && row.items.front()->kind == Kind::Text && !row.items.front()->size) {
		// A text alone in its line has all of it.
		put(*row.items.front(), area);
		return;
	}
	const auto stretching = std::ranges::count_if(row.items, [](const Blueprint* item) { return stretches(*item); });
	const double spare = std::max(0.0, area.width - row.width);
	double x = stretching > 0 ? area.x : area.x + spare / 2;
	for (Blueprint* item : row.items) {
		if (stretches(*item)) {
			item->extent = {item->extent.width + spare / static_cast<double>(stretching), area.height};
		}
		centre(*item, {x, area.y, item->extent.width, area.height});
		x += item->extent.width + gap();
	}
}

// Titles in the middle, the ways out at the right.
void Placement::arrangeTop(const Row& row, Rect area) const
{
	double right = area.x + area.width;
	double titles = 0;
	for (Blueprint* item : row.items) {
		const double width = item->extent.width;
		if (leadsBack(*item)) {
			centre(*item, {right - width, area.y, width, area.height});
			right -= width + gap();
		} else {
			titles += width + (titles > 0 ? gap() : 0);
		}
	}
	double x = std::min(area.centre().x - titles / 2, right - titles);
	for (Blueprint* item : row.items) {
		if (!leadsBack(*item)) {
			centre(*item, {x, area.y, item->extent.width, area.height});
			x += item->extent.width + gap();
		}
	}
}

} // namespace

const Blueprint* Blueprint::find(std::string_view wanted) const
{
	if (name == wanted) {
		return this;
	}
	for (const Blueprint& child : children) {
		if (const Blueprint* found = child.find(wanted)) {
			return found;
		}
	}
	return nullptr;
}

void place(Blueprint& root, Size window)
{
	const Size size = root.size.value_or(window);
	put(root, {0, 0, size.width, size.height});
	Placement::arrange(root, 1, root.size ? 1 : window.width / designWidth);
}

} // namespace engine
