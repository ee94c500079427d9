/*
 * Scrolling containers on a common base that keeps the scrolled distance and turns it into the
 * node's scroll offset. A change of size, direction or children leads to layOut(), where the lists
 * and pages place their children and set the inner size, which in turn clamps the distance through
 * scrollTo(). When the distance has really changed, scrollTo() calls moved(), where the table
 * exchanges its cells, and then the scroll handler. Drags scroll directly, while glides and the
 * spring back run as tagged actions that a new touch stops.
 */
#include "engine/Lists.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Input.h"
#include "engine/Palette.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Two separate tags, so that stopping a glide doesn't also stop the spring back.
constexpr int glideTag = Node::ownTag - 1;
constexpr int bounceTag = Node::ownTag - 2;

} // namespace

void placeCorner(Node& cell, Point corner)
{
	// A position is that of the anchor, not of the corner: a cell 100 wide with anchor 0.5 and its
	// corner at 20 is put at 70.
	const Size size = cell.contentSize();
	cell.setPosition({corner.x + cell.anchor().x * size.width, corner.y + cell.anchor().y * size.height});
}

void fitWidth(const Node& cell, double width)
{
	if (const auto* panel = dynamic_cast<const Panel*>(&cell); panel && panel->fitWidth) {
		panel->fitWidth(width);
	}
}

ScrollView::ScrollView()
{
	setAnchor({0, 0});
	isForTouches = true;
}

void ScrollView::setContentSize(Size size)
{
	Node::setContentSize(size);
	// Raises the inner area to at least the new size and clamps the distance, so that layOut()
	// starts from valid values.
	setInnerSize(inner);
	layOut();
}

void ScrollView::setInnerSize(Size size)
{
	inner = {std::max(size.width, contentSize().width), std::max(size.height, contentSize().height)};
	// The ends may have moved, so the old distance has to be clamped again.
	scrollTo(before);
}

void ScrollView::setDirection(Direction direction)
{
	way = direction;
	layOut();
}

void ScrollView::scrollTo(Point distance)
{
	const Point last = before;
	before = {std::clamp(distance.x, 0.0, end().x), std::clamp(distance.y, 0.0, end().y)};
	// Comes before the early return because the offset also depends on end(), which may have
	// changed while the distance has not.
	pull(pulled);
	if (before == last) {
		return;
	}
	moved();
	// Calls a copy, so that the handler may replace itself while it runs.
	if (const auto call = scrollHandler) {
		call();
	}
}

void ScrollView::pull(Point pastEnd)
{
	pulled = pastEnd;
	// Heights count from the bottom but the distance from the top. With an inner height of 500 and
	// a view of 200, end().y is 300: distance 0 gives the offset -300, which shows the top, and
	// distance 300 gives 0.
	setScroll({-before.x - pulled.x, before.y - end().y + pulled.y});
}

void ScrollView::glideTo(Point distance, double seconds, bool eases, std::function<void()> arrived)
{
	stopAction(glideTag);
	const Point start = before;
	// Each step goes through scrollTo(), so a glide is clamped and reported like any other
	// scrolling.
	auto glide = during(seconds, [this, start, distance](double done) { scrollTo(start + (distance - start) * done); });
	run(sequence(eases ? easeOut(std::move(glide), 2) : std::move(glide), call([arrived = std::move(arrived)] {
		             if (arrived) {
			             arrived();
		             }
	             })),
	    glideTag);
}

double ScrollView::scrolledPercent() const
{
	const bool across = way == Direction::Horizontal;
	const double all = across ? end().x : end().y;
	// Direction::Both is measured by its height. If nothing can be scrolled, the result is 0
	// instead of a division by zero.
	return all > 0 ? (across ? before.x : before.y) / all * 100 : 0;
}

void ScrollView::scrollToPercent(double percent, double seconds, bool eases)
{
	travelTo(end() * (std::clamp(percent, 0.0, 100.0) / 100), seconds, eases);
}

void ScrollView::scrollToChild(const Node& child, double seconds)
{
	const Rect box = child.boundingBox();
	const Point corner = Point{box.x, box.y + box.height} - scroll();
	// Turns the height from the bottom into a distance from the top: a child whose top is at 450
	// of 500 needs the distance 50. The last children may not get to the top of the view, as the
	// distance ends at end().
	travelTo({std::min(corner.x, end().x), std::min(inner.height - corner.y, end().y)}, seconds, true);
}

// Scrolls only in the view's own direction.
void ScrollView::travelTo(Point distance, double seconds, bool eases)
{
	const Point goal{way == Direction::Vertical ? before.x : distance.x,
	                 way == Direction::Horizontal ? before.y : distance.y};
	if (seconds > 0) {
		glideTo(goal, seconds, eases);
	} else {
		// A glide that still runs would take the view away from the goal at its next step.
		stopAction(glideTag);
		scrollTo(goal);
	}
}

void ScrollView::draw(Canvas& canvas) const
{
	canvas.fill({0, 0, contentSize().width, contentSize().height}, palette::ink, 70);
}

bool ScrollView::claimsDrag(Point moved) const
{
	// A tie counts as upright, so a vertical view claims a drag by (5, 5) and a horizontal one
	// doesn't.
	const bool upright = std::abs(moved.y) >= std::abs(moved.x);
	return takesTouches() && (way == Direction::Both || upright == (way == Direction::Vertical));
}

void ScrollView::touch(TouchPhase phase, Point point)
{
	if (phase == TouchPhase::Began) {
		stopAction(glideTag);
		stopAction(bounceTag);
		finger = point;
		// Drags are measured from this distance and not from the last step, so the inner area
		// stays under the finger when it returns from beyond an end.
		beforeDrag = before;
	} else if (phase == TouchPhase::Moved) {
		const Point moved = point - finger;
		// A finger that moves up by 50 adds 50 to the distance from the top; one that moves right
		// by 50 takes 50 from the distance from the left.
		const Point wanted{beforeDrag.x - (way == Direction::Vertical ? 0 : moved.x),
		                   beforeDrag.y + (way == Direction::Horizontal ? 0 : moved.y)};
		scrollTo(wanted);
		constexpr double give = 0.3;
		// Needs the distance that scrollTo() has just clamped: what is left over lies beyond an
		// end, and 100 of it pull the area by 30.
		pull(bounces ? (wanted - before) * give : Point());
	} else if (pulled != Point()) {
		constexpr double seconds = 0.2;
		// The pull shrinks evenly to zero, while the distance itself stays at the end where it was
		// clamped.
		run(during(seconds, [this, start = pulled](double done) { pull(start * (1 - done)); }), bounceTag);
	}
	// A drag that has scrolled the view isn't a tap.
	const Point scrolled = before - beforeDrag;
	// Counts how far the view has scrolled, not the finger, so pulling against an end adds
	// nothing.
	const bool isDrag = std::hypot(scrolled.x, scrolled.y) > dragDistance;
	Widget::touch(phase == TouchPhase::Ended && isDrag ? TouchPhase::Cancelled : phase, point);
}

std::shared_ptr<Widget> ScrollView::another() const
{
	// Takes over the settings only; the scrolled distance and the scroll handler are not copied.
	const auto copy = make<ScrollView>();
	copy->setDirection(way);
	copy->setContentSize(contentSize());
	copy->setInnerSize(inner);
	copy->bounces = bounces;
	return copy;
}

void ListView::setMargin(double distance)
{
	margin = distance;
	layOut();
}

void ListView::layOut()
{
	const bool across = direction() == Direction::Horizontal;
	double length = 0;
	// Measures first and places afterwards, since positions count from the bottom and need the
	// final inner height. Widths are fitted before measuring because a height may depend on them.
	// Items 50 and 30 high with margin 10 need 90; in a view 200 high their corners are at 150 and
	// 110.
	for (const NodePtr& item : children()) {
		if (!across) {
			fitWidth(*item, contentSize().width);
		}
		length += (length > 0 ? margin : 0) + (across ? item->contentSize().width : item->contentSize().height);
	}
	setInnerSize(across ? Size{length, 0} : Size{0, length});
	double passed = 0;
	for (const NodePtr& item : children()) {
		const Size size = item->contentSize();
		if (across) {
			placeCorner(*item, {passed, (contentSize().height - size.height) / 2});
		} else {
			placeCorner(*item, {(contentSize().width - size.width) / 2, innerSize().height - passed - size.height});
		}
		passed += margin + (across ? size.width : size.height);
	}
}

std::shared_ptr<Widget> ListView::another() const
{
	const auto copy = make<ListView>();
	copy->setDirection(direction());
	copy->margin = margin;
	copy->bounces = bounces;
	return copy;
}

void TableView::setSource(Source asked)
{
	source = std::move(asked);
	reload();
}

void TableView::reload()
{
	// Visible cells are released as well, so that the source fills each row again.
	for (const auto& [row, cell] : std::exchange(shown, {})) {
		cell->removeFromParent(false);
		free.push_back(cell);
	}
	// Has one entry more than there are rows: heights 40 and 60 give 0, 40, 100. Row r reaches
	// from tops[r] to tops[r + 1].
	tops.assign(1, 0);
	const int count = source.count ? source.count() : 0;
	for (int row = 0; row < count; ++row) {
		tops.push_back(tops.back() + source.height(row));
	}
	setInnerSize({0, tops.back()});
	// setInnerSize() gets here by itself only if the distance has changed. A second call does no
	// harm, as it skips the rows already shown.
	moved();
}

void TableView::moved()
{
	const double top = passed().y;
	const double bottom = top + contentSize().height;
	const auto isSeen = [&](int row) { return tops[row + 1] > top && tops[row] < bottom; };
	// Releases cells before new rows ask for them, so that these can reuse them.
	for (auto row = shown.begin(); row != shown.end();) {
		if (isSeen(row->first)) {
			++row;
		} else {
			row->second->removeFromParent(false);
			free.push_back(row->second);
			row = shown.erase(row);
		}
	}
	// The last row that starts at or above the visible top: with tops 0, 40, 100 and top 40 it is
	// row 1. Before the first reload tops is empty, which gives -1, and the loop ends before it
	// reads a row.
	const auto first = std::ranges::upper_bound(tops, top) - tops.begin() - 1;
	for (int row = static_cast<int>(first); row + 1 < std::ssize(tops) && isSeen(row); ++row) {
		if (!shown.contains(row)) {
			const NodePtr cell = source.cell(row, takeFree());
			// The layout file may lack the cell.
			if (!cell) {
				// The row isn't noted as shown, so the next call asks for it again.
				return;
			}
			fitWidth(*cell, contentSize().width);
			placeCorner(*cell, {0, innerSize().height - tops[row + 1]});
			addChild(cell);
			shown[row] = cell;
		}
	}
}

NodePtr TableView::takeFree()
{
	if (free.empty()) {
		return nullptr;
	}
	NodePtr cell = std::move(free.back());
	free.pop_back();
	return cell;
}

PageView::PageView()
{
	setDirection(Direction::Horizontal);
}

void PageView::layOut()
{
	const Size size = contentSize();
	double left = 0;
	// Each page takes a slot as wide as the view and is centred in it, whatever its own size.
	for (const NodePtr& child : children()) {
		const Size extent = child->contentSize();
		placeCorner(*child, {left + (size.width - extent.width) / 2, (size.height - extent.height) / 2});
		left += size.width;
	}
	setInnerSize({left, size.height});
	// Pages may have been removed. Without any, the current page is 0.
	current = std::clamp(current, 0, std::max(0, static_cast<int>(children().size()) - 1));
	scrollTo({current * size.width, 0});
}

void PageView::showPage(int page)
{
	current = page;
	layOut();
}

void PageView::scrollToPage(int page)
{
	constexpr double seconds = 0.3;
	// Set before the glide starts, so page() already names the new page on the way.
	current = std::clamp(page, 0, std::max(0, static_cast<int>(children().size()) - 1));
	glideTo({current * contentSize().width, 0}, seconds, true, [this] {
		layOut(); // The view may have changed its width on the way.
		if (const auto call = turnHandler) {
			call(current);
		}
	});
}

void PageView::touch(TouchPhase phase, Point point)
{
	if (!swipes) {
		Widget::touch(phase, point);
		return;
	}
	ScrollView::touch(phase, point);
	// How far the view is from the current page, in pages. With a width of 400 and page 1, the
	// distance 480 gives 0.2, which is enough for page 2, while 440 gives 0.1 and glides back. The
	// turn handler is called in both cases.
	const double pages = passed().x / std::max(1.0, contentSize().width) - current;
	if (pages != 0 && (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled)) {
		constexpr double enough = 0.15;
		scrollToPage(current + (pages > enough ? 1 : pages < -enough ? -1 : 0));
	}
}

} // namespace engine
