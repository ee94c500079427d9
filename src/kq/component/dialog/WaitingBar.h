#pragma once

#include "engine/Node.h"

// The request spinner. It covers the screen and takes all taps while a request waits for its reply, but becomes visible
// only if the reply takes long or if the player taps. There is at most one, and it goes with its parent.
class WaitingBar {
public:
	// Covers the parent, or the running scene if there is none.
	static void create(engine::Node* parent = nullptr);
	static void CloseWaiting();
	// Requests that wait for their replies share the spinner, which closes with the last one.
	static void beginRequest(engine::Node* parent);
	static void endRequest();
	static bool isUp();
};
