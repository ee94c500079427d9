#pragma once

#include "engine/Widget.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

namespace engine {

// A window onto something larger, which a finger moves. What is added stands where its position says, counted from
// the lower left corner of the inside, and the top of the inside shows first.
class ScrollView : public Widget {
public:
	ScrollView();
	std::string_view kind() const override { return "scroll view"; }

	void setContentSize(Size size) override;
	// Never smaller than the view itself.
	Size innerSize() const { return inner; }
	void setInnerSize(Size size);

	enum class Direction { Vertical, Horizontal, Both };
	void setDirection(Direction direction);
	Direction direction() const { return way; }

	// How far along it is, from 0 at the start to 100 at the end.
	double scrolledPercent() const;
	// At once, or within the seconds given, slowing down towards the end unless told otherwise.
	void scrollToPercent(double percent, double seconds = 0, bool eases = true);
	// A finger can pull the inside a little past its ends, from where it springs back.
	bool bounces = false;
	void onScroll(std::function<void()> handler) { scrollHandler = std::move(handler); }

	void draw(Canvas& canvas) const override;
	bool clipsChildren() const override { return true; }
	bool claimsDrag(Point moved) const override;
	void touch(TouchPhase phase, Point point) override;

protected:
	std::shared_ptr<Widget> another() const override;
	// The size or the direction is another one now.
	virtual void layOut() {}
	// Another part of the inside shows.
	virtual void moved() {}

	// How much of the inside lies before the part that shows: to the left of it, and above it.
	Point passed() const { return before; }
	Point end() const { return {inner.width - contentSize().width, inner.height - contentSize().height}; }
	void scrollTo(Point distance);
	// Calls when it has arrived.
	void glideTo(Point distance, double seconds, bool eases = true, std::function<void()> arrived = nullptr);

private:
	void pull(Point pastEnd);

	Size inner;
	Point before;
	Point pulled;
	Direction way = Direction::Vertical;
	std::function<void()> scrollHandler;
	Point finger;
	Point beforeDrag;
};

// Stacks what is added, the first at the top or, lying down, at the left. Every item keeps its own size.
class ListView : public ScrollView {
public:
	std::string_view kind() const override { return "list"; }

	// Between the items.
	void setMargin(double margin);
	// Adding and removing do this by themselves; an item that changes its size does not.
	void layOut() override;

protected:
	void childrenChanged() override { layOut(); }
	std::shared_ptr<Widget> another() const override;

private:
	double margin = 0;
};

// Rows from the top, of which only those that show have a cell. A cell that has gone out of sight serves another row.
class TableView : public ScrollView {
public:
	std::string_view kind() const override { return "table"; }

	// Rows count from 0.
	struct Source {
		std::function<int()> count;
		std::function<double(int row)> height;
		// Fills the free cell, or a new one where there is none.
		std::function<NodePtr(int row, NodePtr free)> cell;
	};
	void setSource(Source asked);
	// Asks for everything anew.
	void reload();

protected:
	void layOut() override { reload(); }
	void moved() override;
	std::shared_ptr<Widget> another() const override { return make<TableView>(); }

private:
	NodePtr takeFree();

	Source source;
	std::vector<double> tops; // of each row, and the end of the last, from the top of the inside
	std::map<int, NodePtr> shown;
	std::vector<NodePtr> free;
};

// Pages side by side, of which one shows. They count from 0.
class PageView : public ScrollView {
public:
	PageView();
	std::string_view kind() const override { return "page view"; }

	int page() const { return current; }
	// Arrives a moment later, and tells of every arrival.
	void scrollToPage(int page);
	void onTurn(std::function<void(int page)> handler) { turnHandler = std::move(handler); }
	// Without it, only the screen turns the pages.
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
