#include "tests/economy/Life.h"

using engine::Value;

namespace {

// The merchant sells everything at half its price, so the lord buys what he can.
const DailyHabit habit("merchant", [](Life& life) {
	const auto activities = life.ask("loadActivityDatas", {}, 0);
	for (const Value& record : activities ? (*activities)["activityDataVOs"].items() : Value().items()) {
		constexpr int offers = 8;
		for (int offer = 1; offer <= offers && !record["mysteryShop"].isNone(); ++offer) {
			life.does("BuySuperMysteryShopItem", {offer});
		}
	}
});

} // namespace
