/*
 * Rates the gems in a piece of equipment. getEquipStoneFightValue() compares the fight value of
 * the inlaid gems with that of a full set of top gems, and getEquipStoneClassByFightValue() turns
 * the two numbers into a class.
 */
#include "kq/rules/Gems.h"

#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/model/PubModel.h"
#include "kq/vo/zkLevelCreatureVO.h"

#include <algorithm>
#include <cmath>

int Utils::getEquipStoneMaxLv(const LevelEquipDM& equip)
{
	int highest = 0;
	for (const auto& gem : equip.gems()) {
		highest = std::max(highest, gem->level);
	}
	return highest;
}

Utils::StoneFightValue Utils::getEquipStoneFightValue(const LevelEquipDM& equip)
{
	const auto gems = equip.gems();
	const auto top =
	    gems.empty() ? nullptr : PubModel::getInstance().getequipStone(gemFor(gems.back()->em_equip, gemLevels));
	if (!top) {
		// Both values stay 0, which the class function accepts: it gives class 0.
		return {};
	}
	zkLevelCreatureVO inlaid;
	equip.addGemPropertiesTo(inlaid);
	inlaid.level2Rate();
	zkLevelCreatureVO best;
	best.addBasic(top->properties);
	best.level2Rate();
	return {inlaid.getFightValue(), static_cast<double>(equip.StoneId.size()) * best.getFightValue()};
}

int Utils::getEquipStoneClassByFightValue(double value, double best)
{
	const double percent = best > 0 ? std::floor(value / best * 100) : 0;
	// Finds the last threshold that isn't above the percentage. 30 percent gives class 3, but 29.9
	// is floored to 29 and gives class 2.
	return static_cast<int>(std::ranges::upper_bound(stoneClasses, percent) - stoneClasses.begin()) - 1;
}
