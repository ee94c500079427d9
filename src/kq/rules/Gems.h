#pragma once

#include <array>

class LevelEquipDM;

// How good the gems in a piece of equipment are.
namespace Utils {

// The highest level among the gems; 0 without gems.
int getEquipStoneMaxLv(const LevelEquipDM& equip);

struct StoneFightValue {
	double value = 0;
	// The value of four gems of the highest level.
	double best = 0;
};
StoneFightValue getEquipStoneFightValue(const LevelEquipDM& equip);

// The percentages of the best value at which the classes 0 to 5 begin.
inline constexpr std::array stoneClasses = {0, 5, 15, 30, 50, 80};
int getEquipStoneClassByFightValue(double value, double best);

} // namespace Utils
