#pragma once

#include "engine/Widget.h"

namespace Utils {

// What makes a text readable on every background: an outline on Android, a shadow elsewhere.
void addStrokeOrShadow(engine::Widget& label);

// The edition's own logo.
void changeLogo(engine::Widget& image);

} // namespace Utils
