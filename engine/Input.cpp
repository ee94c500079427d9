#include "engine/Input.h"

#include "engine/Director.h"
#include "engine/Single.h"
#include "engine/TakeOut.h"

#include <algorithm>
#include <ranges>

namespace engine {

namespace {

Node* topmost(Node& node, Point world, int globalZ)
{
	if (!node.isVisible()) {
		return nullptr;
	}
	const Point inside = node.toWorld().inverse() * world;
	const bool hit = Rect{0, 0, node.contentSize().width, node.contentSize().height}.contains(inside);
	if ((node.clipsChildren() && !hit) || node.hole().contains(inside)) {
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
	if (hit && globalZ == 0 && node.takesTouches()) {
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

} // namespace

Handle Input::listenTouch(int priority, TouchListener listener, Life owner)
{
	const Handle handle{++lastId};
	const auto place = std::ranges::upper_bound(listeners, priority, {}, &Listening::priority);
	listeners.insert(place, {handle, priority, std::move(owner), std::make_shared<TouchListener>(std::move(listener))});
	return handle;
}

Handle Input::listenKey(const Node& scene, std::function<void(Key)> listener)
{
	const Handle handle{++lastId};
	keyListeners.push_back({handle, &scene, scene.life(), std::move(listener)});
	return handle;
}

void Input::remove(Handle handle)
{
	takeOut(listeners, [handle](const Listening& entry) { return entry.handle == handle; });
	takeOut(keyListeners, [handle](const KeyListening& entry) { return entry.handle == handle; });
}

Node* Input::nodeAt(Point point) const
{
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
	if (phase == TouchPhase::Began) {
		// Whatever became of the last finger, it is gone.
		tellTarget(TouchPhase::Cancelled, point);
		setTarget(nodeAt(point));
		start = point;
	}
	if (!tellListeners(phase, point, true)) {
		if (phase == TouchPhase::Began) {
			setFocus(target);
		}
		if (phase == TouchPhase::Began && target) {
			tellTarget(phase, point);
			return;
		}
		tellListeners(phase, point, false);
	} else if (phase == TouchPhase::Began) {
		setTarget(nullptr);
	}
	if (phase != TouchPhase::Began) {
		tellTarget(phase, point);
	}
}

// Gives whether a listener keeps the touch to itself.
bool Input::tellListeners(TouchPhase phase, Point point, bool beforeNodes)
{
	takeOut(listeners, [](const Listening& entry) { return !entry.owner; });
	std::vector<Handle> due;
	for (const Listening& entry : listeners) {
		if ((entry.priority < 0) == beforeNodes && (phase == TouchPhase::Began || entry.claimed)) {
			due.push_back(entry.handle);
		}
	}
	for (const Handle handle : due) {
		const auto find = [&] { return std::ranges::find(listeners, handle, &Listening::handle); };
		auto entry = find();
		if (entry == listeners.end() || !entry->owner) {
			continue;
		}
		const std::shared_ptr<TouchListener> listener = entry->listener;
		if (phase == TouchPhase::Began) {
			const bool claimed = listener->began && listener->began(point);
			if (entry = find(); entry != listeners.end()) {
				entry->claimed = claimed;
			}
			if (claimed && listener->swallows) {
				return true;
			}
			continue;
		}
		const bool over = phase != TouchPhase::Moved;
		entry->claimed = !over;
		if (const auto& call = over ? listener->ended : listener->moved) {
			call(point);
		}
	}
	return false;
}

void Input::tellTarget(TouchPhase phase, Point point)
{
	if (!target || !targetLife) {
		return;
	}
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
	if (target && targetLife) {
		target->touch(phase, target->toWorld().inverse() * point);
	}
}

// The touch goes over to the list around the node that it began on, once it has moved the list's way.
void Input::offerDrag(Point point)
{
	const Point moved = point - start;
	if (std::hypot(moved.x, moved.y) <= dragDistance) {
		return;
	}
	Node* taker = target;
	while (taker && !taker->claimsDrag(moved)) {
		taker = taker->parent();
	}
	dragged = taker != nullptr;
	if (taker && taker != target) {
		const Life life = taker->life();
		tell(TouchPhase::Cancelled, point);
		target = life ? taker : nullptr;
		targetLife = life;
		tell(TouchPhase::Began, start);
	}
}

void Input::setTarget(Node* node)
{
	target = node;
	targetLife = node ? node->life() : Life();
	dragged = false;
}

void Input::releaseKey(Key key)
{
	const Node* scene = director().runningScene();
	const std::vector<KeyListening> due = keyListeners;
	for (const KeyListening& entry : due) {
		const bool listens = std::ranges::find(keyListeners, entry.handle, &KeyListening::handle) != keyListeners.end();
		if (listens && entry.owner && entry.scene == scene) {
			entry.listener(key);
		}
	}
	takeOut(keyListeners, [](const KeyListening& entry) { return !entry.owner; });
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
