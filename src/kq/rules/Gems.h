#pragma once

#include <array>

class LevelEquipDM;

// The gems in equipment, and how good they are.
namespace Utils {

// The gems for a kind of equipment (EMEquip) have ids in a row, one for each level.
inline constexpr int gemLevels = 11;
constexpr int gemFor(int em_equip, int level)
{
	return (em_equip - 1) * gemLevels + level;
}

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
