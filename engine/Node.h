#pragma once

#include "engine/Geometry.h"
#include "engine/Life.h"
#include "engine/Value.h"

#include <any>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Action;
class Canvas;
class Node;
using NodePtr = std::shared_ptr<Node>;

// What happens to a node on its way. Entering goes from the parents to the children, leaving from the children
// to the parents, each event through the whole subtree before the next one begins.
enum class NodeEvent {
	Enter,
	EnterTransitionFinish,
	ExitTransitionStart,
	Exit,
	Cleanup, // gone for good
};

enum class TouchPhase { Began, Moved, Ended, Cancelled };

// The one way to create a node. When its last owner lets it go, it leaves like any other, and its memory is
// freed at the end of the frame: a handler may let go of the very screen it belongs to.
template <std::derived_from<Node> T, class... Arguments>
std::shared_ptr<T> make(Arguments&&... arguments);

// One thing in the tree of what is shown.
class Node : public Object, public Living {
public:
	static constexpr int noTag = -1;
	// Tags from here downwards are for what a kind of node moves by itself; stopping all actions leaves it running.
	static constexpr int ownTag = -2;

	Node() = default;
	~Node() override;
	Node(const Node&) = delete;
	Node& operator=(const Node&) = delete;

	// The tree. A node that is still attached elsewhere is detached first.
	void addChild(NodePtr child, int z = 0, int tag = noTag);
	// Without clean-up the node is only detached and may be added again with all that it has.
	void removeFromParent(bool cleanup = true);
	void removeAllChildren();
	Node* parent() const { return above; }
	// In the order of adding.
	const std::vector<NodePtr>& children() const { return below; }
	// In the order of drawing: by z, equal ones in the order of adding.
	const std::vector<Node*>& drawOrder() const;
	Node* childByTag(int tag) const;
	// This node or the first one below it, each child with its subtree, in the order of adding.
	Node* find(std::string_view name);
	bool isRunning() const { return stage == Stage::Running; }

	// Looks.
	std::string name;
	int tag = noTag;
	Color color;

	Point position() const { return place; }
	void setPosition(Point position) { place = position; }
	double scaleX() const { return widthScale; }
	double scaleY() const { return heightScale; }
	void setScale(double scale) { setScale(scale, scale); }
	void setScale(double x, double y);
	double rotation() const { return angle; }
	void setRotation(double degrees) { angle = degrees; }
	Point anchor() const { return pivot; }
	void setAnchor(Point anchor) { pivot = anchor; }
	double opacity() const { return alpha; }
	void setOpacity(double opacity) { alpha = std::clamp(opacity, 0.0, 255.0); }
	bool isVisible() const { return shown; }
	void setVisible(bool visible) { shown = visible; }
	Size contentSize() const { return extent; }
	virtual void setContentSize(Size size) { extent = size; }
	int z() const { return depth; }
	void setZ(int z);
	// Above 0: drawn and touched before everything of the scene, with its subtree.
	int globalZ() const { return globalDepth; }
	void setGlobalZ(int z) { globalDepth = z; }

	// How far its children are moved, all of them together: a list that scrolls.
	Point scroll() const { return shift; }

	Transform toParent() const;
	Transform toWorld() const;
	Point worldPosition() const { return toWorld() * (Point{pivot.x * extent.width, pivot.y * extent.height}); }
	Rect boundingBox() const { return toParent().bounds({0, 0, extent.width, extent.height}); }

	// Time. Actions move only while the node is in the running scene, also when it is hidden.
	void run(std::unique_ptr<Action> action, int actionTag = noTag);
	void stopAction(int actionTag);
	void stopActions();
	void pause() { paused = true; }
	void resume() { paused = false; }
	bool isPaused() const { return paused; }
	// Called in every frame with the seconds passed; none ends it.
	void onFrame(std::function<void(double)> call);

	void onNodeEvent(std::function<void(NodeEvent)> call) { hook = std::move(call); }
	// While it leaves: for good, or only covered or detached?
	bool leavesForGood() const { return leavingForGood; }
	// On its way out, which its children have begun before it.
	bool isLeaving() const { return stage == Stage::Leaving; }
	bool isGone() const { return stage == Stage::Gone; }

	// Something of the caller's own, kept with the node.
	std::any data;

	// What kinds of nodes do in their own way. Points are in the node's own coordinates.
	virtual void draw(Canvas&) const {}
	virtual bool clipsChildren() const { return false; }
	// Children show everywhere but in here.
	virtual Rect hole() const { return {}; }
	virtual bool takesTouches() const { return false; }
	virtual void touch(TouchPhase, Point) {}
	// Does this node take over a touch that began on something inside it and has moved this far?
	virtual bool claimsDrag(Point) const { return false; }
	// One was added or removed.
	virtual void childrenChanged() {}
	// While it has the focus, it hears what is typed.
	virtual void focusChanged(bool) {}
	virtual void typed(std::string_view) {}
	virtual void erased() {}
	// What an input method has so far; "" when it has been typed or dropped.
	virtual void composing(std::string_view) {}

	// The two roads. The director and the tree walk them; nobody else does.
	void enter();
	void leave(bool forGood);
	std::uint64_t enteredInFrame() const { return entered; }

protected:
	void setScroll(Point distance) { shift = distance; }

private:
	enum class Stage { Waiting, Running, Leaving, Left, Gone };

	void collect(std::vector<NodePtr>& subtree) const;
	void tell(NodeEvent event);
	void leaveAs(NodeEvent event);

	Node* above = nullptr;
	std::vector<NodePtr> below;
	mutable std::vector<Node*> sorted;
	mutable bool isSorted = true;

	Point place;
	Point shift;
	Point pivot;
	Size extent;
	double widthScale = 1;
	double heightScale = 1;
	double angle = 0;
	double alpha = 255;
	int depth = 0;
	int globalDepth = 0;
	bool shown = true;
	bool paused = false;
	bool arriving = false;
	bool leavingForGood = false;
	Stage stage = Stage::Waiting;
	std::uint64_t entered = 0;

	std::function<void(NodeEvent)> hook;
};

// A node begins to count among those that there are.
void enlist(const Node& node);
// Ends it: its leave road now, its memory at the end of the frame.
void retire(Node* node);

template <std::derived_from<Node> T, class... Arguments>
std::shared_ptr<T> make(Arguments&&... arguments)
{
	std::shared_ptr<T> node(new T(std::forward<Arguments>(arguments)...), retire);
	enlist(*node);
	return node;
}

// A layer covers the window and lets touches through.
class Layer : public Node {
public:
	Layer();
};

class Scene : public Node {
public:
	Scene();
};

// A coloured layer, which takes the touches that fall on it.
class ColorLayer : public Layer {
public:
	ColorLayer(Color color, double opacity);
	void draw(Canvas& canvas) const override;
	bool takesTouches() const override { return true; }
};

} // namespace engine
