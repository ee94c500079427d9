#pragma once

#include "vtk/packed/Item.h"

#include <vector>

class LevelEquipDM;

// What it takes to keep so many of the two properties of a piece, in yuanbao.
int lockPrice(int locks);

// What it takes to enchant a piece once. Yuanbao can replace the coins and stones, but don't pay for the locks.
std::vector<packed::Item> enchantingPrice(const LevelEquipDM& piece, int locks, bool isMoney);
