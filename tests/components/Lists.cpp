/*
 * Checks the grids and lists that create their cells over several frames, at once, or only for the
 * visible rows, and the bar that loads pictures. The fixture holds the entries and hands out
 * ListCells whose update function reads them at the time of the call. Tests therefore change
 * `entries` first, then tell the grid, and let frames pass until the missing cells exist. What is
 * on the screen is compared as one string of all visible cell texts in reading order.
 */
#include "tests/Screen.h"

#include "kq/component/dialog/LoadingBar.h"
#include "kq/component/list/ScrollViewEx.h"
#include "kq/component/list/ScrollViewSmart.h"

#include "engine/Controls.h"
#include "engine/Director.h"

#include <chrono>
#include <thread>

using engine::make;
using engine::Point;
using engine::ScrollView;
using engine::Size;
using engine::Widget;

namespace {

// Lists whose cells show the names in `entries`.
class Lists : public Screen {
public:
	template <class View = ScrollView>
	View& add(Size size)
	{
		const auto view = make<View>();
		view->setContentSize(size);
		scene->addChild(view);
		return *view;
	}

	// The number of cells is fixed when this is called, while the texts are looked up later. After
	// a change of `entries` the new count has to be passed to updateUnits.
	ListCells cells()
	{
		return {count(),
		        [](int) {
			        return make<engine::Button>("", Size{100, 50});
		        },
		        [this](Widget& cell, int key) {
			        // Keys start at 1 and the entries at 0.
			        cell.setText(entries.at(key - 1));
			        ++updates;
		        }};
	}

	int count() const { return static_cast<int>(entries.size()); }

	void fillEntries(int number)
	{
		entries.clear();
		while (count() < number) {
			entries.push_back(std::to_string(count() + 1));
		}
	}

	// The visible texts of all cells, line by line.
	static std::string shown(const engine::Node& view)
	{
		// Sorting by negative y and then by x puts the highest line first and reads each line from
		// the left, whatever the order of the children is.
		std::vector<std::pair<std::pair<double, double>, std::string>> all;
		for (const engine::NodePtr& cell : view.children()) {
			const auto& widget = dynamic_cast<const Widget&>(*cell);
			if (cell->isVisible()) {
				all.push_back({{-cell->position().y, cell->position().x}, widget.text()});
			}
		}
		std::ranges::sort(all);
		std::string texts;
		for (const auto& [place, text] : all) {
			texts += text;
		}
		return texts;
	}

	std::vector<std::string> entries;
	int updates = 0;
};

// Buttons are positioned by their centre. A button of 100 by 50 at (50, 135) has its lower left
// corner at (0, 110).
Point corner(const Widget& cell)
{
	return cell.position() - Point{cell.contentSize().width / 2, cell.contentSize().height / 2};
}

} // namespace

TEST_F(Lists, AGridGetsOneCellInEachFrame)
{
	ScrollView& view = add({300, 100});
	ScrollViewAsync grid;
	int filled = 0;
	fillEntries(5);
	grid.fill(view, cells(), 2, {}, [&filled] { ++filled; });
	// Five cells in two columns make three rows of 50, and 10 are left free below the last one.
	// The size is known before the first cell exists.
	EXPECT_EQ(view.innerSize(), (Size{300, 160}));
	EXPECT_EQ(shown(view), "");
	frames(3);
	EXPECT_EQ(shown(view), "123");
	frames(2);
	EXPECT_EQ(shown(view), "12345");
	// The last cell is there, but the callback follows in a later frame. It comes once, however
	// many frames pass after it.
	EXPECT_EQ(filled, 0);
	frames(5);
	EXPECT_EQ(filled, 1);
	EXPECT_EQ(updates, 5);
	EXPECT_EQ(corner(*grid.unit(1)), (Point{0, 110}));
	EXPECT_EQ(corner(*grid.unit(2)), (Point{100, 110}));
	EXPECT_EQ(corner(*grid.unit(5)), (Point{0, 10}));

	// The first list was complete. Filling again removes its cells and starts over with one cell
	// per frame.
	fillEntries(3);
	grid.fill(view, cells(), 1);
	frames();
	EXPECT_EQ(shown(view), "1") << "the second list has replaced the first";
	fillEntries(0);
	grid.fill(view, cells());
	frames(5);
	EXPECT_EQ(shown(view), "");
}

TEST_F(Lists, FollowTheirEntries)
{
	ScrollView& view = add({300, 100});
	auto& rows = add<engine::ListView>({100, 100});
	ScrollViewAsync grid;
	ListViewAsync list;
	entries = {"a", "b", "c", "d"};
	grid.fill(view, cells());
	list.fill(rows, cells());
	grid.updateUnits();
	// There are no cells yet, so there is nothing to update.
	EXPECT_EQ(updates, 0);
	frames(2);
	entries = {"a", "x", "c", "d", "e", "f"};
	grid.updateUnits(count());
	list.updateUnits(count());
	// The two existing cells change at once. The others are still created frame by frame and read
	// the new entries.
	EXPECT_EQ(shown(view), "ax");
	frames(10);
	EXPECT_EQ(shown(view), "axcdef");
	EXPECT_EQ(shown(rows), "axcdef");

	entries = {"k"};
	grid.updateUnits(count());
	list.updateUnits(count());
	// Surplus cells go at once, without a frame. The inner size shrinks with them, but never below
	// the size of the view.
	EXPECT_EQ(shown(view), "k");
	EXPECT_EQ(shown(rows), "k");
	EXPECT_EQ(view.innerSize(), (Size{300, 100}));

	entries = {"k", "l", "m"};
	grid.updateUnits(count());
	frames(3);
	Widget* const last = grid.unit(3);
	entries = {"k", "m"};
	// The entry is removed first, because the cells behind the deleted one move up and are
	// addressed by new keys. They stay the same widgets, as the comparison with `last` shows.
	grid.deleteUnitByKey(2);
	EXPECT_EQ(shown(view), "km");
	EXPECT_EQ(grid.unit(2), last);
	EXPECT_EQ(grid.unit(3), nullptr);
	entries = {"j", "k", "m"};
	grid.insertUnitByKey(1);
	frames(2);
	EXPECT_EQ(shown(view), "jkm");
	EXPECT_EQ(grid.unit(3), last);
}

TEST_F(Lists, FillWhatThePlayerSeesFirst)
{
	ScrollView& view = add({300, 100});
	ScrollViewAsync grid;
	fillEntries(1000);
	grid.fill(view, cells(), 2);
	// Scrolls before the first frame, so the cells in the middle have to be created before those
	// at the top.
	view.scrollToPercent(50);
	frames(6);
	int visible = 0;
	for (const engine::NodePtr& cell : view.children()) {
		const double y = cell->worldPosition().y;
		// Cells are 50 high and the view 100, so a cell is partly visible if its centre is less
		// than 25 outside the view. Halfway through the 500 rows the view touches three of them,
		// which makes six cells, one for each frame so far.
		visible += y > -25 && y < 125 ? 1 : 0;
	}
	EXPECT_EQ(visible, 6);
	frames(1000);
	EXPECT_EQ(view.children().size(), 1000);
}

TEST_F(Lists, FitTheirColumnsIntoTheView)
{
	ScrollView& view = add({320, 100});
	fillEntries(7);
	ScrollViewEx grid;
	// Three columns of 100 fit into 320. This grid needs no frames: all cells are there as soon as
	// fill returns.
	grid.fill(view, cells(), ScrollViewAsync::asManyAsFit);
	EXPECT_EQ(shown(view), "1234567");
	EXPECT_EQ(corner(*grid.unit(4)), (Point{0, 50}));
	EXPECT_EQ(view.innerSize(), (Size{320, 150}));

	const GridSpace space{.marginX = 30, .marginY = 3, .spaceX = 15, .spaceY = 5};
	grid.fill(view, cells(), 3, space);
	// Width: 2 * 30 margin + 3 * 100 + 2 * 15 space = 390, which is wider than the view. Height: 2
	// * 3 + 3 * 50 + 2 * 5 = 166, so the first row starts at 166 - 3 - 50 = 113.
	EXPECT_EQ(view.innerSize(), (Size{390, 166}));
	EXPECT_EQ(corner(*grid.unit(1)), (Point{30, 113}));
	EXPECT_EQ(corner(*grid.unit(7)), (Point{30, 3}));

	// Panels without a width of their own share the width of the view, also after the window has been resized.
	const auto create = [](int) {
		const auto panel = make<engine::Panel>();
		// Captures a plain reference. A shared pointer stored in the panel's own function would
		// keep the panel alive for ever.
		panel->fitWidth = [&panel = *panel](double width) { panel.setContentSize({width, 50}); };
		return panel;
	};
	grid.fill(view, {2, create, [](Widget&, int) {}});
	EXPECT_EQ(grid.unit(2)->position(), (Point{160, 50}));
	view.setContentSize({500, 100});
	engine::director().setFrameSize(Size{1440, 640});
	// Two panels share the new width of 500, so the second one starts at 250 and is 250 wide.
	EXPECT_EQ(grid.unit(2)->boundingBox(), (engine::Rect{250, 50, 250, 50}));
}

TEST_F(Lists, StopWhenTheirScreenCloses)
{
	ScrollView& view = add({300, 100});
	auto& rows = add<engine::ListView>({100, 300});
	fillEntries(10);
	auto grid = std::make_unique<ScrollViewAsync>();
	ListViewAsync list;
	int filled = 0;
	grid->fill(view, cells());
	list.fill(rows, cells(), [&filled] { ++filled; });
	frames(3);
	// Destroys the grid in the middle of its work. The three cells it has made stay in the view,
	// but no more are added.
	grid.reset();
	frames(10);
	EXPECT_EQ(shown(view), "123");
	EXPECT_EQ(shown(rows), "12345678910");
	EXPECT_EQ(filled, 1);
	rows.removeFromParent();
	list.updateUnits(20);
	frames(2);
	// Three cells of the grid and ten of the list. The update after the list view was removed adds
	// nothing.
	EXPECT_EQ(updates, 13);
}

TEST_F(Lists, ASmartGridReusesItsCells)
{
	Widget& panel = add<engine::Panel>({300, 110});
	fillEntries(999);
	int made = 0;
	const auto create = [&made](int) {
		++made;
		return make<engine::Button>("", Size{100, 50});
	};
	// Uses its own create function to count the cells, and the update function of the fixture.
	const auto table = ScrollViewSmart::create(panel, {count(), create, cells().update}, 2);
	const auto visible = [&] {
		std::string texts;
		for (const engine::NodePtr& row : table->children()) {
			texts += shown(*row) + " ";
		}
		return texts;
	};
	EXPECT_EQ(visible(), "12 34 56 ");
	table->scrollToPercent(100);
	// 999 entries in two columns leave a single cell in the last row.
	EXPECT_EQ(visible(), "995996 997998 999 ");
	entries[998] = "new";
	table->reload();
	EXPECT_EQ(visible(), "995996 997998 new ");
	// Scrolling through the whole table must not create a cell for each of the 999 entries.
	EXPECT_LE(made, 10);
}

TEST_F(Lists, SurviveAMissingLayout)
{
	fillEntries(2);
	ScrollViewAsync grid;
	grid.fill(add({300, 100}), {count(), "Missing", "Panel", [](Widget&, int) {}});
	frames(3);
	// Cells are created even if their layout can't be found, and the problem is reported as a
	// mistake.
	EXPECT_TRUE(grid.unit(2));
	EXPECT_FALSE(takeMistakes().empty());
}

TEST_F(Lists, PicturesAreLoadedBehindABar)
{
	int done = 0;
	const auto load = [&](const std::vector<std::string>& pictures) {
		const auto bar = make<Loading>(
		    pictures, [&done] { ++done; }, Point{480, 320});
		scene->addChild(bar);
		return bar;
	};
	load({});
	// Even with nothing to load, the callback waits for the next frame, so it never runs inside
	// the constructor.
	EXPECT_EQ(done, 0);
	frames();
	EXPECT_EQ(done, 1);
	const auto bar = load({"texture/icon/wear/1_wear.png", "missing.png"});
	const auto& label = dynamic_cast<const Widget&>(*bar->children().at(0));
	EXPECT_EQ(label.text(), "Loading: 0%");
	// Loading takes real time and not just frames, so the loop sleeps between them. It gives up
	// after 1000 rounds.
	for (int i = 0; i < 1000 && done < 2; ++i) {
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
		frames();
	}
	// A picture that can't be found counts as finished too, otherwise the bar would never reach
	// its end.
	EXPECT_EQ(label.text(), "Loading: 100%");
	frames(5);
	EXPECT_EQ(done, 2);
}
