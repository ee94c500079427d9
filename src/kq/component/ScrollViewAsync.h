#pragma once

#include "engine/Lists.h"
#include "engine/Scheduler.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

// The functions that create and update the cells of a long list, by their keys. Cells are in ascending order of keys.
struct ListCells {
	using Create = std::function<std::shared_ptr<engine::Widget>()>;
	using Update = std::function<void(engine::Widget& cell, int key)>;
	struct Cell {
		Create create;
		Update update;
	};

	// Creates all cells from a panel of a layout file. The keys are 1 to `count`.
	ListCells(int count, const std::string& layout, const std::string& panel, const Update& update);
	explicit ListCells(std::map<int, Cell> cells) : cells(std::move(cells)) {}

	std::map<int, Cell> cells;
};

// The base of lists that get one cell in each frame, so that a screen with a long list opens at once. Filling stops
// when this object is destroyed; the existing cells stay.
class ListFiller {
public:
	virtual ~ListFiller();

	// Updates all existing cells.
	void updateUnits();
	void updateUnitByKey(int key, ListCells::Update update);
	// Null if the cell doesn't exist yet.
	engine::Widget* unit(int key) const;

protected:
	void stop();
	void start(engine::Widget& list, ListCells given, std::function<void()> whenFilled);
	void add(int key);
	virtual void place(engine::Widget&, int /*key*/) {}

	std::map<int, ListCells::Cell> cells;
	std::map<int, std::shared_ptr<engine::Widget>> units;
	int nextKey = 0;

private:
	void fillNext();

	engine::Widget* view = nullptr;
	std::function<void()> filled;
	engine::Handle timer;
};

// The margins around a grid and the spaces between its cells.
struct GridSpace {
	double marginX = 0;
	double marginY = 0;
	double spaceX = 0;
	double spaceY = 0;
};

// Fills a scroll view with a grid of cells. The scrolling area has its final size from the start.
class ScrollViewAsync : public ListFiller {
public:
	// `whenFilled` is called one frame after the last cell has been added.
	void fill(engine::ScrollView& view, ListCells cells, int columns = 2, GridSpace align = {},
	          std::function<void()> whenFilled = nullptr);

	void insertUnitByKey(int key, ListCells::Cell cell);
	void deleteUnitByKey(int key);

	// Convert between a cell's key and its position from 1. Return 0 if there is no such cell.
	int indexOf(int key) const;
	int keyOf(int index) const;
	engine::Point getPos(int key) const;

private:
	void place(engine::Widget& cell, int key) override;
	void refreshView();

	int columnCount = 1;
	GridSpace space;
	engine::Size unitSize;
	engine::Size inner;
};

// Fills a list view, which arranges the cells itself.
class ListViewAsync : public ListFiller {
public:
	void fill(engine::ListView& view, ListCells cells, std::function<void()> whenFilled = nullptr);
};
