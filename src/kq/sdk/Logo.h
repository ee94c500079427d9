#pragma once

#include "engine/Widget.h"

namespace Utils {

// Shows the edition's logo.
void changeLogo(engine::Widget& image);

} // namespace Utils
