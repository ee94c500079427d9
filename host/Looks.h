#pragma once

#include "engine/Geometry.h"

#include <string_view>

// The colour in which something without a picture is drawn. It depends on the name only.
engine::Color colorOf(std::string_view name);
