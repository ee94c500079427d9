#pragma once

#include "engine/Value.h"

#include <string_view>

namespace engine {

// Reads an XML property list, the format of sprite sheets and particle effects. Returns none for any other text.
Value readPropertyList(std::string_view text);

} // namespace engine
