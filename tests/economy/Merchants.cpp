#include "tests/economy/Life.h"

// The merchant sells everything at half its price, so the lord buys what he can.
static const DailyHabit habit("merchant", [](Life& life) {
	constexpr int offers = 8;
	for (int offer = 1; offer <= offers; ++offer) {
		life.does("BuySuperMysteryShopItem", {offer});
	}
});
