#pragma once

#include "engine/Node.h"

// The request spinner. It lies over the screen from the request on and takes the taps, but shows itself only when the
// answer takes long, or when the player taps impatiently. There is one at most, and it goes with its parent.
class WaitingBar {
public:
	// Over the parent, or over the running scene.
	static void create(engine::Node* parent = nullptr);
	static void CloseWaiting();
	static bool isUp();
};
