/*
 * Goes through the morph shop and then the PvP shop once, and requests each costume that can be
 * paid for and isn't owned yet.
 */
#include "tests/economy/Life.h"

#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/MorphShopDM.h"
#include "kq/model/PubModel.h"
#include "vtk/packed/Id.h"

#include <algorithm>

namespace {

// He buys each costume as soon as he can pay it, with yuanbao or with honour.
const DailyHabit habit("costumes", [](Life& life) {
	const practice::Player& lord = life.lord();
	if (!life.isOpen(EMFunction::morph)) {
		return;
	}
	const auto canBuy = [&lord](int costume, const packed::Item& price) {
		// A price in anything but MONEY is held against pvpPoint. lord is a reference, so what one
		// purchase takes is missing at the next offer.
		const int owned = price.em_properties == EMProperties::MONEY ? lord.money : lord.pvpPoint;
		return owned >= price.count && std::ranges::count(lord.heroFashions, costume, &packed::Id::id) == 0;
	};
	for (const auto& offer : life.design().getAllMorphShopItems()) {
		const int costume = itemOf(*offer->item).id;
		if (canBuy(costume, itemOf(*offer->consume))) {
			life.does("activiteTransformateFashion", {costume});
		}
	}
	int place = 0;
	for (const auto& offer : life.design().getAllPvpShopItems()) {
		// The request names the position, so skipped offers must be counted too.
		++place;
		if (canBuy(itemOf(*offer->Item).id, itemOf(*offer->Consume))) {
			life.does("buyPvpShopItem", {place});
		}
	}
});

} // namespace
