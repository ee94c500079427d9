#pragma once

#include <string>

// The pictures of heroes and things, by what the design data calls them.
namespace Utils {

std::string getHeroIconName(const std::string& skeleton);

} // namespace Utils
