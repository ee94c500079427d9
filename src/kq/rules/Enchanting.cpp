/*
 * Lists the items that one enchantment costs. Paid with money, the price and the locks form a
 * single entry; otherwise there are coins and props, and a money entry for locks.
 */
#include "kq/rules/Enchanting.h"

#include "kq/dm/LevelEquipDM.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesignGlobal.h"

using Design = PubDesignGlobal;

int lockPrice(int locks)
{
	const double price =
	    (locks > 0 ? Design::enchant_lock1_money_need() : 0) + (locks > 1 ? Design::enchant_lock2_money_need() : 0);
	return static_cast<int>(price);
}

std::vector<packed::Item> enchantingPrice(const LevelEquipDM& piece, int locks, bool isMoney)
{
	if (isMoney) {
		return {
		    {.em_properties = EMProperties::MONEY, .count = Design::EQUIP_ENCHANT_USE_MONEY_NEED + lockPrice(locks)}};
	}
	std::vector<packed::Item> price{
	    {.em_properties = EMProperties::COIN, .count = static_cast<int>(piece.GetEnchantNeedCoins())},
	    {.em_properties = EMProperties::PROP,
	     .id = piece.getEMProp(),
	     .count = static_cast<int>(piece.getEnchantPropNeed())}};
	// Without locks the entry is left out, so callers don't meet a money cost of 0.
	if (locks > 0) {
		price.push_back({.em_properties = EMProperties::MONEY, .count = lockPrice(locks)});
	}
	return price;
}
