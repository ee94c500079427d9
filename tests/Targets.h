#pragma once

#include "engine/Geometry.h"

#include <string>
#include <vector>

namespace engine {
class Node;
}

// A control whose middle takes a tap.
struct Target {
	std::string name;
	engine::Point middle;
};

std::vector<Target> targetsOn(const engine::Node& node);
