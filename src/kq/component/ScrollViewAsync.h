#pragma once

#include "engine/Life.h"
#include "engine/Lists.h"
#include "engine/Scheduler.h"

#include <functional>
#include <map>
#include <memory>

// Cells of a long list, by ascending keys: how each is made, and how it is filled.
struct ListCells {
	using Create = std::function<std::shared_ptr<engine::Widget>()>;
	using Update = std::function<void(engine::Widget& cell, int key)>;
	struct Cell {
		Create create;
		Update update;
	};

	// The keys from 1 to `count`, all alike.
	ListCells(int count, Create create, Update update);
	explicit ListCells(std::map<int, Cell> cells) : cells(std::move(cells)) {}

	std::map<int, Cell> cells;
};

// Around and between the cells of a grid.
struct GridSpace {
	double marginX = 0;
	double marginY = 0;
	double spaceX = 0;
	double spaceY = 0;
};

// Lays cells out as a grid in a scroll view, one in each frame, so that a screen with a long list opens at once. The
// scroll view has its final extent from the start. The filling ends with this object; the cells stay.
class ScrollViewAsync {
public:
	// `filled` is called one frame after the last cell.
	ScrollViewAsync(engine::ScrollView& scrollView, ListCells cells, int columns = 2, GridSpace align = {},
	                std::function<void()> filled = nullptr);
	~ScrollViewAsync();

	// Fills again what is there, with what is known by now.
	void updateUnits();
	void updateUnitByKey(int key, ListCells::Update update);
	void updateUnitByIndex(int index, ListCells::Update update) { updateUnitByKey(keyOf(index), std::move(update)); }
	void insertUnitByKey(int key, ListCells::Cell cell);
	void deleteUnitByKey(int key);
	void deleteUnitByIndex(int index) { deleteUnitByKey(keyOf(index)); }

	engine::Widget* unit(int key) const;
	// Cells are numbered from 1 as they stand; 0 when there is none.
	int indexOf(int key) const;
	int keyOf(int index) const;
	engine::Point getPos(int key) const { return positionOf(indexOf(key)); }

private:
	void fillNext();
	void add(int key);
	void refreshView();
	engine::Point positionOf(int index) const;

	engine::ScrollView& scrollView;
	std::map<int, ListCells::Cell> cells;
	std::map<int, std::shared_ptr<engine::Widget>> units;
	int columns;
	GridSpace align;
	std::function<void()> filled;
	engine::Size unitSize;
	engine::Size inner;
	int nextKey;
	engine::Handle timer;
};

// The same for a list view, which stacks its items itself.
class ListViewAsync {
public:
	ListViewAsync(engine::ListView& view, ListCells cells, std::function<void()> filled = nullptr,
	              double interval = 1.0 / 60);
	~ListViewAsync();

	void updateUnit(int key, ListCells::Update update);

private:
	void fillNext();

	engine::ListView& view;
	std::map<int, ListCells::Cell> cells;
	std::map<int, engine::Widget*> units;
	std::function<void()> filled;
	int nextKey;
	engine::Handle timer;
};
