/*
 * Compares a cost with what the player owns, choosing the stock by the kind of the cost. A DropDM
 * is turned into an item first, so both overloads decide alike.
 */
#include "kq/model/reddots/Rules.h"
#include "kq/dm/LevelBeautyDM.h"

#include "kq/dm/DropItem.h"
#include "kq/dm/LevelGemsDM.h"
#include "vtk/em/EMProperties.h"

bool dots::canPay(const packed::Item& cost)
{
	switch (cost.em_properties) {
	case EMProperties::COIN: return record().coin >= cost.count;
	case EMProperties::PROP: return player().getPropCount(cost.id) >= cost.count;
	case EMProperties::BEAUTY_FRAGMENT: {
		const BeautyPtr beauty = player().getLevelBeautyDMById(cost.id);
		// A beauty that isn't found has no fragments to offer, so the cost can't be paid, even if
		// the count is 0.
		return beauty && beauty->fragment >= cost.count;
	}
	case EMProperties::EQUIP_GEM: {
		const auto gem = player().getGems().find(cost.id);
		return gem != player().getGems().end() && gem->second.count >= cost.count;
	}
	default: return true;
	}
}

bool dots::canPay(const DropDM& cost)
{
	return canPay(itemOf(cost));
}
