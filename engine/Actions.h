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

// One action on its way on one node.
struct Moving {
	Node& node;
	bool stopped = false;

	// Somebody stopped the action, or paused or removed the node: perhaps a step of this very action.
	bool halted() const;
};

class Action {
public:
	virtual ~Action() = default;
	// Goes on by the seconds passed. Gives what is left of them once the action has ended, none before.
	virtual std::optional<double> step(Moving& moving, double elapsed) = 0;
	// Makes it ready to run once more.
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
// Calls with 0 to 1 on the way, and with 1 at the end.
IntervalPtr during(double seconds, std::function<void(double fraction)> change);
// Starts fast and slows down, the more the higher the rate.
IntervalPtr easeOut(IntervalPtr action, double rate);
// Goes a little too far and comes back.
IntervalPtr easeBackOut(IntervalPtr action);
ActionPtr call(std::function<void()> function);
// With clean-up.
ActionPtr removeSelf();
ActionPtr forever(ActionPtr action);
// A call in every frame, until it is stopped.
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

// All actions on their way.
class Motion {
public:
	void run(Node& node, ActionPtr action, int tag);
	void stop(const Node& node, int tag);
	void stopAll(const Node& node);
	// All of them, or only what moves this node.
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

	// A step may start further actions; the runs stay where they are.
	std::vector<std::unique_ptr<Run>> runs;
	bool stepping = false;
};

Motion& motion();

} // namespace engine
