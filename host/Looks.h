#pragma once

#include "engine/Geometry.h"

#include <string_view>

// A colour of its own for everything that has a name and no picture: the same name always gets the same one.
engine::Color colorOf(std::string_view name);
