#include "engine/Placement.h"

#include "engine/Measure.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>
#include <string_view>

namespace engine {

namespace {

using Kind = Blueprint::Kind;
using Flow = Blueprint::Flow;

constexpr double designWidth = 960;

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

Size extentOf(const std::vector<Row>& rows, double gap)
{
	Size extent;
	for (const Row& row : rows) {
		extent.width = std::max(extent.width, row.width);
		extent.height += row.height + (extent.height > 0 ? gap : 0);
	}
	return extent;
}

// Works at one scale; what doesn't fit is tried again at a smaller one.
class Placement {
public:
	explicit Placement(double scale) : scale(scale) {}

	// `along` is how much wider than the design the window is, for the controls of a root that stand where its file
	// says.
	static void arrange(Blueprint& panel, Size size, double scale, double along = 1);

private:
	double gap() const { return 10 * scale; }
	double margin() const { return 14 * scale; }

	Size natural(Blueprint& control, double room) const;
	Size naturalPanel(Blueprint& panel, double room) const;
	std::vector<Row> rows(Blueprint& panel, double room) const;
	void arrange(std::vector<Row>& rows, Size inner) const;
	void arrange(Row& row, Rect area) const;
	void arrangeTop(Row& row, Rect area) const;
	void stand(Blueprint& control, double room, double along) const;

	double scale;
};

void put(Blueprint& control, Rect area)
{
	control.extent = {area.width, area.height};
	control.position = {area.x + control.anchor.x * area.width, area.y + control.anchor.y * area.height};
}

Size Placement::natural(Blueprint& control, double room) const
{
	if (control.size) {
		return *control.size;
	}
	const auto scaled = [this](double width, double height) { return Size{width * scale, height * scale}; };
	const double textWide = textWidth(control.text, control.fontSize);
	const double line = control.fontSize * lineHeight;
	switch (control.kind) {
	case Kind::Panel: return control.children.empty() ? scaled(110, 70) : naturalPanel(control, room);
	case Kind::Button: return scaled(std::max(120.0, textWide + 36), 46);
	case Kind::Check: return scaled(std::max(110.0, textWide + 30), 42);
	case Kind::Text:
		if (control.wraps) {
			constexpr double wide = 420;
			const double height = std::max(3 * line, measure(control.text, control.fontSize, wide).height);
			return {std::min(room, wide * scale), height * scale};
		}
		return scaled(std::max(140.0, textWide + 10), line);
	case Kind::Number:
	case Kind::BitmapText: return scaled(100, line);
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

// About one and a half times as wide as high, like most things that are pleasant to look at.
Size Placement::naturalPanel(Blueprint& panel, double room) const
{
	constexpr double shape = 1.6;
	const double inner = std::max(room - 2 * margin(), 1.0);
	constexpr int together = 3; // buttons, which decide something between them
	double area = 0;
	double widest = 0;
	double buttons = -gap();
	int buttonCount = 0;
	for (Blueprint& child : panel.children) {
		if (child.pos || fillsItsPanel(child)) {
			continue;
		}
		const Size size = natural(child, inner);
		area += (size.width + gap()) * (size.height + gap());
		widest = std::max(widest, size.width);
		if (child.kind == Kind::Button && !leadsBack(child) && buttonCount++ < together) {
			buttons += size.width + gap();
		}
	}
	const double width = std::min(inner, std::max({widest, buttons, std::sqrt(area * shape)}));
	const Size extent = extentOf(rows(panel, width), gap());
	return {extent.width + 2 * margin(), extent.height + 2 * margin()};
}

std::vector<Row> Placement::rows(Blueprint& panel, double room) const
{
	std::vector<Row> lines;
	const auto add = [&](Blueprint& control, Row::Part part, bool newLine) {
		const Size size = natural(control, room);
		if (lines.empty() || lines.back().part != part || newLine ||
		    (panel.flow != Flow::Row && lines.back().width + gap() + size.width > room)) {
			lines.push_back({.part = part});
		}
		Row& row = lines.back();
		row.width += size.width + (row.items.empty() ? 0 : gap());
		row.height = std::max(row.height, size.height);
		row.stretches = row.stretches || stretches(control);
		row.items.push_back(&control);
	};
	const auto each = [&](auto&& visit) {
		for (Blueprint& child : panel.children) {
			if (!child.pos && !fillsItsPanel(child)) {
				visit(child);
			}
		}
	};
	if (panel.flow != Flow::Automatic) {
		each([&](Blueprint& child) { add(child, Row::Part::Small, panel.flow == Flow::Column); });
		return lines;
	}
	const auto isTop = [](const Blueprint& child) { return isTitle(child) || leadsBack(child); };
	const auto isBottom = [&](const Blueprint& child) { return child.kind == Kind::Button && !isTop(child); };
	each([&](Blueprint& child) {
		if (isTitle(child)) {
			add(child, Row::Part::Top, false);
		}
	});
	each([&](Blueprint& child) {
		if (leadsBack(child)) {
			add(child, Row::Part::Top, false);
		}
	});
	each([&](Blueprint& child) {
		if (!isTop(child) && !isBottom(child)) {
			add(child, isBox(child) ? Row::Part::Boxes : Row::Part::Small, false);
		}
	});
	each([&](Blueprint& child) {
		if (isBottom(child)) {
			add(child, Row::Part::Buttons, false);
		}
	});
	return lines;
}

void Placement::arrange(Blueprint& panel, Size size, double scale, double along)
{
	constexpr double smaller = 0.9;
	constexpr double smallest = 0.3;
	while (true) {
		const Placement placement(scale);
		const Size inner{size.width - 2 * placement.margin(), size.height - 2 * placement.margin()};
		std::vector<Row> rows = placement.rows(panel, inner.width);
		const Size needed = extentOf(rows, placement.gap());
		constexpr double rounding = 0.001;
		const bool fits = needed.width <= inner.width + rounding && needed.height <= inner.height + rounding;
		if (fits || scale < smallest) {
			placement.arrange(rows, inner);
			break;
		}
		scale *= smaller;
	}
	for (Blueprint& child : panel.children) {
		child.scale = scale;
		if (child.pos) {
			Placement(scale).stand(child, size.width, along);
		} else if (fillsItsPanel(child)) {
			put(child, {0, 0, size.width, size.height});
		}
		if (!child.children.empty()) {
			arrange(child, child.extent, scale);
		}
	}
}

// Where the file says.
void Placement::stand(Blueprint& control, double room, double along) const
{
	control.extent = natural(control, room);
	control.position = *control.pos;
	if (along != 1) {
		const double centre = control.pos->x + (0.5 - control.anchor.x) * control.extent.width;
		if (control.extent.width == designWidth) {
			control.extent.width *= along;
		}
		control.position.x = centre * along - (0.5 - control.anchor.x) * control.extent.width;
	}
}

void Placement::arrange(std::vector<Row>& rows, Size inner) const
{
	const double spare = std::max(0.0, inner.height - extentOf(rows, gap()).height);
	const auto stretching = std::ranges::count_if(rows, &Row::stretches);
	double top = margin() + inner.height;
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
		arrange(row, {margin(), top, inner.width, row.height});
		top -= gap();
	}
}

void Placement::arrange(Row& row, Rect area) const
{
	if (row.part == Row::Part::Top) {
		arrangeTop(row, area);
		return;
	}
	const auto stretching = std::ranges::count_if(row.items, [](const Blueprint* item) { return stretches(*item); });
	const double spare = std::max(0.0, area.width - row.width);
	double x = stretching > 0 ? area.x : area.x + spare / 2;
	for (Blueprint* item : row.items) {
		Size size = natural(*item, area.width);
		if (stretches(*item)) {
			size = {size.width + spare / static_cast<double>(stretching), area.height};
		} else if (row.items.size() == 1 && item->kind == Kind::Text && !item->size) {
			// A text alone in its line has all of it.
			size.width = area.width;
			x = area.x;
		}
		put(*item, {x, area.y + (area.height - size.height) / 2, size.width, size.height});
		x += size.width + gap();
	}
}

// Titles in the middle, the ways out at the right.
void Placement::arrangeTop(Row& row, Rect area) const
{
	double right = area.x + area.width;
	double titles = -gap();
	for (Blueprint* item : row.items) {
		const Size size = natural(*item, area.width);
		if (leadsBack(*item)) {
			right -= size.width;
			put(*item, {right, area.y + (area.height - size.height) / 2, size.width, size.height});
			right -= gap();
		} else {
			titles += size.width + gap();
		}
	}
	double x = std::min(area.centre().x - titles / 2, right - titles);
	for (Blueprint* item : row.items) {
		if (!leadsBack(*item)) {
			const Size size = natural(*item, area.width);
			put(*item, {x, area.y + (area.height - size.height) / 2, size.width, size.height});
			x += size.width + gap();
		}
	}
}

} // namespace

void place(Blueprint& root, Size window)
{
	const Size size = root.size.value_or(window);
	put(root, {0, 0, size.width, size.height});
	Placement::arrange(root, size, 1, root.size ? 1 : window.width / designWidth);
}

} // namespace engine
