#pragma once

#include "engine/Lists.h"
#include "engine/Scheduler.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

// Cells of a long list, by ascending keys: how each is made, and how it is filled.
struct ListCells {
	using Create = std::function<std::shared_ptr<engine::Widget>()>;
	using Update = std::function<void(engine::Widget& cell, int key)>;
	struct Cell {
		Create create;
		Update update;
	};

	// The keys from 1 to `count`, all alike: a panel of a layout file.
	ListCells(int count, const std::string& layout, const std::string& panel, const Update& update);
	explicit ListCells(std::map<int, Cell> cells) : cells(std::move(cells)) {}

	std::map<int, Cell> cells;
};

// What both kinds of lists have in common: they get one cell in each frame, so that a screen with a long list opens at
// once. The filling ends with this object; the cells stay.
class ListFiller {
public:
	virtual ~ListFiller();

	// Fills again what is there, with what is known by now.
	void updateUnits();
	void updateUnitByKey(int key, ListCells::Update update);
	// None while it is still to come.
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

// Around and between the cells of a grid.
struct GridSpace {
	double marginX = 0;
	double marginY = 0;
	double spaceX = 0;
	double spaceY = 0;
};

// Lays cells out as a grid in a scroll view, which has its final extent from the start.
class ScrollViewAsync : public ListFiller {
public:
	// `whenFilled` is called one frame after the last cell.
	void fill(engine::ScrollView& view, ListCells cells, int columns = 2, GridSpace align = {},
	          std::function<void()> whenFilled = nullptr);

	void insertUnitByKey(int key, ListCells::Cell cell);
	void deleteUnitByKey(int key);

	// Cells are numbered from 1 as they stand; 0 when there is none.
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

// The same for a list view, which stacks its items itself.
class ListViewAsync : public ListFiller {
public:
	void fill(engine::ListView& view, ListCells cells, std::function<void()> whenFilled = nullptr);
};
