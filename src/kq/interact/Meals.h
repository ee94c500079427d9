#pragma once

#include "kq/rules/Meals.h"

namespace Utils {

// The free meal that is served now; null between the meals.
const Meal* getCurrentMeal();
// Whether the player can have it.
bool canEat();

} // namespace Utils
