#pragma once

#include "vtk/packed/Item.h"

class HeroDM;
class LevelHeroDM;

namespace Utils {

// The number of props for breakthroughs into which a hero turns whom the player already owns.
int hero2Prop(const HeroDM& hero);

// What the hero's next breakthrough takes: props for his type (EMCreatureType), or as many of those for all heroes.
packed::Item breakthroughPrice(const LevelHeroDM& hero, bool withCommonProp);

// Famous generals gain stars. The next one costs more for each that they have.
inline constexpr int mostStars = 5;
packed::Item starPrice(const HeroDM& hero, int stars);

} // namespace Utils
