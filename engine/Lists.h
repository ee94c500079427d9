#pragma once

#include "engine/Widget.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

namespace engine {

// For lists that place their cells. Moves the cell's lower left corner to this point.
void placeCorner(Node& cell, Point corner);
// Gives the cell this width, unless its layout gives it one.
void fitWidth(const Node& cell, double width);

// Shows a part of a larger inner area, which the player scrolls. Positions of children count from the lower left corner
// of the inner area. At first, its top is visible.
class ScrollView : public Widget {
public:
	ScrollView();
	std::string_view kind() const override { return "scroll view"; }

	void setContentSize(Size size) override;
	// The size of the inner area. It is never smaller than the view itself.
	Size innerSize() const { return inner; }
	void setInnerSize(Size size);

	enum class Direction { Vertical, Horizontal, Both };
	void setDirection(Direction direction);
	Direction direction() const { return way; }

	// The distance from the upper left corner of the inner area to that of its visible part.
	Point passed() const { return before; }
	// From 0 at the start to 100 at the end.
	double scrolledPercent() const;
	// Scrolls at once, or in this many seconds, and slows down at the end if it eases.
	void scrollToPercent(double percent, double seconds = 0, bool eases = true);
	// Scrolls until the upper left corner of the child is visible at that of the view, or as far as possible.
	void scrollToChild(const Node& child, double seconds = 0);
	// The player can pull the inner area a little beyond its ends; it springs back when released.
	bool bounces = false;
	void onScroll(std::function<void()> handler) { scrollHandler = std::move(handler); }

	void draw(Canvas& canvas) const override;
	bool clipsChildren() const override { return true; }
	bool claimsDrag(Point moved) const override;
	void touch(TouchPhase phase, Point point) override;

protected:
	std::shared_ptr<Widget> another() const override;
	// The size or the direction has changed.
	virtual void layOut() {}
	// Another part of the inner area is visible.
	virtual void moved() {}

	Point end() const { return {inner.width - contentSize().width, inner.height - contentSize().height}; }
	void scrollTo(Point distance);
	// Calls the function at the end.
	void glideTo(Point distance, double seconds, bool eases = true, std::function<void()> arrived = nullptr);

private:
	void travelTo(Point distance, double seconds, bool eases);
	void pull(Point pastEnd);

	Size inner;
	Point before;
	Point pulled;
	Direction way = Direction::Vertical;
	std::function<void()> scrollHandler;
	Point finger;
	Point beforeDrag;
};

// Places its children one after the other, from the top or, if it is horizontal, from the left.
class ListView : public ScrollView {
public:
	std::string_view kind() const override { return "list"; }

	// The space between the items.
	void setMargin(double margin);
	// Call this after an item has changed its size. Adding and removing items calls it.
	void layOut() override;

protected:
	void childrenChanged() override { layOut(); }
	std::shared_ptr<Widget> another() const override;

private:
	double margin = 0;
};

// A list that has cells only for its visible rows. It reuses the cells of rows that have scrolled out of sight.
class TableView : public ScrollView {
public:
	std::string_view kind() const override { return "table"; }

	// Rows count from 0.
	struct Source {
		std::function<int()> count;
		std::function<double(int row)> height;
		// Returns a filled cell: the free one, or a new one if it is null.
		std::function<NodePtr(int row, NodePtr free)> cell;
	};
	void setSource(Source asked);
	// Reads the number of rows, their heights and their cells again.
	void reload();

protected:
	void layOut() override { reload(); }
	void moved() override;
	std::shared_ptr<Widget> another() const override { return make<TableView>(); }

private:
	NodePtr takeFree();

	Source source;
	std::vector<double> tops; // of each row, and the end of the last one, from the top of the inner area
	std::map<int, NodePtr> shown;
	std::vector<NodePtr> free;
};

// Pages side by side, of which one is visible. Pages count from 0.
class PageView : public ScrollView {
public:
	PageView();
	std::string_view kind() const override { return "page view"; }

	int page() const { return current; }
	// At once, without calling the turn handler.
	void showPage(int page);
	// Takes a moment. The turn handler is called at the end, also when the player has turned the page.
	void scrollToPage(int page);
	void onTurn(std::function<void(int page)> handler) { turnHandler = std::move(handler); }
	// Lets the player turn the pages.
	void setSwipe(bool on) { swipes = on; }

	bool claimsDrag(Point moved) const override { return swipes && ScrollView::claimsDrag(moved); }
	void touch(TouchPhase phase, Point point) override;

protected:
	void childrenChanged() override { layOut(); }
	void layOut() override;
	std::shared_ptr<Widget> another() const override { return make<PageView>(); }

private:
	int current = 0;
	bool swipes = true;
	std::function<void(int)> turnHandler;
};

} // namespace engine
