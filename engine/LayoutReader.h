#pragma once

#include "engine/Placement.h"

#include <string_view>

namespace engine {

// Reads the content of a layout file. Mistakes are logged, and everything else still counts.
Blueprint readLayout(std::string_view name, const Value& description, const Value& styles = {});

} // namespace engine
