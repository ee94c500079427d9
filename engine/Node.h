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

// Events of a node that enters or leaves the running scene. Parents enter before their children and leave after them.
// Each event reaches the whole subtree before the next one begins.
enum class NodeEvent {
	Enter,
	EnterTransitionFinish,
	ExitTransitionStart,
	Exit,
	Cleanup, // only if the node leaves for good
};

enum class TouchPhase { Began, Moved, Ended, Cancelled };

// Creates a node. When its last owner releases it, it gets the events of leaving, and its memory is freed at the end of
// the frame, so that a handler may safely release the screen that it belongs to.
template <std::derived_from<Node> T, class... Arguments>
std::shared_ptr<T> make(Arguments&&... arguments);

// An element of the scene graph.
class Node : public Object, public Living {
public:
	static constexpr int noTag = -1;
	// Tags from here downwards mark the internal actions of a node class, which stopActions() leaves running.
	static constexpr int ownTag = -2;

	Node() = default;
	~Node() override;
	Node(const Node&) = delete;
	Node& operator=(const Node&) = delete;

	// The tree. A node that still has another parent is detached from it first.
	void addChild(NodePtr child, int z = 0, int tag = noTag);
	// Without clean-up the node is only detached: it keeps its handlers and may be added again.
	void removeFromParent(bool cleanup = true);
	void removeAllChildren();
	Node* parent() const { return above; }
	// In the order in which they were added.
	const std::vector<NodePtr>& children() const { return below; }
	// Sorted by z, children with equal z in the order in which they were added.
	const std::vector<Node*>& drawOrder() const;
	Node* childByTag(int tag) const;
	// Returns the first node with this name in this subtree, searched depth first, or null. "Panel_Info/T_Text" is the
	// node T_Text inside Panel_Info, for names that occur more than once.
	Node* find(std::string_view name);
	bool isRunning() const { return stage == Stage::Running; }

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
	// A node with a higher global z is drawn above all others, with its subtree, and gets touches first.
	int globalZ() const { return globalDepth; }
	void setGlobalZ(int z) { globalDepth = z; }

	// An offset for all children, used by lists to scroll.
	Point scroll() const { return shift; }

	Transform toParent() const;
	Transform toWorld() const;
	Point worldPosition() const { return toWorld() * (Point{pivot.x * extent.width, pivot.y * extent.height}); }
	Rect boundingBox() const { return toParent().bounds({0, 0, extent.width, extent.height}); }
	Rect worldBounds() const { return toWorld().bounds({0, 0, extent.width, extent.height}); }

	// Actions run only while the node is in the running scene, even if it is hidden.
	void run(std::unique_ptr<Action> action, int actionTag = noTag);
	void stopAction(int actionTag);
	void stopActions();
	// The actions of a paused node and of everything inside it wait.
	void pause() { paused = true; }
	void resume() { paused = false; }
	bool isPaused() const { return paused || (above && above->isPaused()); }
	// Sets a callback that gets the elapsed seconds in every frame; null removes it.
	void onFrame(std::function<void(double)> call);

	void onNodeEvent(std::function<void(NodeEvent)> call) { hook = std::move(call); }
	// During the events of leaving: false if the node is only covered by another scene or detached.
	bool leavesForGood() const { return leavingForGood; }
	// From ExitTransitionStart until Exit. Children begin to leave before their parent.
	bool isLeaving() const { return stage == Stage::Leaving; }
	bool isGone() const { return stage == Stage::Gone; }

	// Free for the user of the node.
	std::any data;

	// For derived classes. Points are in the node's own coordinates.

	// Called only while the node's content area is visible, unless the content size is empty.
	virtual void draw(Canvas&) const {}
	virtual bool clipsChildren() const { return false; }
	// An area in which the children are neither drawn nor touched.
	virtual Rect hole() const { return {}; }
	virtual bool takesTouches() const { return false; }
	// False for what only keeps touches from the nodes behind it.
	virtual bool reactsToTaps() const { return true; }
	// Whether taps that quickly follow each other all count, see TapGuard.
	virtual bool takesQuickTaps() const { return false; }
	// Whether it only leads out of a screen.
	virtual bool isExit() const { return false; }
	// Where it takes touches.
	virtual Rect touchArea() const { return {0, 0, extent.width, extent.height}; }
	virtual void touch(TouchPhase, Point) {}
	// Whether this node takes over a touch that began on one of its descendants and has moved this far.
	virtual bool claimsDrag(Point) const { return false; }
	virtual void childrenChanged() {}
	// Keyboard input goes to the node that has the focus.
	virtual void focusChanged(bool) {}
	virtual void typed(std::string_view) {}
	virtual void erased() {}
	// The unfinished text of an input method; empty once it has been committed or cancelled.
	virtual void composing(std::string_view) {}

	// Called only by the director and by the parent.
	void enter();
	void leave(bool forGood);
	std::uint64_t enteredInFrame() const { return entered; }

protected:
	void setScroll(Point distance) { shift = distance; }

private:
	enum class Stage { Waiting, Running, Leaving, Left, Gone };

	void collect(std::vector<NodePtr>& subtree) const;
	void tell(NodeEvent event);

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

// Counts a new node for the memory statistics.
void enlist(const Node& node);
// Sends the events of leaving now, and frees the memory at the end of the frame.
void retire(Node* node);

template <std::derived_from<Node> T, class... Arguments>
std::shared_ptr<T> make(Arguments&&... arguments)
{
	std::shared_ptr<T> node(new T(std::forward<Arguments>(arguments)...), retire);
	enlist(*node);
	return node;
}

// Fills the window and lets touches through.
class Layer : public Node {
public:
	Layer();
};

class Scene : public Node {
public:
	Scene();
};

// A coloured layer that keeps touches from the nodes below it.
class ColorLayer : public Layer {
public:
	ColorLayer(Color color, double opacity);
	void draw(Canvas& canvas) const override;
	bool takesTouches() const override { return true; }
	bool reactsToTaps() const override { return false; }
};

} // namespace engine
