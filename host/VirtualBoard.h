#pragma once

#include "engine/Node.h"

// A stick on the screen, with which the player steers.
class VirtualBoard : public engine::Node {
public:
	VirtualBoard();

	bool isHeld() const { return held; }
	// The direction in which the player pushes, from the middle, up to a length of 1.
	engine::Point direction() const { return stick; }

	bool takesTouches() const override { return true; }
	bool takesQuickTaps() const override { return true; }
	void touch(engine::TouchPhase phase, engine::Point point) override;
	void draw(engine::Canvas& canvas) const override;

private:
	engine::Point stick;
	bool held = false;
};
