#pragma once

#include "engine/Node.h"

#include <string_view>

// What stands where a screen or a scene is still to be built. It tells which one; a screen closes by a tap.
engine::NodePtr placeholderFor(std::string_view name);
