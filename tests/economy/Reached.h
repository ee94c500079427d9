#pragma once

#include "practice/Player.h"

#include <set>
#include <string>

// Names everything that a lord has reached for good and would tell his friends about: heroes, beauties and costumes,
// victories, titles, and the first piece of a better kind. Numbers that only grow, such as levels, are left out.
std::set<std::string> reachedBy(const practice::Player& lord);
// What he can still work for: elite stages, costumes, relations, and heroes of whom he has some fragments.
std::set<std::string> wishesOf(const practice::Player& lord);
