#pragma once

#include "engine/Placement.h"

#include <string_view>

namespace engine {

// What a layout file says, as a plan for building its controls. Every mistake in it costs one log line.
Blueprint readLayout(std::string_view name, const Value& description);

} // namespace engine
