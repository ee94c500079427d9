/*
 * Fits cells from layout files into panels. addTo() does the scaling and centring for single
 * content, for each cell of a group and for overlays. showAll() first divides the panel into
 * places of equal size, in a grid that gridOf() chooses or in one row for a list, and then fits
 * each cell into its place.
 */
#include "kq/component/frame/Unit.h"

#include "engine/Controls.h"
#include "engine/Layout.h"
#include "engine/Lists.h"

#include <algorithm>

using engine::Node;

namespace {

// Adds the content in the middle of the panel, as large as fits.
void addTo(Node& panel, const engine::NodePtr& content)
{
	const engine::Size room = panel.contentSize();
	const engine::Size size = content->contentSize();
	// The smaller ratio keeps the proportions and fits both ways. It can exceed 1, so small
	// content grows.
	const double scale = std::min(room.width / size.width, room.height / size.height);
	// A position refers to the anchor, so the distance of the anchor from the middle is added.
	// With anchor 0, content 100 wide at scale 1 in a room of 200 is placed at 100 - 50 = 50.
	const engine::Point fromMiddle = content->anchor() - engine::Point{0.5, 0.5};
	content->setScale(scale);
	content->setPosition(
	    {room.width / 2 + fromMiddle.x * size.width * scale, room.height / 2 + fromMiddle.y * size.height * scale});
	panel.addChild(content);
}

struct Grid {
	int columns = 1;
	double scale = 0;
};

// Has as many lines as allow the largest cells.
Grid gridOf(int count, engine::Size cell, engine::Size room)
{
	Grid best;
	for (int lines = 1; lines <= count; ++lines) {
		const int columns = (count + lines - 1) / lines;
		// Cells shrink but do not grow. Five cells of 100 by 100 in a room of 300 by 200 get a
		// scale of 0.6 in one line, 1 in two and 0.67 in three, so two lines of three columns win.
		// On a tie, the fewer lines stay.
		const double scale = std::min({1.0, room.width / (columns * cell.width), room.height / (lines * cell.height)});
		if (scale > best.scale) {
			best = {columns, scale};
		}
	}
	return best;
}

void setOverlay(Node& cell, const char* layout, const char* name, bool isShown)
{
	Node& panel = engine::control(cell, "T_Panel_Draw");
	// An overlay is created when first shown and afterwards only switched, so hiding one that
	// never existed costs nothing.
	if (Node* const overlay = panel.find(name)) {
		overlay->setVisible(isShown);
	} else if (isShown) {
		addTo(panel, Unit::create(layout, name));
	}
}

} // namespace

std::shared_ptr<engine::Widget> Unit::create(std::string_view layout, std::string_view widget)
{
	return engine::layouts().loadCell("UIStudio/UI/" + std::string(layout) + ".json", widget);
}

void Unit::showIn(Node& panel, const engine::NodePtr& content)
{
	panel.removeAllChildren();
	addTo(panel, content);
}

void Unit::showAll(Node& panel, const std::vector<engine::NodePtr>& cells)
{
	panel.removeAllChildren();
	if (cells.empty()) {
		return;
	}
	constexpr double gap = 6;
	// A row has one gap fewer than cells. Widening the room by one gap as well makes up for that:
	// three cells of 94 need 3 * 100 = 300, which is a panel of 294 plus 6.
	const auto withGap = [](engine::Size size) { return engine::Size{size.width + gap, size.height + gap}; };
	const int count = static_cast<int>(cells.size());
	const engine::Size room = withGap(panel.contentSize());
	const engine::Size cell = withGap(cells.front()->contentSize());
	const bool scrolls = dynamic_cast<engine::ListView*>(&panel) != nullptr;
	// A list takes all cells in one row, made smaller only if they are too high for it.
	const Grid grid = scrolls ? Grid{count, std::min(1.0, room.height / cell.height)} : gridOf(count, cell, room);
	const double width = cell.width * grid.scale;
	const double height = cell.height * grid.scale;
	const int lines = (count + grid.columns - 1) / grid.columns;
	// The upper edge of the block of lines, which stands in the middle. Heights count upwards, so
	// each line is placed one height further below it.
	const double top = (room.height + lines * height) / 2;
	for (int i = 0; i < count; ++i) {
		const auto place = engine::make<engine::Panel>();
		place->setContentSize({width - gap, height - gap});
		place->setPosition({i % grid.columns * width, top - (i / grid.columns + 1) * height});
		addTo(*place, cells[i]);
		panel.addChild(place);
	}
}

void Unit::setMark(Node& cell, bool isShown)
{
	setOverlay(cell, "PackageUI_Draw", "Panel_DrawContainer", isShown);
}

void Unit::setLight(Node& cell, bool isShown)
{
	setOverlay(cell, "PackageUI_Light", "Panel_LightUnit", isShown);
}
