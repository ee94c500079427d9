#include "kq/component/ScrollViewAsync.h"

#include "engine/Log.h"

#include <algorithm>
#include <iterator>
#include <limits>

using engine::scheduler;
using engine::Widget;

namespace {

constexpr int afterAll = std::numeric_limits<int>::max();

template <class Map>
int firstKey(const Map& map)
{
	return map.empty() ? afterAll : map.begin()->first;
}

template <class Map>
int keyAfter(const Map& map, int key)
{
	const auto next = map.upper_bound(key);
	return next == map.end() ? afterAll : next->first;
}

} // namespace

ListCells::ListCells(int count, Create create, Update update)
{
	for (int key = 1; key <= count; ++key) {
		cells[key] = {create, update};
	}
}

ScrollViewAsync::ScrollViewAsync(engine::ScrollView& scrollView, ListCells given, int columns, GridSpace align,
                                 std::function<void()> filled)
    : scrollView(scrollView), cells(std::move(given.cells)), columns(columns), align(align), filled(std::move(filled)),
      inner(scrollView.contentSize()), nextKey(firstKey(cells))
{
	if (cells.empty()) {
		engine::log("[WARNING]<ScrollViewAsync>:size of unitUpdateFuntions is 0");
		return;
	}
	if (const auto sample = cells.begin()->second.create()) {
		unitSize = sample->contentSize();
	}
	constexpr double roomBelow = 10;
	const int rows = (static_cast<int>(cells.size()) + columns - 1) / columns;
	const double width = 2 * align.marginX + columns * unitSize.width + (columns - 1) * align.spaceX;
	const double height = 2 * align.marginY + rows * unitSize.height + (rows - 1) * align.spaceY + roomBelow;
	inner = {std::max(inner.width, width), std::max(inner.height, height)};
	scrollView.setInnerSize(inner);
	timer = scheduler().every(
	    1.0 / 60, [this] { fillNext(); }, scrollView.life());
}

ScrollViewAsync::~ScrollViewAsync()
{
	scheduler().cancel(timer);
}

void ScrollViewAsync::fillNext()
{
	if (nextKey == afterAll) {
		scheduler().cancel(timer);
		// The function may put another list in this one's place.
		if (const auto tell = filled) {
			tell();
		}
		return;
	}
	const int key = nextKey;
	nextKey = keyAfter(cells, key);
	add(key);
}

void ScrollViewAsync::add(int key)
{
	const ListCells::Cell cell = cells.at(key);
	const std::shared_ptr<Widget> made = cell.create();
	if (!made) {
		return;
	}
	units[key] = made;
	made->setPosition(getPos(key));
	scrollView.addChild(made);
	cell.update(*made, key);
}

engine::Point ScrollViewAsync::positionOf(int index) const
{
	const int row = (index - 1) / columns;
	const int column = (index - 1) % columns;
	return {align.marginX + column * (align.spaceX + unitSize.width),
	        inner.height - unitSize.height - align.spaceY - row * (align.spaceY + unitSize.height) - align.marginY};
}

void ScrollViewAsync::refreshView()
{
	for (const auto& [key, widget] : units) {
		widget->setPosition(getPos(key));
	}
}

void ScrollViewAsync::updateUnits()
{
	for (const auto& [key, widget] : units) {
		cells.at(key).update(*widget, key);
	}
}

void ScrollViewAsync::updateUnitByKey(int key, ListCells::Update update)
{
	const auto cell = cells.find(key);
	if (cell == cells.end()) {
		return;
	}
	cell->second.update = std::move(update);
	if (Widget* widget = unit(key)) {
		cell->second.update(*widget, key);
	}
}

void ScrollViewAsync::insertUnitByKey(int key, ListCells::Cell cell)
{
	deleteUnitByKey(key);
	cells[key] = std::move(cell);
	// The filling comes by later keys itself.
	if (key < nextKey) {
		add(key);
		refreshView();
	}
}

void ScrollViewAsync::deleteUnitByKey(int key)
{
	if (Widget* widget = unit(key)) {
		widget->removeFromParent();
		units.erase(key);
		refreshView();
	}
	cells.erase(key);
	nextKey = nextKey == key ? keyAfter(cells, key) : nextKey;
}

Widget* ScrollViewAsync::unit(int key) const
{
	const auto found = units.find(key);
	return found == units.end() ? nullptr : found->second.get();
}

int ScrollViewAsync::indexOf(int key) const
{
	const auto found = units.find(key);
	return found == units.end() ? 0 : static_cast<int>(std::distance(units.begin(), found)) + 1;
}

int ScrollViewAsync::keyOf(int index) const
{
	const bool there = index >= 1 && index <= std::ssize(units);
	return there ? std::next(units.begin(), index - 1)->first : 0;
}

ListViewAsync::ListViewAsync(engine::ListView& view, ListCells given, std::function<void()> filled, double interval)
    : view(view), cells(std::move(given.cells)), filled(std::move(filled)), nextKey(firstKey(cells))
{
	timer = scheduler().every(
	    interval, [this] { fillNext(); }, view.life());
}

ListViewAsync::~ListViewAsync()
{
	scheduler().cancel(timer);
}

void ListViewAsync::fillNext()
{
	if (nextKey == afterAll) {
		scheduler().cancel(timer);
		if (const auto tell = filled) {
			tell();
		}
		return;
	}
	const int key = nextKey;
	nextKey = keyAfter(cells, key);
	const ListCells::Cell cell = cells.at(key);
	if (const auto made = cell.create()) {
		units[key] = made.get();
		cell.update(*made, key);
		view.addChild(made);
	}
}

void ListViewAsync::updateUnit(int key, ListCells::Update update)
{
	const auto cell = cells.find(key);
	if (cell == cells.end()) {
		return;
	}
	cell->second.update = std::move(update);
	if (const auto made = units.find(key); made != units.end()) {
		cell->second.update(*made->second, key);
	}
}
