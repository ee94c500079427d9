#pragma once

#include "engine/Node.h"

#include <string_view>

class UIEffect;

namespace Utils {

// Adds an animated effect to a node, at its centre or else at its origin.
UIEffect& addEffect(engine::Node& node, std::string_view effect, std::string_view action, bool loops,
                    bool isCentred = true, std::string_view endEvent = "");

// Draws a node paler, such as a place that is still locked or a reward that has been taken.
void setDimmed(engine::Node& node, bool isDimmed);

} // namespace Utils
