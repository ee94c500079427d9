/*
 * Answers the questions of the siege about chests, sweeping and drops from the values passed in,
 * without any state.
 */
#include "kq/rules/Siege.h"

#include "kq/dm/VipRightDM.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/SiegeDay.h"
#include "vtk/pub/PubDesignGlobal.h"

bool isChestEarned(int chest, int city)
{
	// The city attacked next isn't taken yet, so chest 1 needs city 4.
	return city > citiesPerChest * chest;
}

bool isChestDoubled(const VipDM& vip, int chest)
{
	const std::vector<std::string> doubled = vip.vip_right->getSiegeTreasuredouble();
	// Chests count from 1. Those beyond the end of the list aren't doubled.
	return chest <= std::ssize(doubled) && doubled[chest - 1] == "1";
}

bool canSweepSiege(const packed::SiegeDay& day, int gcldRaidNum)
{
	return day.resets > 0 && day.city < gcldRaidNum;
}

int siegeDropCount(int em_properties, int count, int level)
{
	switch (em_properties) {
	case EMProperties::COIN:
	case EMProperties::PROP:
	case EMProperties::EQUIP_GEM:
		// The cast drops the fraction of the scaled count.
		return static_cast<int>(count * PubDesignGlobal::gcld_fght_drop_prop_count_rate(level));
	default: return count;
	}
}
