#pragma once

#include "engine/Pixels.h"

namespace engine {

// Draws a part of a picture that is turned, stretched or both, smoothed between its pixels. The place leads from the
// picture's pixels to those of the target.
void drawTurned(const Pixels& target, Box part, const Pixels& picture, const Transform& place, double opacity);

} // namespace engine
