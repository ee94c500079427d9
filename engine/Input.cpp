/*
 * Routes touches, keys and text to listeners and nodes. A touch starts in begin, which picks the
 * target, offers the touch to the listeners and asks `taps` whether a tap would count; distribute
 * then passes later phases to the listeners that claimed it and to the target. The target can
 * change hands once, when offerDrag finds a scrolling node. Target and focus are plain pointers
 * beside a Life, and are followed only while that Life lasts.
 */
#include "engine/Input.h"

#include "engine/Director.h"
#include "engine/Node.h"
#include "engine/Safely.h"
#include "engine/Single.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace engine {

namespace {

// Searches from front to back: children with z from 0 on, the node itself, then children below 0.
// globalZ is what is left of the wanted level after the levels of the nodes above: for 5, a parent
// with 2 passes on 3, and a child with 3 reaches 0 and matches.
Node* topmost(Node& node, Point world, int globalZ)
{
	if (!node.isVisible()) {
		return nullptr;
	}
	const Point inside = node.toWorld().inverse() * world;
	const Rect content{0, 0, node.contentSize().width, node.contentSize().height};
	if ((node.clipsChildren() && !content.contains(inside)) || node.hole().contains(inside)) {
		return nullptr;
	}
	globalZ -= node.globalZ();
	const auto& children = node.drawOrder();
	const auto behind = std::ranges::partition_point(children, [](const Node* child) { return child->z() < 0; });
	for (Node* child : std::ranges::subrange(behind, children.end()) | std::views::reverse) {
		if (Node* found = topmost(*child, world, globalZ)) {
			return found;
		}
	}
	if (globalZ == 0 && node.takesTouches() && node.touchArea().contains(inside)) {
		return &node;
	}
	for (Node* child : std::ranges::subrange(children.begin(), behind) | std::views::reverse) {
		if (Node* found = topmost(*child, world, globalZ)) {
			return found;
		}
	}
	return nullptr;
}

void collectGlobalZ(const Node& node, int above, std::vector<int>& levels)
{
	const int level = above + node.globalZ();
	if (node.globalZ() != 0) {
		levels.push_back(level);
	}
	for (const NodePtr& child : node.children()) {
		collectGlobalZ(*child, level, levels);
	}
}

bool reachable(const Node& node)
{
	for (const Node* above = &node; above; above = above->parent()) {
		if (!above->isVisible()) {
			return false;
		}
	}
	return node.isRunning() && node.takesTouches();
}

bool isDrag(Point moved)
{
	// A move by (12, 0) is no drag yet; (9, 9), about 12.7 long, is one.
	return std::hypot(moved.x, moved.y) > dragDistance;
}

// The node or the nearest one around it that scrolls in this direction. Null if there is none.
Node* scrollingAround(Node* node, Point moved)
{
	while (node && !node->claimsDrag(moved)) {
		node = node->parent();
	}
	return node;
}

} // namespace

Handle Input::listenTouch(int priority, TouchListener listener, Life owner)
{
	return (priority < 0 ? beforeNodes : afterNodes).add({std::move(listener)}, std::move(owner), priority);
}

Handle Input::listenKey(const Node& scene, std::function<void(Key)> listener)
{
	return keyListeners.add({&scene, std::move(listener)}, scene.life());
}

void Input::remove(Handle handle)
{
	beforeNodes.remove(handle);
	afterNodes.remove(handle);
	keyListeners.remove(handle);
}

Node* Input::nodeAt(Point point) const
{
	// A hit in an earlier root wins, whatever the global z in later ones.
	for (Node* root : director().touchOrder()) {
		std::vector<int> levels{0};
		collectGlobalZ(*root, 0, levels);
		std::ranges::sort(levels, std::greater());
		const auto [first, last] = std::ranges::unique(levels);
		levels.erase(first, last);
		for (const int level : levels) {
			if (Node* found = topmost(*root, point, level)) {
				return found;
			}
		}
	}
	return nullptr;
}

void Input::touch(TouchPhase phase, Point point)
{
	safely([&] { distribute(phase, point); });
	// Must not outlast the touch, or a later screenChanges would take the tap for its reason.
	isTapping = false;
}

void Input::distribute(TouchPhase phase, Point point)
{
	if (phase == TouchPhase::Began) {
		// The end of the previous touch may have been missed.
		distribute(TouchPhase::Cancelled, point);
		begin(point);
		return;
	}
	tellClaimers(beforeNodes, phase, point);
	tellClaimers(afterNodes, phase, point);
	// Set after the listeners have been told, so only what the target does counts as part of the
	// tap.
	isTapping = phase == TouchPhase::Ended && !isIgnored;
	tellTarget(phase, point);
}

void Input::begin(Point point)
{
	setTarget(nodeAt(point));
	start = point;
	if (offer(beforeNodes, point)) {
		taps.begin(point, nullptr);
		setTarget(nullptr);
		return;
	}
	isIgnored = !taps.begin(point, targetLife ? target : nullptr);
	if (!isIgnored) {
		setFocus(targetLife ? target : nullptr);
	}
	// A target that is gone still counts as hit: tellTarget does nothing, and the other listeners
	// aren't offered the touch.
	if (target) {
		tellTarget(TouchPhase::Began, point);
	} else {
		offer(afterNodes, point);
	}
}

// Returns whether a listener swallowed the touch.
bool Input::offer(Listeners<Listening>& listeners, Point point)
{
	bool isKept = false;
	listeners.tell([&](Listening& each) {
		// Also clears the claims of the last touch in listeners that are no longer asked.
		each.claimed = !isKept && each.listener.began && each.listener.began(point);
		isKept = isKept || (each.claimed && each.listener.swallows);
	});
	return isKept;
}

void Input::tellClaimers(Listeners<Listening>& listeners, TouchPhase phase, Point point)
{
	const bool isOver = phase != TouchPhase::Moved;
	listeners.tell([&](Listening& each) {
		const auto& call = isOver ? each.listener.ended : each.listener.moved;
		const bool claimed = each.claimed;
		// Cleared before the call, so that a nested touch can't report the end twice.
		each.claimed = claimed && !isOver;
		if (claimed && call) {
			call(point);
		}
	});
}

void Input::tellTarget(TouchPhase phase, Point point)
{
	if (!target || !targetLife) {
		return;
	}
	// A node that was hidden or disabled loses the touch without hearing Cancelled.
	if (!reachable(*target)) {
		setTarget(nullptr);
		return;
	}
	if (phase == TouchPhase::Moved && !dragged) {
		offerDrag(point);
	}
	tell(phase, point);
	if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) {
		setTarget(nullptr);
	}
}

void Input::tell(TouchPhase phase, Point point)
{
	if (target && targetLife && !isIgnored) {
		target->touch(phase, target->toWorld().inverse() * point);
	}
}

// Hands the touch to a surrounding list once it has moved in the direction in which the list scrolls.
void Input::offerDrag(Point point)
{
	const Point moved = point - start;
	if (!isDrag(moved)) {
		return;
	}
	Node* const taker = scrollingAround(target, moved);
	if (!taker) {
		return;
	}
	dragged = true;
	taps.forget();
	// A target that scrolls itself and has heard Began simply goes on.
	if (taker != target || isIgnored) {
		const Life life = taker->life();
		tell(TouchPhase::Cancelled, point);
		// setTarget would reset `dragged`, and the touch could be handed on again.
		target = life ? taker : nullptr;
		targetLife = life;
		isIgnored = false;
		// Begins at the start, so the taker doesn't miss the distance moved so far.
		tell(TouchPhase::Began, start);
	}
}

void Input::scroll(Point point, Point distance)
{
	if (target && targetLife) {
		return;
	}
	Node* const there = nodeAt(point);
	Node* taker = scrollingAround(there, distance);
	if (!taker) {
		// Most mice have only one wheel, also for lists that scroll sideways.
		distance = {-distance.y, -distance.x};
		// A distance of (0, 30) has become (-30, 0) here.
		taker = scrollingAround(there, distance);
	}
	setTarget(taker);
	// May still be set from the last touch and would silence tell.
	isIgnored = false;
	safely([&] {
		tell(TouchPhase::Began, point);
		tell(TouchPhase::Moved, point + distance);
		tell(TouchPhase::Cancelled, point + distance);
	});
	setTarget(nullptr);
}

void Input::screenChanges(const Node& screen)
{
	isTapping ? taps.prolong() : taps.ignoreTapsOn(screen);
}

std::function<void()> Input::asPartOfTap(std::function<void()> call)
{
	if (!isTapping) {
		return call;
	}
	return [this, call = std::move(call)] {
		isTapping = true;
		safely(call);
		isTapping = false;
	};
}

void Input::setTarget(Node* node)
{
	target = node;
	targetLife = node ? node->life() : Life();
	dragged = false;
}

void Input::releaseKey(Key key)
{
	// Read once, so that a listener that changes the scene doesn't pass the key on to the next
	// one.
	const Node* scene = director().runningScene();
	keyListeners.tell([&](const KeyListening& each) {
		if (each.scene == scene) {
			safely([&] { each.call(key); });
		}
	});
}

void Input::setFocus(Node* node)
{
	Node* const before = focus();
	if (before == node) {
		return;
	}
	if (before) {
		before->focusChanged(false);
	}
	// Changed only now, so focus() still returns the old node while it hears of its loss.
	focused = node;
	focusLife = node ? node->life() : Life();
	if (node) {
		node->focusChanged(true);
	}
}

void Input::type(std::string_view text)
{
	if (Node* node = focus()) {
		node->typed(text);
	}
}

void Input::erase()
{
	if (Node* node = focus()) {
		node->erased();
	}
}

void Input::compose(std::string_view unfinished)
{
	if (Node* node = focus()) {
		node->composing(unfinished);
	}
}

Input& input()
{
	return single<Input>();
}

} // namespace engine
