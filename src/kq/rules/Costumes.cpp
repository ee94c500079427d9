/*
 * Reads the level from the offer's requirement at index 1, or gives 0 if the kind of that
 * requirement is 0.
 */
#include "kq/rules/Costumes.h"

#include "kq/dm/MorphShopDM.h"

int vipForCostume(const MorphShopDM& offer)
{
	const engine::Value& first = offer.requires_[1];
	return first["em_require"].integer() ? first["value1"].toInt() : 0;
}
