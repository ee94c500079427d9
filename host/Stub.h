#pragma once

#include "engine/Node.h"

#include <optional>

// Small functions of the host application.
class Stub {
public:
	// The time in milliseconds since an arbitrary start, for measuring durations.
	static std::optional<double> getTimeMs();

	// Draws a node and everything in it in grey, or in its own colours again.
	static void grayNode(engine::Node& node);
	static void ungrayNode(engine::Node& node);
};
