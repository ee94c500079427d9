#pragma once

#include "engine/Value.h"

#include <string>

// The titles of lords. Those who have none yet get "--".
namespace Utils {

// For the place in the arena.
std::string getPvpRankName(const engine::Value& rank);
// For the number of cities that the lord has taken in the siege.
std::string getSiegeName(const engine::Value& cityCount);

} // namespace Utils
