#pragma once

class CimeliaDM;

// The property that a treasure raises (EMPropType), or 0 for treasures that raise nothing. Lords wear at most one
// treasure for each property.
int treasureProperty(const CimeliaDM& treasure);

// The price of a treasure in fragments, by its quality (EMQuality). 0 if treasures of this quality aren't for sale.
int treasureFragments(int em_quality);

// Treasures are melted for coins in steps, from 1 up. After the last one, the player has to refine before he can go on.
inline constexpr int meltingSteps = 5;
double meltingPrice(int step);
