/*
 * Fills lists with one cell per timer tick, which spreads the work over many frames, and arranges
 * grids. ListFiller keeps the cells, which know how to make a widget, and the units already made,
 * both by key. `nextKey` is the border between them: cells from there on still wait for fillNext.
 * ScrollViewAsync places a unit by its rank among the units, so insertions and deletions move the
 * others.
 */
#include "kq/component/ScrollViewAsync.h"

#include "kq/component/Unit.h"

#include "engine/Log.h"

#include <algorithm>
#include <iterator>
#include <limits>

using engine::scheduler;
using engine::Widget;

namespace {

constexpr int afterAll = std::numeric_limits<int>::max();

// Finds the next greater key, whether or not `key` itself is there. With keys 1, 3 and 7, 3 leads
// to 7 and 7 to `afterAll`.
int keyAfter(const std::map<int, ListCells::Cell>& cells, int key)
{
	const auto next = cells.upper_bound(key);
	return next == cells.end() ? afterAll : next->first;
}

} // namespace

ListCells::ListCells(int count, const std::string& layout, const std::string& panel, const Update& update)
{
	const auto create = [layout, panel] { return Unit::create(layout, panel); };
	for (int key = 1; key <= count; ++key) {
		cells[key] = {create, update};
	}
}

ListFiller::~ListFiller()
{
	stop();
}

void ListFiller::stop()
{
	// Widgets already added stay in the view; only the filler lets go of them.
	scheduler().cancel(timer);
	cells.clear();
	units.clear();
}

void ListFiller::start(Widget& list, ListCells given, std::function<void()> whenFilled)
{
	// Ends an earlier filling first, whose timer would otherwise go on beside the new one.
	stop();
	view = &list;
	cells = std::move(given.cells);
	filled = std::move(whenFilled);
	nextKey = keyAfter(cells, std::numeric_limits<int>::min());
	// Bound to the life of the list, because fillNext adds to `view`.
	timer = scheduler().every(
	    1.0 / 60, [this] { fillNext(); }, list.life());
}

void ListFiller::fillNext()
{
	if (nextKey == afterAll) {
		// Cancelled before the call, since the function may start a new timer, which must survive.
		// With three cells this happens on the fourth tick.
		scheduler().cancel(timer);
		// A copy, because the function may fill the list again.
		if (const auto call = filled) {
			call();
		}
		return;
	}
	const int key = nextKey;
	// Moved on before the cell is made, so that its functions already find the right border if
	// they insert or delete cells.
	nextKey = keyAfter(cells, key);
	add(key);
}

void ListFiller::add(int key)
{
	// A copy, because the cell's own functions may change `cells`.
	const ListCells::Cell cell = cells.at(key);
	const std::shared_ptr<Widget> made = cell.create();
	if (made) {
		// Must come before place, which derives the position from the rank in `units`.
		units[key] = made;
		cell.update(*made, key);
		place(*made, key);
		view->addChild(made);
	}
}

void ListFiller::updateUnits()
{
	for (const auto& [key, widget] : units) {
		cells.at(key).update(*widget, key);
	}
}

void ListFiller::updateUnitByKey(int key, ListCells::Update update)
{
	const auto cell = cells.find(key);
	if (cell == cells.end()) {
		return;
	}
	// Kept even if the widget isn't made yet; add will use it then.
	cell->second.update = std::move(update);
	if (Widget* const widget = unit(key)) {
		cell->second.update(*widget, key);
	}
}

Widget* ListFiller::unit(int key) const
{
	const auto found = units.find(key);
	return found == units.end() ? nullptr : found->second.get();
}

void ScrollViewAsync::fill(engine::ScrollView& view, ListCells given, int columns, GridSpace align,
                           std::function<void()> whenFilled)
{
	if (given.cells.empty()) {
		engine::log("[WARNING]<ScrollViewAsync>:size of unitUpdateFuntions is 0");
		return stop();
	}
	// Made only to be measured. The grid gives every cell the size of this first one.
	if (const auto sample = given.cells.begin()->second.create()) {
		unitSize = sample->contentSize();
	}
	// getPos leaves `spaceY` above the first row, which the height doesn't count. This room
	// offsets it: the last row ends at marginY + 10 - spaceY.
	constexpr double roomBelow = 10;
	// Rounds up: 7 cells in 3 columns need (7 + 2) / 3 = 3 rows. `columns` must be at least 1.
	const int rows = (static_cast<int>(given.cells.size()) + columns - 1) / columns;
	const double width = 2 * align.marginX + columns * unitSize.width + (columns - 1) * align.spaceX;
	const double height = 2 * align.marginY + rows * unitSize.height + (rows - 1) * align.spaceY + roomBelow;
	columnCount = columns;
	space = align;
	inner = {std::max(view.contentSize().width, width), std::max(view.contentSize().height, height)};
	view.setInnerSize(inner);
	start(view, std::move(given), std::move(whenFilled));
}

void ScrollViewAsync::place(Widget& cell, int key)
{
	cell.setPosition(getPos(key));
}

engine::Point ScrollViewAsync::getPos(int key) const
{
	// With 3 columns the fifth unit has row 1 and column 1, both counted from 0.
	const int row = (indexOf(key) - 1) / columnCount;
	const int column = (indexOf(key) - 1) % columnCount;
	// Heights count from the bottom. With 400 inside, units of 100, spaceY 10 and marginY 5, the
	// first row lies at 285 and the second at 175.
	return {space.marginX + column * (space.spaceX + unitSize.width),
	        inner.height - unitSize.height - space.spaceY - row * (space.spaceY + unitSize.height) - space.marginY};
}

void ScrollViewAsync::refreshView()
{
	for (const auto& [key, widget] : units) {
		place(*widget, key);
	}
}

void ScrollViewAsync::insertUnitByKey(int key, ListCells::Cell cell)
{
	deleteUnitByKey(key);
	cells[key] = std::move(cell);
	// Cells with later keys are added by fillNext.
	if (key < nextKey) {
		// Made at once, as fillNext has passed this key. The units after it move on by one place,
		// hence the refresh.
		add(key);
		refreshView();
	}
}

void ScrollViewAsync::deleteUnitByKey(int key)
{
	if (Widget* const widget = unit(key)) {
		widget->removeFromParent();
		units.erase(key);
		refreshView();
	}
	cells.erase(key);
	// If the deleted cell was next, the border moves on; otherwise fillNext would look up a cell
	// that is gone.
	nextKey = nextKey == key ? keyAfter(cells, key) : nextKey;
}

// Ranks count from 1 among the units made so far; 0 means that there is none. For units 2, 5 and
// 9, key 9 has rank 3.
int ScrollViewAsync::indexOf(int key) const
{
	const auto found = units.find(key);
	return found == units.end() ? 0 : static_cast<int>(std::distance(units.begin(), found)) + 1;
}

// The reverse of indexOf: for the same units, index 2 gives 5. An index out of range gives 0.
int ScrollViewAsync::keyOf(int index) const
{
	const bool there = index >= 1 && index <= std::ssize(units);
	return there ? std::next(units.begin(), index - 1)->first : 0;
}

void ListViewAsync::fill(engine::ListView& view, ListCells given, std::function<void()> whenFilled)
{
	start(view, std::move(given), std::move(whenFilled));
}
