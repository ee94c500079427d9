#include "tests/economy/Life.h"

#include "kq/dm/GuildShopsDM.h"
#include "kq/model/PubModel.h"

// What the item shop takes in exchange, he gives away when he has far more than he needs.
static const DailyHabit habit("surplus", [](Life& life) {
	constexpr int packsKept = 20;
	if (!life.isFirstToday("surplus")) {
		return;
	}
	for (const auto& offer : life.design().propshops) {
		const packed::Item price = itemOf(*offer->Consume);
		if (price.em_properties == EMProperties::PROP || price.em_properties == EMProperties::HERO_SOUL) {
			life.exchange(price, packsKept * price.count);
		}
	}
});
