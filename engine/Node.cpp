/*
 * Keeps a tree of nodes and sends them their events as they enter and leave the running scene.
 * Parents own their children through `below`, while `above` is a plain pointer back that has to be
 * cleared when the two part. Handlers may change the tree in the middle of an event, so entering
 * and leaving walk a list of the subtree made beforehand, and `stage` decides what a node still
 * gets. Actions are passed on to `motion()`.
 */
#include "engine/Node.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"
#include "engine/Census.h"
#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Single.h"

#include <algorithm>
#include <ranges>

namespace engine {

namespace {

constexpr int frameCallTag = Node::ownTag;

} // namespace

Node::~Node()
{
	// Others may still own a child, which must not keep a pointer to its freed parent.
	for (const NodePtr& child : below) {
		child->above = nullptr;
	}
}

void Node::addChild(NodePtr child, int z, int childTag)
{
	if (!child || child.get() == this) {
		return;
	}
	// This also works when the child is already in this node: it then moves behind its siblings
	// with the same z.
	child->removeFromParent(false);
	child->above = this;
	child->depth = z;
	child->tag = childTag;
	isSorted = false;
	below.push_back(child);
	childrenChanged();
	if (isRunning()) {
		child->enter();
	}
}

void Node::removeFromParent(bool cleanup)
{
	Node* const parent = above;
	if (!parent) {
		return;
	}
	leave(cleanup);
	// A handler of these events may have removed the node already.
	if (above == parent) {
		const auto self = std::ranges::find(parent->below, this, &NodePtr::get);
		// Held until the block ends, since erasing the last owner here would retire the node while
		// its own function still uses it.
		const NodePtr held = std::move(*self);
		parent->below.erase(self);
		parent->isSorted = false;
		above = nullptr;
		parent->childrenChanged();
	}
}

void Node::removeAllChildren()
{
	const std::vector<NodePtr> all = below;
	for (const NodePtr& child : all) {
		if (child->above == this) {
			child->removeFromParent();
		}
	}
}

const std::vector<Node*>& Node::drawOrder() const
{
	if (!isSorted) {
		sorted.clear();
		for (const NodePtr& child : below) {
			sorted.push_back(child.get());
		}
		std::ranges::stable_sort(sorted, {}, &Node::depth);
		isSorted = true;
	}
	return sorted;
}

Node* Node::childByTag(int childTag) const
{
	const auto child = std::ranges::find(below, childTag, [](const NodePtr& node) { return node->tag; });
	return child == below.end() ? nullptr : child->get();
}

Node* Node::find(std::string_view wanted)
{
	if (name == wanted) {
		return this;
	}
	if (const auto slash = wanted.find('/'); slash != std::string_view::npos) {
		Node* const panel = find(wanted.substr(0, slash));
		// Only the first node that matches the part before the slash is searched. "A/B/C" looks
		// for A, then for "B/C" within it.
		return panel ? panel->find(wanted.substr(slash + 1)) : nullptr;
	}
	for (const NodePtr& child : below) {
		if (Node* found = child->find(wanted)) {
			return found;
		}
	}
	return nullptr;
}

void Node::setScale(double x, double y)
{
	widthScale = x;
	heightScale = y;
}

void Node::setZ(int z)
{
	depth = z;
	if (above) {
		above->isSorted = false;
	}
}

Transform Node::toParent() const
{
	const Point moved = above ? place + above->shift : place;
	Transform transform = Transform::of(moved, angle, widthScale, heightScale);
	// Moves the origin so that the anchor lands on the position. With anchor (0.5, 0.5), size 100
	// by 40 and position (200, 100), without scale, rotation or scroll, the origin goes to (150,
	// 80).
	transform.move = transform * Point{-pivot.x * extent.width, -pivot.y * extent.height};
	return transform;
}

Transform Node::toWorld() const
{
	Transform transform = toParent();
	for (const Node* node = above; node; node = node->above) {
		transform = node->toParent() * transform;
	}
	return transform;
}

void Node::run(ActionPtr action, int actionTag)
{
	motion().run(*this, std::move(action), actionTag);
}

void Node::stopAction(int actionTag)
{
	motion().stop(*this, actionTag);
}

void Node::stopActions()
{
	motion().stopAll(*this);
}

void Node::onFrame(std::function<void(double)> call)
{
	motion().stop(*this, frameCallTag);
	if (call) {
		motion().run(*this, everyFrame(std::move(call)), frameCallTag);
	}
}

void Node::tell(NodeEvent event)
{
	// Copied, since the handler may replace itself.
	if (const std::function<void(NodeEvent)> call = hook) {
		call(event);
	}
}

void Node::collect(std::vector<NodePtr>& subtree) const
{
	for (const NodePtr& child : below) {
		subtree.push_back(child);
		child->collect(subtree);
	}
}

void Node::enter()
{
	std::vector<NodePtr> subtree;
	collect(subtree);
	const auto begin = [](Node& node) {
		if (node.stage != Stage::Running) {
			node.stage = Stage::Running;
			node.entered = frameNumber();
			node.arriving = true;
			node.tell(NodeEvent::Enter);
		}
	};
	begin(*this);
	for (const NodePtr& node : subtree) {
		// The handler of another node may have removed this one.
		if (node->above && node->above->isRunning()) {
			begin(*node);
		}
	}
	const auto finish = [](Node& node) {
		// The flag is cleared before the call, so a node that a nested `enter` has already
		// finished isn't told twice.
		if (node.isRunning() && std::exchange(node.arriving, false)) {
			node.tell(NodeEvent::EnterTransitionFinish);
		}
	};
	finish(*this);
	for (const NodePtr& node : subtree) {
		finish(*node);
	}
}

void Node::leave(bool forGood)
{
	std::vector<NodePtr> subtree;
	collect(subtree);
	const auto childrenFirst = [&](auto&& visit) {
		// `collect` lists parents before their children, so the reverse order reaches children
		// before their parents.
		for (const NodePtr& node : std::views::reverse(subtree)) {
			visit(*node);
		}
		visit(*this);
	};
	childrenFirst([forGood](Node& node) {
		node.leavingForGood = forGood;
		// A node that never ran still gets the exit events when it goes for good, while one that
		// has already left gets only Cleanup. The stage changes before each call, so a handler
		// that starts leaving again doesn't repeat an event.
		if (node.stage == Stage::Running || (forGood && node.stage == Stage::Waiting)) {
			node.stage = Stage::Leaving;
			node.tell(NodeEvent::ExitTransitionStart);
		}
	});
	childrenFirst([](Node& node) {
		if (node.stage == Stage::Leaving) {
			node.stage = Stage::Left;
			node.tell(NodeEvent::Exit);
		}
	});
	if (forGood) {
		childrenFirst([](Node& node) {
			if (node.stage != Stage::Gone) {
				node.stage = Stage::Gone;
				node.tell(NodeEvent::Cleanup);
				node.hook = nullptr;
				node.endLife();
			}
		});
	}
}

void enlist(const Node& node)
{
	single<Census>().born(node);
}

void retire(Node* node)
{
	// Without an engine, the memory is freed as soon as this function returns.
	std::unique_ptr<Node> last(node);
	node->leave(true);
	if (Engine* engine = Engine::current()) {
		single<Census>().gone(*node);
		engine->keepThroughFrame(std::move(last));
	}
}

Layer::Layer()
{
	fillWindow(*this);
}

Scene::Scene()
{
	fillWindow(*this);
}

ColorLayer::ColorLayer(Color layerColor, double opacity)
{
	color = layerColor;
	setOpacity(opacity);
}

void ColorLayer::draw(Canvas& canvas) const
{
	canvas.fill({0, 0, contentSize().width, contentSize().height}, color);
}

} // namespace engine
