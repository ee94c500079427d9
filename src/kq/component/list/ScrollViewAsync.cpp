/*
 * Fills scroll views and list views with cells, either one per tick of a timer or all at once.
 * ListFiller keeps the cells in a vector where null marks a gap, and key k is at index k - 1. When
 * the number of entries changes, it resizes this vector, lays out the view, updates the existing
 * cells and then fills the gaps, beginning with what the player sees. The derived classes supply
 * the layout, which must come first because placing a cell uses the sizes it has computed.
 */
#include "kq/component/list/ScrollViewAsync.h"

#include "kq/component/frame/Unit.h"

#include "engine/Events.h"
#include "engine/Log.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <utility>

using engine::scheduler;
using engine::Widget;

ListCells::ListCells(int count, const std::string& layout, const std::string& panel, Update update)
    : ListCells(
          count, [layout, panel](int) { return Unit::create(layout, panel); }, std::move(update))
{
}

ListCells::ListCells(int count, Create create, Update update)
    : count(count), update(std::move(update)), make(std::move(create))
{
}

std::shared_ptr<Widget> ListCells::create(int key) const
{
	const std::shared_ptr<Widget> cell = make(key);
	// Callers use the cell without checking it. A null would also stay a gap in the list, and the
	// filler would try to fill it forever.
	return cell ? cell : engine::make<Widget>();
}

ListFiller::~ListFiller()
{
	// The timer and the listener call this object, while the view may live on without it.
	stop();
}

void ListFiller::stop()
{
	scheduler().cancel(timer);
	engine::events().remove(resizing);
}

void ListFiller::start(engine::ScrollView& list, ListCells given, std::function<void()> whenFilled)
{
	// Stopped first, so that no tick of an earlier filling adds cells to the emptied list.
	stop();
	units.clear();
	list.removeAllChildren();
	list.scrollToPercent(0);
	view = &list;
	viewLife = list.life();
	cells = std::move(given);
	filled = std::move(whenFilled);
	// The layouts listen first, so the view has its new size by then.
	resizing = engine::events().listen(
	    engine::windowResized, [this](const engine::Value&) { layOut(); }, 1, viewLife);
	updateUnits(cells.count);
}

void ListFiller::updateUnits()
{
	for (int key = 1; key <= std::ssize(units); ++key) {
		updateUnitByKey(key);
	}
}

void ListFiller::updateUnits(int count)
{
	// The view is gone or was never set, so `view` must not be used.
	if (!viewLife) {
		return;
	}
	// Surplus cells must leave the view before the vector forgets them. From 10 entries to 7, the
	// cells 8 to 10 go.
	for (int key = count + 1; key <= std::ssize(units); ++key) {
		if (Widget* const surplus = unit(key)) {
			surplus->removeFromParent();
		}
	}
	// From here on the size of the vector is the number of entries; cells.count only gave the
	// first one. New places are null until addMissing gets to them.
	units.resize(count);
	layOut();
	updateUnits();
	addMissing();
}

void ListFiller::updateUnitByKey(int key)
{
	if (Widget* const cell = unit(key)) {
		cells.update(*cell, key);
	}
}

Widget* ListFiller::unit(int key) const
{
	return key >= 1 && key <= std::ssize(units) ? units[key - 1].get() : nullptr;
}

void ListFiller::addMissing()
{
	if (fillsAtOnce) {
		while (const int key = nextMissing()) {
			add(key);
		}
	} else if (!scheduler().runs(timer)) {
		// Each tick searches anew, so a running timer also takes care of entries added later and
		// follows the player's scrolling.
		const auto addNext = [this] {
			if (const int key = nextMissing()) {
				return add(key);
			}
			scheduler().cancel(timer);
			// Taken out before the call, so it runs once for each filling, and the callback itself
			// may start a new one.
			if (const auto call = std::exchange(filled, nullptr)) {
				call();
			}
		};
		timer = scheduler().every(1.0 / 60, addNext, viewLife);
	}
}

// Returns 0 if there is none.
int ListFiller::nextMissing() const
{
	// Searches from the first visible cell to the end, then from the front. firstSeen is at most
	// the size + 1, which makes the start the end of the vector and never goes beyond it.
	auto missing = std::find(units.begin() + firstSeen() - 1, units.end(), nullptr);
	if (missing == units.end()) {
		missing = std::ranges::find(units, nullptr);
	}
	return missing == units.end() ? 0 : static_cast<int>(missing - units.begin()) + 1;
}

void ListFiller::add(int key)
{
	const std::shared_ptr<Widget> cell = cells.create(key);
	// Stored before the update, so that unit(key) already finds the cell there.
	units[key - 1] = cell;
	cells.update(*cell, key);
	place(*cell, key);
	view->addChild(cell);
}

void ScrollViewAsync::fill(engine::ScrollView& view, ListCells cells, int wantedColumns, GridSpace align,
                           std::function<void()> whenFilled)
{
	if (dynamic_cast<engine::ListView*>(&view)) {
		engine::logMistake("the list \"" + view.name + "\" can't show a grid; it should be a scroll view");
	}
	// An empty grid never calls whenFilled.
	if (cells.count == 0) {
		engine::log("[WARNING]<ScrollViewAsync>:size of unitUpdateFuntions is 0");
		whenFilled = nullptr;
	}
	columns = wantedColumns;
	space = align;
	start(view, std::move(cells), std::move(whenFilled));
}

void ScrollViewAsync::layOut()
{
	if (units.empty()) {
		// Without entries there is no key 1 to make a sample for.
		return view->setInnerSize({});
	}
	// The room for columns, each of which has a space beside it.
	const double room = view->contentSize().width - 2 * space.marginX + space.spaceX;
	// The sample only lends its size, which then holds for the whole grid, and is never added to
	// the view.
	const std::shared_ptr<Widget> sample = cells.create(1);
	const double ownWidth = std::max(1.0, sample->contentSize().width + space.spaceX);
	// With a view 590 wide, no margins, spaces of 10 and cells of 190, the room is 600 and 600 /
	// 200 gives 3 columns. The lower limits prevent a division by 0 and keep one column in a view
	// that is too narrow.
	columnCount = columns == asManyAsFit ? std::max(1, static_cast<int>(room / ownWidth)) : columns;
	engine::fitWidth(*sample, room / columnCount - space.spaceX);
	unitSize = sample->contentSize();

	// Rounded up: 7 cells in 2 columns need 4 rows.
	const int rows = (static_cast<int>(units.size()) + columnCount - 1) / columnCount;
	const double width = 2 * space.marginX + columnCount * (unitSize.width + space.spaceX) - space.spaceX;
	const double height = 2 * space.marginY + rows * (unitSize.height + space.spaceY) - space.spaceY;
	view->setInnerSize({width, height + roomBelow});
	// Positions count from the bottom of the inner area, so a new height moves the top and the
	// existing cells must follow.
	for (int key = 1; key <= std::ssize(units); ++key) {
		if (Widget* const cell = unit(key)) {
			place(*cell, key);
		}
	}
}

void ScrollViewAsync::place(Widget& cell, int key)
{
	// In 2 columns, key 5 goes to row 2 and column 0, both counted from 0.
	const int row = (key - 1) / columnCount;
	const int column = (key - 1) % columnCount;
	engine::fitWidth(cell, unitSize.width);
	engine::placeCorner(
	    cell, {space.marginX + column * (unitSize.width + space.spaceX),
	           view->innerSize().height - space.marginY - unitSize.height - row * (unitSize.height + space.spaceY)});
}

int ScrollViewAsync::firstSeen() const
{
	const double rowHeight = std::max(1.0, unitSize.height + space.spaceY);
	// With rows of 100, no margin, 2 columns and 250 scrolled past, row 2 is the first one seen,
	// and its first key is 5.
	const int row = static_cast<int>(std::max(0.0, view->passed().y - space.marginY) / rowHeight);
	return std::min(row * columnCount, static_cast<int>(units.size())) + 1;
}

void ScrollViewAsync::insertUnitByKey(int key)
{
	const int count = static_cast<int>(units.size());
	// The null moves the later cells on by one key, and updateUnits then fills it as a gap. Keys
	// out of range insert at the nearest end.
	units.insert(units.begin() + std::clamp(key - 1, 0, count), nullptr);
	updateUnits(count + 1);
}

void ScrollViewAsync::deleteUnitByKey(int key)
{
	const int count = static_cast<int>(units.size());
	if (key < 1 || key > count) {
		return;
	}
	if (Widget* const cell = unit(key)) {
		cell->removeFromParent();
	}
	units.erase(units.begin() + key - 1);
	updateUnits(count - 1);
}

void ListViewAsync::fill(engine::ListView& view, ListCells cells, std::function<void()> whenFilled)
{
	// firstSeen stays 1 here, so missing cells are added in the order of their keys.
	start(view, std::move(cells), std::move(whenFilled));
}
