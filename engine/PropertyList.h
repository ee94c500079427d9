#pragma once

#include "engine/Value.h"

#include <string_view>

namespace engine {

// An XML property list, as sprite sheets and particle effects come in. None when it isn't one.
Value readPropertyList(std::string_view text);

} // namespace engine
