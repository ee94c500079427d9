/*
 * Changes nodes over time. The functions below build actions, and Motion keeps each one in a run
 * with its node and advances it by the elapsed time. A step returns nothing while the action goes
 * on, and the unused time once it has ended, which lets a sequence continue within the same frame.
 * Intervals turn the passed time into a fraction of their duration and leave the change itself to
 * begin() and update(). Runs that end or are stopped are first marked, and taken out when no
 * stepping is under way.
 */
#include "engine/Actions.h"

#include "engine/Engine.h"
#include "engine/Node.h"
#include "engine/Safely.h"
#include "engine/Single.h"
#include "engine/TakeOut.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

class Wait : public Interval {
public:
	using Interval::Interval;
	void update(Node&, double) override {}
};

// Moves relative to the current position, so that two of these on one node add up.
class MoveBy : public Interval {
public:
	MoveBy(double seconds, Point distance) : Interval(seconds), distance(distance) {}
	// Without the reset, a repeated move would first jump back by the whole distance of the round
	// before.
	void begin(Node&) override { moved = {}; }
	void update(Node& node, double fraction) override
	{
		// With a distance of 100, the fractions 0.25 and 0.5 give 25 and 50, so each of the two
		// updates adds 25.
		const Point now = distance * fraction;
		node.setPosition(node.position() + (now - moved));
		moved = now;
	}

private:
	Point distance;
	Point moved;
};

// Sets the angle from the one at the start, so unlike moves, two of these on one node don't add
// up: the later update wins.
class RotateBy : public Interval {
public:
	RotateBy(double seconds, double degrees) : Interval(seconds), degrees(degrees) {}
	void begin(Node& node) override { start = node.rotation(); }
	void update(Node& node, double fraction) override { node.setRotation(start + degrees * fraction); }

private:
	double degrees;
	double start = 0;
};

// Changes a property from its value at the start to a given value.
template <class Amount>
class Towards : public Interval {
public:
	using Get = Amount (*)(const Node&);
	using Set = void (*)(Node&, Amount);

	Towards(double seconds, Amount goal, Get get, Set set) : Interval(seconds), goal(goal), get(get), set(set) {}
	void begin(Node& node) override { start = get(node); }
	// At fraction 1 the goal is set exactly, without rounding errors. An eased fraction may exceed
	// 1 on the way, which goes beyond the goal.
	void update(Node& node, double fraction) override
	{
		set(node, fraction == 1 ? goal : start + (goal - start) * fraction);
	}

private:
	Amount goal;
	Amount start{};
	Get get;
	Set set;
};

class During : public Interval {
public:
	During(double seconds, std::function<void(double)> change) : Interval(seconds), change(std::move(change)) {}
	void update(Node&, double fraction) override { change(fraction); }

private:
	std::function<void(double)> change;
};

// Takes no time: all of the elapsed time is left for the next step of a sequence.
class Call : public Action {
public:
	explicit Call(std::function<void()> function) : function(std::move(function)) {}
	std::optional<double> step(Moving&, double elapsed) override
	{
		function();
		return elapsed;
	}

private:
	std::function<void()> function;
};

class RemoveSelf : public Action {
public:
	std::optional<double> step(Moving& moving, double elapsed) override
	{
		moving.node.removeFromParent();
		return elapsed;
	}
};

// Has no end of its own, so steps after it in a sequence aren't reached. It lasts until its run is
// stopped or its node is gone.
class EveryFrame : public Action {
public:
	explicit EveryFrame(std::function<void(double)> function) : function(std::move(function)) {}
	std::optional<double> step(Moving&, double elapsed) override
	{
		function(elapsed);
		return std::nullopt;
	}

private:
	std::function<void(double)> function;
};

class Sequence : public Action {
public:
	explicit Sequence(std::vector<ActionPtr> steps) : steps(std::move(steps)) {}

	// A wait of 0.1 that gets 0.25 leaves 0.15, with which the next step begins in the same frame.
	// An empty sequence ends at once and returns all the time.
	std::optional<double> step(Moving& moving, double elapsed) override
	{
		while (next < steps.size()) {
			const std::optional<double> left = steps[next]->step(moving, elapsed);
			if (!left) {
				return std::nullopt;
			}
			// Moves on before the check for a halt, so that a step which paused the node isn't
			// repeated when the node goes on.
			++next;
			if (moving.halted()) {
				// The next step starts with the next frame, so the rest of this one is dropped.
				return next < steps.size() ? std::nullopt : left;
			}
			elapsed = *left;
		}
		return elapsed;
	}

	void rewind() override
	{
		next = 0;
		for (const ActionPtr& action : steps) {
			action->rewind();
		}
	}

private:
	std::vector<ActionPtr> steps;
	std::size_t next = 0;
};

// Runs its actions side by side and ends with the last of them. Those that have ended are skipped
// until the next rewind.
class Together : public Action {
public:
	explicit Together(std::vector<ActionPtr> actions) : actions(std::move(actions)) { rewind(); }

	std::optional<double> step(Moving& moving, double elapsed) override
	{
		// The smallest rest of this frame counts: if two actions end with 0.05 and 0.15 left, 0.05
		// remains. Rests from earlier frames are forgotten.
		double left = elapsed;
		for (std::size_t i = 0; i < actions.size() && !moving.halted(); ++i) {
			if (!ended[i]) {
				const std::optional<double> rest = actions[i]->step(moving, elapsed);
				ended[i] = rest.has_value();
				left = std::min(left, rest.value_or(left));
			}
		}
		const bool allEnded = std::ranges::find(ended, false) == ended.end();
		return allEnded ? std::optional(left) : std::nullopt;
	}

	void rewind() override
	{
		ended.assign(actions.size(), false);
		for (const ActionPtr& action : actions) {
			action->rewind();
		}
	}

private:
	std::vector<ActionPtr> actions;
	std::vector<bool> ended;
};

class Forever : public Action {
public:
	explicit Forever(ActionPtr action) : action(std::move(action)) {}

	// With rounds of 0.1 and 0.25 elapsed, two rounds finish and the third starts with 0.05, so no
	// time is lost between rounds.
	std::optional<double> step(Moving& moving, double elapsed) override
	{
		while (const std::optional<double> left = action->step(moving, elapsed)) {
			action->rewind();
			// A round that takes no time runs once per frame.
			if (*left >= elapsed || moving.halted()) {
				// Without this, a round made just of calls would never leave the loop. The action
				// is rewound already, so the next frame starts a new round.
				break;
			}
			elapsed = *left;
		}
		return std::nullopt;
	}

	void rewind() override { action->rewind(); }

private:
	ActionPtr action;
};

} // namespace

class Eased : public Interval {
public:
	using Curve = std::function<double(double fraction)>;

	// The base is initialized first, so the duration is read before the action is moved away.
	Eased(IntervalPtr action, Curve curve)
	    : Interval(action->duration), action(std::move(action)), curve(std::move(curve))
	{
	}
	void begin(Node& node) override { action->begin(node); }
	// The inner action's step() isn't used: this interval keeps the time, and the inner one gets
	// just the bent fraction.
	void update(Node& node, double fraction) override { action->update(node, curve(fraction)); }

private:
	IntervalPtr action;
	Curve curve;
};

bool Moving::halted() const
{
	return stopped || node.isPaused() || !node.isRunning();
}

// A negative passed time means not begun. Beginning with the first step lets an action in a
// sequence read the node's state after the earlier steps have changed it.
std::optional<double> Interval::step(Moving& moving, double elapsed)
{
	if (passed < 0) {
		passed = 0;
		begin(moving.node);
	}
	passed += elapsed;
	const double left = passed - duration;
	// Frame times add up with rounding errors; this close counts as finished.
	constexpr double rounding = 1e-9;
	// Ten frames of 0.1 add up to slightly less than 1, and without the tolerance an interval of 1
	// would need an eleventh. A duration of zero is over at once, so nothing is divided by it.
	const bool isOver = left >= -rounding;
	update(moving.node, isOver ? 1 : passed / duration);
	return isOver ? std::optional(std::max(left, 0.0)) : std::nullopt;
}

IntervalPtr wait(double seconds)
{
	return std::make_unique<Wait>(seconds);
}

IntervalPtr moveBy(double seconds, Point distance)
{
	return std::make_unique<MoveBy>(seconds, distance);
}

IntervalPtr moveTo(double seconds, Point position)
{
	return std::make_unique<Towards<Point>>(
	    seconds, position, [](const Node& node) { return node.position(); },
	    [](Node& node, Point now) { node.setPosition(now); });
}

// Both scales travel as one Point, so that the same template serves for them.
IntervalPtr scaleTo(double seconds, double x, double y)
{
	return std::make_unique<Towards<Point>>(
	    seconds, Point{x, y},
	    [](const Node& node) {
		    return Point{node.scaleX(), node.scaleY()};
	    },
	    [](Node& node, Point now) { node.setScale(now.x, now.y); });
}

IntervalPtr scaleTo(double seconds, double scale)
{
	return scaleTo(seconds, scale, scale);
}

IntervalPtr rotateBy(double seconds, double degrees)
{
	return std::make_unique<RotateBy>(seconds, degrees);
}

IntervalPtr fadeTo(double seconds, double opacity)
{
	return std::make_unique<Towards<double>>(
	    seconds, opacity, [](const Node& node) { return node.opacity(); },
	    [](Node& node, double now) { node.setOpacity(now); });
}

IntervalPtr fadeIn(double seconds)
{
	return fadeTo(seconds, 255);
}

IntervalPtr fadeOut(double seconds)
{
	return fadeTo(seconds, 0);
}

IntervalPtr during(double seconds, std::function<void(double)> change)
{
	return std::make_unique<During>(seconds, std::move(change));
}

ActionPtr call(std::function<void()> function)
{
	return std::make_unique<Call>(std::move(function));
}

ActionPtr removeSelf()
{
	return std::make_unique<RemoveSelf>();
}

ActionPtr forever(ActionPtr action)
{
	return std::make_unique<Forever>(std::move(action));
}

// A rate of 2 turns a quarter of the time into half of the way: a fast start and a slow end. The
// rate must not be zero.
IntervalPtr easeOut(IntervalPtr action, double rate)
{
	return std::make_unique<Eased>(std::move(action), [rate](double fraction) { return std::pow(fraction, 1 / rate); });
}

IntervalPtr easeBackOut(IntervalPtr action)
{
	// This value overshoots by a tenth of the way.
	constexpr double swing = 1.70158;
	return std::make_unique<Eased>(std::move(action), [](double fraction) {
		const double left = fraction - 1;
		// Gives 0 at the start and 1 at the end. Halfway, left is -0.5 and the result about 1.088,
		// already past the goal.
		return left * left * ((swing + 1) * left + swing) + 1;
	});
}

ActionPtr everyFrame(std::function<void(double)> function)
{
	return std::make_unique<EveryFrame>(std::move(function));
}

ActionPtr sequence(std::vector<ActionPtr> steps)
{
	return std::make_unique<Sequence>(std::move(steps));
}

ActionPtr together(std::vector<ActionPtr> actions)
{
	return std::make_unique<Together>(std::move(actions));
}

// Remembers the current frame, because a new action takes its first step in a later one.
void Motion::run(Node& node, ActionPtr action, int tag)
{
	runs.push_back(std::make_unique<Run>(node.life(), Moving{node}, std::move(action), tag, frameNumber()));
}

void Motion::stop(const Node& node, int tag)
{
	for (const auto& run : runs) {
		// The address alone isn't enough: a new node may lie where a dead one was, so life is
		// tested too.
		if (&run->moving.node == &node && run->tag == tag && run->life) {
			run->moving.stopped = true;
		}
	}
	drop();
}

// Spares the runs whose tag is below noTag.
void Motion::stopAll(const Node& node)
{
	for (const auto& run : runs) {
		if (&run->moving.node == &node && run->tag >= Node::noTag && run->life) {
			run->moving.stopped = true;
		}
	}
	drop();
}

void Motion::step(Run& run, double elapsed)
{
	if (!run.life || run.moving.halted()) {
		return;
	}
	// Counts from the later of two frames: added in frame 10 to a node that entered in frame 12,
	// an action first steps in frame 13.
	const std::uint64_t start = std::max(run.started, run.moving.node.enteredInFrame());
	if (start < frameNumber()) {
		// Stays true if the step throws, so that a failing action is dropped instead of failing
		// again in each frame.
		bool isOver = true;
		safely([&] { isOver = run.action->step(run.moving, elapsed).has_value(); });
		run.moving.stopped = run.moving.stopped || isOver;
	}
}

void Motion::step(double elapsed, const Node* only)
{
	// An action may cause another stepping from inside. The inner one restores the flag to true,
	// so that the outermost alone removes runs.
	const bool isInsideAnother = std::exchange(stepping, true);
	// Goes by index because actions can add runs meanwhile, which may move the vector's storage.
	// The runs themselves stay in place behind their pointers.
	for (std::size_t i = 0; i < runs.size(); ++i) {
		if (!only || &runs[i]->moving.node == only) {
			step(*runs[i], elapsed);
		}
	}
	stepping = isInsideAnother;
	drop();
}

// Does nothing during a stepping, since erasing would shift the indexes and destroy an action that
// is still executing.
void Motion::drop()
{
	if (!stepping) {
		takeOut(runs, [](const auto& run) { return run->moving.stopped || !run->life; });
	}
}

Motion& motion()
{
	return single<Motion>();
}

} // namespace engine
