#pragma once

#include "engine/Geometry.h"
#include "engine/Life.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace engine {

class Node;

// The node that an action works on.
struct Moving {
	Node& node;
	bool stopped = false;

	// The action was stopped, or the node paused or removed, possibly by a step of the same action.
	bool halted() const;
};

class Action {
public:
	virtual ~Action() = default;
	// Advances by the elapsed seconds. Returns the unused rest of them when the action has ended, else nothing.
	virtual std::optional<double> step(Moving& moving, double elapsed) = 0;
	// Prepares the action to run again.
	virtual void rewind() {}
};

using ActionPtr = std::unique_ptr<Action>;

// An action that takes a fixed time.
class Interval : public Action {
public:
	explicit Interval(double duration) : duration(duration) {}
	std::optional<double> step(Moving& moving, double elapsed) override;
	void rewind() override { passed = -1; }

protected:
	friend class Eased;
	virtual void begin(Node&) {}
	virtual void update(Node& node, double fraction) = 0;

private:
	double duration;
	double passed = -1;
};

using IntervalPtr = std::unique_ptr<Interval>;

IntervalPtr wait(double seconds);
IntervalPtr moveBy(double seconds, Point distance);
IntervalPtr moveTo(double seconds, Point position);
IntervalPtr scaleTo(double seconds, double x, double y);
IntervalPtr scaleTo(double seconds, double scale);
IntervalPtr rotateBy(double seconds, double degrees);
IntervalPtr fadeTo(double seconds, double opacity);
IntervalPtr fadeIn(double seconds);
IntervalPtr fadeOut(double seconds);
// Calls the function in every frame with the finished fraction, at last with 1.
IntervalPtr during(double seconds, std::function<void(double fraction)> change);
// Starts fast and slows down towards the end; a higher rate makes this stronger.
IntervalPtr easeOut(IntervalPtr action, double rate);
// Overshoots a little and comes back.
IntervalPtr easeBackOut(IntervalPtr action);
ActionPtr call(std::function<void()> function);
// Removes the node from its parent, with clean-up.
ActionPtr removeSelf();
ActionPtr forever(ActionPtr action);
// Calls the function with the elapsed seconds in every frame, until the action is stopped.
ActionPtr everyFrame(std::function<void(double)> function);

ActionPtr sequence(std::vector<ActionPtr> steps);
ActionPtr together(std::vector<ActionPtr> actions);

template <class... More>
ActionPtr sequence(ActionPtr first, More... more)
{
	std::vector<ActionPtr> steps;
	steps.push_back(std::move(first));
	(steps.push_back(std::move(more)), ...);
	return sequence(std::move(steps));
}

template <class... More>
ActionPtr together(ActionPtr first, More... more)
{
	std::vector<ActionPtr> actions;
	actions.push_back(std::move(first));
	(actions.push_back(std::move(more)), ...);
	return together(std::move(actions));
}

// Runs the actions of all nodes.
class Motion {
public:
	void run(Node& node, ActionPtr action, int tag);
	void stop(const Node& node, int tag);
	void stopAll(const Node& node);
	// Advances all actions, or only those of one node.
	void step(double elapsed, const Node* only = nullptr);

private:
	struct Run {
		Life life;
		Moving moving;
		ActionPtr action;
		int tag;
		std::uint64_t started;
	};

	static void step(Run& run, double elapsed);
	void drop();

	// A step may start further actions, so the entries must not move in memory.
	std::vector<std::unique_ptr<Run>> runs;
	bool stepping = false;
};

Motion& motion();

} // namespace engine
