/*
 * Computes where each control of a blueprint goes, with y counting upwards. A panel's area must be
 * known before its inside is arranged: place() sets the outermost one, then arrange() finds a
 * scale at which the children fit, lets them flow into rows, cells or piles, places the others by
 * hand and descends into each child that has children. Measuring and placing share one Places
 * object: flowing() writes natural sizes there, and the later steps read them back. Measuring
 * therefore has to come before the rows are built, and has to be repeated whenever the scale
 * changes.
 */
#include "engine/Placement.h"

#include "engine/Measure.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

using Kind = Blueprint::Kind;
using Flow = Blueprint::Flow;
using Role = Blueprint::Role;
using Grid = Blueprint::Grid;
using Controls = std::vector<const Blueprint*>;

bool isView(const Blueprint& control)
{
	return control.kind == Kind::List || control.kind == Kind::Scroll || control.kind == Kind::Page;
}

bool hasSize(const Blueprint& control)
{
	return control.width && control.height;
}

// Views, and panels that hold one, share the room that is left over.
bool stretches(const Blueprint& control)
{
	// A control with a given width and height never stretches. Children placed by hand don't
	// count, since they take no part in the flow.
	return !hasSize(control) && (isView(control) || std::ranges::any_of(control.children, [](const Blueprint& child) {
		                             return !child.isPlaced() && stretches(child);
	                             }));
}

int rowsOf(const Grid& grid)
{
	// Rounds up: 7 copies in 3 columns need 3 rows. There must be at least one column.
	return (grid.count + grid.columns - 1) / grid.columns;
}

// The size of all copies of a repeated control together, and the size of one of them.
Size allOf(const Grid& grid, Size one)
{
	// The gap stands only between copies: 3 columns of 50 with a gap of 10 take 3 * 60 - 10 = 170.
	return {grid.columns * (one.width + grid.gap) - grid.gap, rowsOf(grid) * (one.height + grid.gap) - grid.gap};
}

Size oneOf(const Grid& grid, Size all)
{
	// Undoes allOf(): (170 + 10) / 3 - 10 gives 50 again.
	return {(all.width + grid.gap) / grid.columns - grid.gap, (all.height + grid.gap) / rowsOf(grid) - grid.gap};
}

// Controls side by side in one line. They belong to the same part of the panel, and the size
// covers them with the gaps between them.
struct Row {
	enum class Part { Top, Small, Boxes, Buttons };
	Part part = Part::Small;
	Controls items;
	Size size;
	bool stretches = false;
};

Row::Part partOf(const Blueprint& control)
{
	const auto isSmall = [](const Blueprint& child) { return !isView(child) && child.children.empty(); };
	// A group without a name that holds only simple controls is treated like a line of text and
	// not like a box.
	const bool isLine = control.name.empty() && std::ranges::all_of(control.children, isSmall);
	return control.role != Role::Content  ? Row::Part::Top
	       : control.kind == Kind::Button ? Row::Part::Buttons
	       : isSmall(control) || isLine   ? Row::Part::Small
	                                      : Row::Part::Boxes;
}

// Paragraphs and groups share their line with nothing else.
bool needsWholeLine(const Blueprint& control)
{
	return control.lines > 1 || (control.name.empty() && !control.children.empty());
}

Size sizeOf(const std::vector<Row>& rows, double gap)
{
	Size size;
	for (const Row& row : rows) {
		size.width = std::max(size.width, row.size.width);
		size.height += row.size.height + (size.height > 0 ? gap : 0);
	}
	return size;
}

// A cell has lines of text one below the other, and everything else beside them.
struct Cell {
	Controls left;
	Controls lines;
	Controls right;

	// What comes before the first line goes to the left, and everything else after it to the
	// right. An icon, two texts and a button become one item at the left, two lines and one item
	// at the right.
	explicit Cell(const Controls& controls)
	{
		for (const Blueprint* control : controls) {
			const bool isLine = control->isText() || control->kind == Kind::Rich || control->kind == Kind::Bar;
			(isLine ? lines : lines.empty() ? left : right).push_back(control);
		}
	}
};

struct Span {
	double start;
	double length;
};

// Stretches a control between two edges of its panel, or puts it at one of them or in the middle.
Span tie(double room, std::optional<double> near, std::optional<double> far, double length)
{
	// In a room of 200, edges of 20 and 30 give a start of 20 and a length of 150, whatever length
	// was asked for. With only the far edge of 30, a length of 50 starts at 120.
	if (near && far) {
		return {*near, std::max(0.0, room - *near - *far)};
	}
	return {near ? *near : far ? room - *far - length : (room - length) / 2, length};
}

// Measures and places controls at one scale and with margins of one width.
class Placement {
public:
	// The factor for the margins changes only the border of the panel; the gaps between controls
	// depend on the scale alone.
	explicit Placement(Places& places, double scale = 1, double margins = 1)
	    : places(places), scale(scale), margin(14 * scale * margins), gap(10 * scale)
	{
	}

	// The size that a control takes in a room of this width.
	Size natural(const Blueprint& control, double room) const;
	// Places everything inside a panel of known size. Positions on the panel itself count from `origin`.
	void arrange(const Blueprint& panel, Point origin = {}) const;

private:
	Size usual(const Blueprint& control, double room) const;
	Size naturalText(const Blueprint& text, double room) const;
	Size naturalPanel(const Blueprint& panel, double room) const;
	double pleasantWidth(const Controls& controls) const;

	// The controls that the panel has to arrange, with their natural sizes.
	Controls flowing(const Blueprint& panel, double room) const;
	// The size that they need together.
	Size sizeOf(const Blueprint& panel, const Controls& controls, double room) const;
	Size sizeOf(const Cell& cell) const;
	std::vector<Row> rows(const Blueprint& panel, const Controls& controls, double room) const;
	Placement fitting(const Blueprint& panel) const;
	bool fits(const Blueprint& panel) const;

	void flow(const Blueprint& panel) const;
	void arrange(std::vector<Row>& rows, Rect area) const;
	void arrange(const Row& row, Rect area) const;
	void arrangeTop(const Row& row, Rect area) const;
	void arrange(const Cell& cell, Rect area) const;
	void pile(const Controls& controls, Rect area) const;
	void placeByHand(const Blueprint& control, const Blueprint& panel, Point origin) const;

	// Gives the size that was last written to the places, so the control must have been measured
	// or put before.
	Size sizeOf(const Blueprint& control) const { return places[control].size(); }
	// Panels without a name only group controls.
	double marginOf(const Blueprint& panel) const { return panel.name.empty() ? 0 : margin; }
	void put(const Blueprint& control, Rect area) const;
	void centre(const Blueprint& control, Rect area) const;

	// Trials at other scales write here too. Their sizes are replaced when flow() measures again.
	Places& places;
	double scale;
	double margin;
	double gap;
};

void Placement::put(const Blueprint& control, Rect area) const
{
	places[control].area = area;
	// The scale is kept because arrange() starts with it when it descends into this control.
	places[control].scale = scale;
}

void Placement::centre(const Blueprint& control, Rect area) const
{
	const Size size = sizeOf(control);
	put(control, {area.centre().x - size.width / 2, area.centre().y - size.height / 2, size.width, size.height});
}

Size Placement::natural(const Blueprint& control, double room) const
{
	// A given width is also the room for measuring, so that the height suits the text as it will
	// wrap. Given sizes are taken as they are, without the scale.
	const Size size = hasSize(control) ? Size() : usual(control, control.width.value_or(room));
	return {control.width.value_or(size.width), control.height.value_or(size.height)};
}

Size Placement::usual(const Blueprint& control, double room) const
{
	const auto scaled = [this](double width, double height) { return Size{width * scale, height * scale}; };
	// Measured at the unscaled font size, since scaled() multiplies the result afterwards.
	const double textWide = textWidth(control.text, control.fontSize);
	switch (control.kind) {
	case Kind::Panel: return control.children.empty() ? scaled(110, 70) : naturalPanel(control, room);
	case Kind::Button: return scaled(std::max(120.0, textWide + 36), 48);
	case Kind::Check: return scaled(std::max(110.0, textWide + 30), 44);
	case Kind::Text:
	case Kind::Number: return naturalText(control, room);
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

// Leaves room for longer texts that the screen sets later.
Size Placement::naturalText(const Blueprint& text, double room) const
{
	constexpr double paragraph = 420;
	constexpr double word = 140;
	constexpr double number = 100;
	const double fontSize = text.fontSize * scale;
	const double least = (text.lines > 1 ? paragraph : text.kind == Kind::Text ? word : number) * scale;
	// A single number whose text is 60 wide gets 100 at scale 1, and one whose text is 180 wide
	// gets 190 with the gap. Paragraphs ignore the width of their text, because they wrap.
	const double line = text.lines > 1 ? 0 : textWidth(text.text, fontSize) + gap;
	const double width = std::min(std::max(least, line), room);
	const double height = text.lines * fontSize * lineHeight;
	// If the text wraps into more lines than planned, the height grows with it.
	return {width, std::max(height, measure(text.text, fontSize, width).height)};
}

Size Placement::naturalPanel(const Blueprint& panel, double room) const
{
	const double around = marginOf(panel);
	// At least 1, so that a room narrower than the margins doesn't become negative.
	const double inner = std::max(room - 2 * around, 1.0);
	Size size;
	if (const Controls controls = flowing(panel, inner); !controls.empty()) {
		// A given width is used in full; otherwise the panel picks a pleasant width within the
		// room.
		size = sizeOf(panel, controls, panel.width ? inner : std::min(inner, pleasantWidth(controls)));
		size = {size.width + 2 * around, size.height + 2 * around};
	}
	for (const Blueprint& child : panel.children) {
		if (child.isPlaced()) {
			const Size own = natural(child, room);
			const Size all = allOf(child.grid, own);
			// With a left edge of 10, a right edge of 20 and a width of 50, the panel has to be 80
			// wide, so both edges are added in front of the control.
			const Point corner =
			    child.pos ? Point{child.pos->x - child.anchor.x * own.width, child.pos->y - child.anchor.y * own.height}
			              : Point{child.left.value_or(0) + child.right.value_or(0),
			                      child.top.value_or(0) + child.bottom.value_or(0)};
			size = {std::max(size.width, corner.x + all.width), std::max(size.height, corner.y + all.height)};
		}
	}
	return size;
}

// Lets a panel come out about one and a half times as wide as high, with its first buttons side by side.
double Placement::pleasantWidth(const Controls& controls) const
{
	constexpr double shape = 1.6;
	constexpr int together = 3;
	double area = 0;
	double widest = 0;
	// Starting at minus one gap leaves gaps only between the buttons: three of 120 with a gap of
	// 10 take 380.
	double buttons = -gap;
	int buttonCount = 0;
	for (const Blueprint* control : controls) {
		const Size size = sizeOf(*control);
		area += (size.width + gap) * (size.height + gap);
		widest = std::max(widest, size.width);
		if (partOf(*control) == Row::Part::Buttons && buttonCount++ < together) {
			buttons += size.width + gap;
		}
	}
	// An area of 40000 gives a width of about 253 and so a height of about 158, which is a ratio
	// of 1.6. The widest control and the first buttons can make it wider.
	return std::max({widest, buttons, std::sqrt(area * shape)});
}

Controls Placement::flowing(const Blueprint& panel, double room) const
{
	Controls controls;
	for (const Blueprint& child : panel.children) {
		if (!child.isPlaced()) {
			const Size size = natural(child, room);
			// Only the size matters here; the position is set later. sizeOf(), rows() and
			// pleasantWidth() rely on this entry.
			put(child, {0, 0, size.width, size.height});
			controls.push_back(&child);
		}
	}
	return controls;
}

Size Placement::sizeOf(const Blueprint& panel, const Controls& controls, double room) const
{
	if (panel.flow == Flow::Cell) {
		return sizeOf(Cell(controls));
	}
	if (panel.flow != Flow::Pile) {
		return engine::sizeOf(rows(panel, controls, room), gap);
	}
	Size size;
	for (const Blueprint* control : controls) {
		// Controls in a pile lie on top of each other, so the largest width and the largest height
		// are enough.
		size = {std::max(size.width, sizeOf(*control).width), std::max(size.height, sizeOf(*control).height)};
	}
	return size;
}

Size Placement::sizeOf(const Cell& cell) const
{
	// Lines of text use the width that is left over, but need at least this much.
	Size size{cell.lines.empty() ? 0 : 140 * scale, 0};
	for (const Blueprint* line : cell.lines) {
		size.height += sizeOf(*line).height;
	}
	for (const Controls& side : {cell.left, cell.right}) {
		for (const Blueprint* item : side) {
			size = {size.width + gap + sizeOf(*item).width, std::max(size.height, sizeOf(*item).height)};
		}
	}
	return size;
}

std::vector<Row> Placement::rows(const Blueprint& panel, const Controls& controls, double room) const
{
	constexpr double rounding = 0.001;
	// In wider windows, lines break where they do in the design.
	room = std::min(room, designWidth);
	Controls inOrder = controls;
	if (panel.flow == Flow::Lines) {
		// Brings titles and exits to the front and buttons to the end. The sort is stable and
		// small controls and boxes rank equally, so they keep the author's order among themselves.
		std::ranges::stable_sort(inOrder, {}, [](const Blueprint* control) {
			const Row::Part part = partOf(*control);
			return part == Row::Part::Top ? 0 : part == Row::Part::Buttons ? 2 : 1;
		});
	}
	std::vector<Row> all;
	for (const Blueprint* control : inOrder) {
		const Size size = sizeOf(*control);
		const Row::Part own = partOf(*control);
		// Outside of Flow::Lines, all but the top controls count as one part, so that a button and
		// a text can share a line.
		const Row::Part part = panel.flow == Flow::Lines || own == Row::Part::Top ? own : Row::Part::Small;
		// With 300 already used, a gap of 10 and a control of 100, a room of 400 is exceeded and a
		// new line begins. Flow::Row never breaks, even if it becomes too wide.
		const bool isFull =
		    panel.flow != Flow::Row && !all.empty() && all.back().size.width + gap + size.width > room + rounding;
		const bool isBelow = panel.flow == Flow::Column && part != Row::Part::Top;
		const bool isAlone = panel.flow == Flow::Lines && !all.empty() &&
		                     (needsWholeLine(*control) || needsWholeLine(*all.back().items.back()));
		// The first condition also protects the later uses of the last row, which needs to exist.
		if (all.empty() || isFull || isBelow || isAlone || all.back().part != part) {
			all.push_back({.part = part});
		}
		Row& row = all.back();
		row.size.width += size.width + (row.items.empty() ? 0 : gap);
		row.size.height = std::max(row.size.height, size.height);
		row.stretches = row.stretches || stretches(*control);
		row.items.push_back(control);
	}
	return all;
}

// Margins give way first, then everything becomes smaller.
Placement Placement::fitting(const Blueprint& panel) const
{
	constexpr double step = 0.9;
	constexpr double smallest = 0.3;
	// From scale 1 this tries 1, 0.9, 0.81 and so on down to about 0.31, each with full, half and
	// no margins.
	for (double smaller = scale; smaller > smallest; smaller *= step) {
		for (const double margins : {1.0, 0.5, 0.0}) {
			if (const Placement trial(places, smaller, margins); trial.fits(panel)) {
				return trial;
			}
		}
	}
	// If nothing fits, the controls keep their scale and run over the edge rather than becoming
	// unreadable.
	return Placement(places, scale, 0);
}

bool Placement::fits(const Blueprint& panel) const
{
	constexpr double rounding = 0.001;
	// Views and piles aren't shrunk: the contents of a view need not fit into its area, and piled
	// controls don't compete for room.
	if (panel.kind != Kind::Panel || panel.flow == Flow::Pile) {
		return true;
	}
	const double around = marginOf(panel);
	const Size room{sizeOf(panel).width - 2 * around, sizeOf(panel).height - 2 * around};
	// Measures the children anew at the scale of this trial, and with it overwrites their sizes.
	const Size needed = sizeOf(panel, flowing(panel, room.width), room.width);
	return needed.width <= room.width + rounding && needed.height <= room.height + rounding;
}

void Placement::arrange(const Blueprint& panel, Point origin) const
{
	// The panel's own area must have been put already, because fitting compares the needs of the
	// children with it.
	fitting(panel).flow(panel);
	for (const Blueprint& child : panel.children) {
		if (child.isPlaced()) {
			// Controls placed by hand use the scale of this placement, not the smaller one that
			// the flowing controls may have got.
			placeByHand(child, panel, origin);
		}
		if (!child.children.empty()) {
			// Must come after the child has been put, since its size and scale are read here. The
			// child starts again with full margins and finds its own fit.
			Placement(places, places[child].scale).arrange(child);
		}
	}
}

void Placement::flow(const Blueprint& panel) const
{
	const Size size = sizeOf(panel);
	const double around = marginOf(panel);
	// The trials may have left sizes of another scale behind, so everything is measured again at
	// the scale that was chosen.
	const Controls controls = flowing(panel, size.width - 2 * around);
	Rect inner{around, around, size.width - 2 * around, size.height - 2 * around};
	if (panel.kind == Kind::Page || panel.flow == Flow::Pile) {
		return pile(controls, inner);
	}
	if (panel.flow == Flow::Cell) {
		return arrange(Cell(controls), inner);
	}
	std::vector<Row> lines = rows(panel, controls, inner.width);
	if (panel.kind == Kind::Scroll) {
		// In a view 180 high with margins of 14, lines that need 400 get an inner height of 400
		// instead of 152, and the inside becomes 428 high. The lines then hang from the top of the
		// inside.
		inner.height = std::max(inner.height, engine::sizeOf(lines, gap).height);
		places[panel].inside = {size.width, inner.height + 2 * around};
	}
	arrange(lines, inner);
}

void Placement::placeByHand(const Blueprint& control, const Blueprint& panel, Point origin) const
{
	const Grid& grid = control.grid;
	const Size room = sizeOf(panel);
	Size own = natural(control, room.width);
	Size all = allOf(grid, own);
	Point corner;
	if (control.pos) {
		// The anchor belongs to the first copy, and further rows go below it. With a height of 40,
		// a gap of 10 and two rows, all copies take 90; at y = 100 with an anchor of 0 the corner
		// is at 50, so the first copy stands at 100 and the second at 50.
		corner = origin + *control.pos +
		         Point{-control.anchor.x * own.width, (1 - control.anchor.y) * own.height - all.height};
	} else {
		const Span across = tie(room.width, control.left, control.right, all.width);
		// The bottom is the near edge, because y counts upwards.
		const Span upwards = tie(room.height, control.bottom, control.top, all.height);
		all = {across.length, upwards.length};
		// Between two opposite edges the copies together fill the room, and each gets an equal
		// share, even if it has a width or height of its own.
		own = oneOf(grid, all);
		corner = {across.start, upwards.start};
	}
	if (!hasSize(control)) {
		// The author can't know its size, so it stays inside the panel.
		corner = {std::clamp(corner.x, 0.0, std::max(0.0, room.width - all.width)),
		          std::clamp(corner.y, 0.0, std::max(0.0, room.height - all.height))};
	}
	// Copies are numbered row by row from the upper left: with 3 columns, index 4 is in column 1
	// of row 1.
	const int column = grid.index % grid.columns;
	const int row = grid.index / grid.columns;
	put(control, {corner.x + column * (own.width + grid.gap),
	              corner.y + all.height - row * (own.height + grid.gap) - own.height, own.width, own.height});
}

// Boxes fill the panel, so that the visible one hides the others.
void Placement::pile(const Controls& controls, Rect area) const
{
	for (const Blueprint* control : controls) {
		// A box with only one given side is stretched over the whole area as well.
		if (partOf(*control) == Row::Part::Boxes && !hasSize(*control)) {
			put(*control, area);
		} else {
			centre(*control, area);
		}
	}
}

void Placement::arrange(const Cell& cell, Rect area) const
{
	const auto place = [&](const Blueprint& item, double x) {
		const Size size = sizeOf(item);
		centre(item, {x, area.y, size.width, area.height});
	};
	// Each item at the left takes its width and a gap away from the area, which finally belongs to
	// the lines.
	for (const Blueprint* item : cell.left) {
		place(*item, area.x);
		area.x += sizeOf(*item).width + gap;
		area.width -= sizeOf(*item).width + gap;
	}
	// Goes backwards, so that the last item stands at the right edge and the order stays as
	// written.
	for (std::size_t i = cell.right.size(); i-- > 0;) {
		area.width -= sizeOf(*cell.right[i]).width;
		place(*cell.right[i], area.x + area.width);
		area.width -= gap;
	}
	double top = area.centre().y;
	for (const Blueprint* line : cell.lines) {
		// Starts half of the total height above the middle. Lines of 20 and 30 around a middle of
		// 50 start at 75 and take 55 to 75 and 25 to 55.
		top += sizeOf(*line).height / 2;
	}
	for (const Blueprint* line : cell.lines) {
		top -= sizeOf(*line).height;
		put(*line, {area.x, top, area.width, sizeOf(*line).height});
	}
}

void Placement::arrange(std::vector<Row>& rows, Rect area) const
{
	const double spare = std::max(0.0, area.height - engine::sizeOf(rows, gap).height);
	const auto stretching = std::ranges::count_if(rows, &Row::stretches);
	double top = area.y + area.height;
	// Starting as if a title had come before centres the content also in panels without one.
	Row::Part last = Row::Part::Top;
	for (Row& row : rows) {
		if (row.stretches) {
			// Rows that stretch share the spare height equally, on top of their natural height.
			row.size.height += spare / static_cast<double>(stretching);
		} else if (stretching == 0 && row.part != last && (last == Row::Part::Top || row.part == Row::Part::Buttons)) {
			// The content stands in the middle between the title and the buttons.
			top -= spare / 2;
		}
		last = row.part;
		top -= row.size.height;
		arrange(row, {area.x, top, area.width, row.size.height});
		top -= gap;
	}
}

void Placement::arrange(const Row& row, Rect area) const
{
	if (row.part == Row::Part::Top) {
		return arrangeTop(row, area);
	}
	if (row.items.size() == 1 && row.items.front()->isText() && !row.items.front()->width) {
		// A text that is alone in its line can use all of it.
		return put(*row.items.front(), area);
	}
	const auto stretching = std::ranges::count_if(row.items, [](const Blueprint* item) { return stretches(*item); });
	const double spare = std::max(0.0, area.width - row.size.width);
	// If nothing stretches, the row is centred as a group: 300 in an area of 400 starts 50 from
	// the left.
	double x = stretching > 0 ? area.x : area.x + spare / 2;
	for (const Blueprint* item : row.items) {
		double width = sizeOf(*item).width;
		if (stretches(*item)) {
			width += spare / static_cast<double>(stretching);
			// Stretched controls also fill the height of the row, while the others keep their size
			// and are centred in it.
			put(*item, {x, area.y, width, area.height});
		} else {
			centre(*item, {x, area.y, width, area.height});
		}
		x += width + gap;
	}
}

// Exits stand at the right, titles share the middle.
void Placement::arrangeTop(const Row& row, Rect area) const
{
	double exits = 0;
	double titles = 0;
	for (const Blueprint* item : row.items) {
		if (item->role == Role::Exit) {
			const double width = sizeOf(*item).width;
			centre(*item, {area.x + area.width - exits - width, area.y, width, area.height});
			// The first exit stands at the edge, and each further one to the left of it.
			exits += width + gap;
		} else {
			++titles;
		}
	}
	// The width of the exits is kept free on both sides, so that a title stays in the middle of
	// the panel. In an area of 400, an exit of 50 with a gap of 10 leaves 280, starting at 60,
	// around the middle of 200. Without titles, the 1 prevents a division by zero.
	const double width = (area.width - 2 * exits) / std::max(titles, 1.0);
	double x = area.x + exits;
	for (const Blueprint* item : row.items) {
		if (item->role == Role::Title) {
			put(*item, {x, area.y, width, area.height});
			x += width;
		}
	}
}

} // namespace

bool Blueprint::isText() const
{
	return kind == Kind::Text || kind == Kind::Number;
}

bool Blueprint::isPlaced() const
{
	// A single edge is enough to take a control out of the flow.
	return pos || left || right || top || bottom;
}

// Searches depth first and includes the control itself; of several equal names, the first one in
// the order of the blueprint wins.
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

Places place(const Blueprint& plan, Size size, Point origin)
{
	Places places(plan);
	// The outermost panel has no parent that would put it, so its area is set here before anything
	// is arranged.
	places[plan].area = {0, 0, size.width, size.height};
	Placement(places).arrange(plan, origin);
	return places;
}

Size naturalSize(const Blueprint& plan, double room)
{
	// Measuring writes sizes into places, so it gets some of its own that are thrown away
	// afterwards.
	Places places(plan);
	return Placement(places).natural(plan, room);
}

} // namespace engine
