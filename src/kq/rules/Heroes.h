#pragma once

class HeroDM;

namespace Utils {

// The number of props for breakthroughs into which a hero turns whom the player already owns.
int hero2Prop(const HeroDM& hero);

} // namespace Utils
