#pragma once

#include "engine/Node.h"

#include <functional>

// The animations of dialogs that open and close.
class AnimationManager {
public:
	// The dialog opens.
	static void bigBack(engine::Node& node);
	static void moveUp(engine::Node& node);
	// The dialog shrinks away; then the function is called.
	static void smallOut(engine::Node& node, std::function<void()> after);
};
