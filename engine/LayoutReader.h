#pragma once

#include "engine/Placement.h"

#include <string_view>

namespace engine {

// Turns what a layout file says into a plan for building its controls. Mistakes are logged, and the rest of the file
// still counts.
Blueprint readLayout(std::string_view name, const Value& description, const Value& styles = {});

} // namespace engine
