/*
 * Turns the pointer of a prize wheel in three phases: a run-up, circling while the answer is
 * awaited, and a slowdown onto the prize. startPointer() begins the turn, and stopPointer() brings
 * the winning slot, which may come before or after the run-up ends. runningType settles which of
 * the two starts the slowdown. finish() is called when the pointer has come to rest.
 */
#include "kq/layer/Screens.h"
#include "kq/layer/style/TurnTable.h"

#include "engine/Actions.h"

#include <cmath>
#include <span>
#include <utility>

namespace {

constexpr int pointerTurns = 1;

struct Turn {
	double degrees;
	double seconds;
};
// Both make whole turns, so that the pointer ends where it began.
constexpr Turn runUp[] = {{36, 1}, {72, 0.8}, {108, 0.6}, {144, 0.4}, {1080, 1.8}};
// The steps add up to 720 degrees, two whole turns, so they don't shift the pointer off the slot
// it has reached.
constexpr Turn slowDown[] = {{360, 0.9}, {144, 0.4}, {108, 0.6}, {72, 0.8}, {36, 1}};
// Eight turns in 2.5 seconds, or 1152 degrees a second.
constexpr Turn circle = {2880, 2.5};

std::vector<engine::ActionPtr> actionsOf(std::span<const Turn> turns)
{
	std::vector<engine::ActionPtr> actions;
	for (const Turn& turn : turns) {
		actions.push_back(engine::rotateBy(turn.seconds, turn.degrees));
	}
	return actions;
}

// The wheel of the hero temple, whose pointer runs up, circles until the server has answered, and slows down onto the
// prize.
class StyleTurnTableLayer : public TurnTable {
private:
	void startPointer() override;
	void stopPointer(int slot) override;
	void resetPointer() override;
	void onRunUpEnd();
	// Turns on at this speed, in degrees a second, until the pointer passes the slot, and then slows down.
	void slowDownOnto(int slot, double speed);
	void run(std::vector<engine::ActionPtr> steps);

	// Start lasts through the run-up and WatingResponse through the circling. Default means that
	// no answer is awaited, either before a turn or once the slot is known.
	enum RunningType { RunningType_Default = 1, RunningType_WatingResponse, RunningType_Start };
	RunningType runningType = RunningType_Default;
	int rand = 0;
	double lastRotation = 0;
};

// The old action is stopped first. The endless circling would otherwise go on beside the slowdown
// and spoil the final angle.
void StyleTurnTableLayer::run(std::vector<engine::ActionPtr> steps)
{
	engine::Widget& pointer = control("Image_Pointer");
	pointer.stopAction(pointerTurns);
	pointer.run(engine::sequence(std::move(steps)), pointerTurns);
}

void StyleTurnTableLayer::startPointer()
{
	runningType = RunningType_Start;
	std::vector<engine::ActionPtr> steps = actionsOf(runUp);
	steps.push_back(engine::call([this] { onRunUpEnd(); }));
	run(std::move(steps));
}

void StyleTurnTableLayer::onRunUpEnd()
{
	// Default at this point means that stopPointer() came during the run-up, so the slot is
	// already in rand and the circling is skipped.
	if (runningType == RunningType_Default) {
		return slowDownOnto(rand, slowDown[0].degrees / slowDown[0].seconds);
	}
	runningType = RunningType_WatingResponse;
	std::vector<engine::ActionPtr> circling;
	circling.push_back(engine::forever(engine::rotateBy(circle.seconds, circle.degrees)));
	run(std::move(circling));
}

void StyleTurnTableLayer::stopPointer(int slot)
{
	rand = slot;
	// The slot is stored in any case, but the slowdown starts here only if the pointer is
	// circling. During the run-up the changed state is left for onRunUpEnd() to find.
	if (std::exchange(runningType, RunningType_Default) == RunningType_WatingResponse) {
		slowDownOnto(slot, circle.degrees / circle.seconds);
	}
}

void StyleTurnTableLayer::slowDownOnto(int slot, double speed)
{
	constexpr double sector = 36;
	// The middle of the slot's sector, with slots counted from 1: slot 3 gives 36 * 2 + 18 = 90
	// degrees.
	lastRotation = sector * (slot - 1) + sector / 2;
	// The way forward to that angle, from 0 to below 360. From 30 degrees to 90 it is 60; from 100
	// it is 350, since the pointer never turns back. At 400 degrees a second, 60 degrees take 0.15
	// seconds.
	const double ahead = std::fmod(lastRotation - std::fmod(control("Image_Pointer").rotation(), 360) + 360, 360);
	std::vector<engine::ActionPtr> steps;
	steps.push_back(engine::rotateBy(ahead / speed, ahead));
	for (engine::ActionPtr& step : actionsOf(slowDown)) {
		steps.push_back(std::move(step));
	}
	steps.push_back(engine::call([this] {
		resetPointer();
		finish();
	}));
	run(std::move(steps));
}

// Sets the exact angle, which removes small errors of the turning. During a slowdown lastRotation
// is already that of the prize, so a reset then puts the pointer straight onto it.
void StyleTurnTableLayer::resetPointer()
{
	control("Image_Pointer").stopAction(pointerTurns);
	control("Image_Pointer").setRotation(lastRotation);
}

const ScreenEntry<StyleTurnTableLayer> entry("StyleTurnTableLayer");

} // namespace
