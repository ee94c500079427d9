#pragma once

#include "engine/Node.h"

#include <optional>

// Small services of the host application.
class Stub {
public:
	// A clock for differences.
	static std::optional<double> getTimeMs();

	// Greys a node with everything in it, and gives it its colours back.
	static void grayNode(engine::Node& node);
	static void ungrayNode(engine::Node& node);
};
