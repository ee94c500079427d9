#pragma once

#include "vtk/packed/Item.h"

#include <vector>

namespace Utils {

// What it takes to compose a better skill book or gem: some of the next lesser ones, followed by the coin. Empty for
// everything that can't be composed.
std::vector<packed::Item> getRecipe(int em_properties, int id);

} // namespace Utils
