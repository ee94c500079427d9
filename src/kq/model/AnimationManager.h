#pragma once

#include "engine/Node.h"

#include <functional>

// How dialogs come and go.
class AnimationManager {
public:
	// Pops in.
	static void bigBack(engine::Node& node);
	static void moveUp(engine::Node& node);
	// Shrinks away, then calls.
	static void smallOut(engine::Node& node, std::function<void()> after);
	static void playBtnCloseClick();
};
