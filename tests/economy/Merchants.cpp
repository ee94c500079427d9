#include "tests/economy/Life.h"

#include "vtk/packed/MerchantOffer.h"

using engine::Value;

// The merchant sells everything at half its price, so the lord buys all that he has a use for.
static const DailyHabit habit("merchant", [](Life& life) {
	const auto activities = life.ask("loadActivityDatas", {}, 0);
	for (const Value& activity : activities ? (*activities)["activityDataVOs"].items() : Value().items()) {
		for (const auto& offer : unpack<packed::MerchantOffer>(activity["mysteryShop"])) {
			if (!offer.isSold && life.wants(offer.goods)) {
				life.does("BuySuperMysteryShopItem", {offer.number});
			}
		}
	}
});
