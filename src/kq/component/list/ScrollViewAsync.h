#pragma once

#include "engine/Handle.h"
#include "engine/Lists.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

// What the cells of a list look like, and how they show the entries. Keys are the numbers of the entries, from 1.
struct ListCells {
	using Create = std::function<std::shared_ptr<engine::Widget>(int key)>;
	using Update = std::function<void(engine::Widget& cell, int key)>;

	// Each cell is a copy of a panel of a layout file.
	ListCells(int count, const std::string& layout, const std::string& panel, Update update);
	ListCells(int count, Create create, Update update);

	// Returns an invisible cell if the layout lacks the panel.
	std::shared_ptr<engine::Widget> create(int key) const;

	int count;
	// Also called when a cell already shows an entry, so it must set everything that may differ.
	Update update;

private:
	Create make;
};

// The base of lists that get one cell in each frame, so that a screen with a long list opens at once. Filling stops
// when this object is destroyed; the existing cells stay.
//
//	heroes.fill(control<engine::ScrollView>("T_HeroContainer"),
//	            {heroCount(), "HeroesUnit", "Panel_Hero", [this](Widget& cell, int key) { showHero(cell, key); }});
//
//	// The player's heroes have changed.
//	heroes.updateUnits(heroCount());
class ListFiller {
public:
	ListFiller() = default;
	ListFiller(const ListFiller&) = delete;
	ListFiller& operator=(const ListFiller&) = delete;
	virtual ~ListFiller();

	// Updates all cells.
	void updateUnits();
	// Updates all cells after the number of entries has changed. Cells are added or removed at the end.
	void updateUnits(int count);
	void updateUnitByKey(int key);
	// Null if the cell doesn't exist yet.
	engine::Widget* unit(int key) const;

protected:
	// Replaces the content of the list.
	void start(engine::ScrollView& list, ListCells given, std::function<void()> whenFilled);

	// Called when the number of cells or the size of the list has changed.
	virtual void layOut() {}
	virtual void place(engine::Widget&, int /*key*/) {}
	// The first cell that the player sees. Missing cells are added from here on.
	virtual int firstSeen() const { return 1; }

	engine::ScrollView* view = nullptr;
	ListCells cells{0, nullptr, nullptr};
	std::vector<std::shared_ptr<engine::Widget>> units; // null if they don't exist yet
	bool fillsAtOnce = false;

private:
	void stop();
	void addMissing();
	int nextMissing() const;
	void add(int key);

	engine::Life viewLife;
	std::function<void()> filled;
	engine::Handle timer;
	engine::Handle resizing;
};

// The margins around a grid and the spaces between its cells.
struct GridSpace {
	double marginX = 0;
	double marginY = 0;
	double spaceX = 0;
	double spaceY = 0;
};

// Fills a scroll view with a grid of cells. The scrolling area has its final size from the start. Cells without a width
// of their own share the width of the view.
class ScrollViewAsync : public ListFiller {
public:
	static constexpr int asManyAsFit = 0;

	// `whenFilled` is called one frame after the last cell has been added.
	void fill(engine::ScrollView& view, ListCells cells, int columns = 2, GridSpace align = {},
	          std::function<void()> whenFilled = nullptr);

	// For a single new or removed entry. The cells behind it move along, with everything that was added to them.
	void insertUnitByKey(int key);
	void deleteUnitByKey(int key);

protected:
	double roomBelow = 10;

private:
	void layOut() override;
	void place(engine::Widget& cell, int key) override;
	int firstSeen() const override;

	int columns = 1;
	int columnCount = 1;
	GridSpace space;
	engine::Size unitSize;
};

// Fills a list view, which arranges the cells itself.
class ListViewAsync : public ListFiller {
public:
	void fill(engine::ListView& view, ListCells cells, std::function<void()> whenFilled = nullptr);
};
