#include "tests/economy/Life.h"

#include "vtk/pub/PubDesignGlobal.h"

namespace {

// The money tree brings more with each level, and twice as much on Sundays.
const DailyHabit moneyTree("money tree", [](Life& life) {
	const practice::Player& lord = life.lord();
	constexpr int enoughForYuanbao = 1700;
	const auto isWorthIt = [&] {
		const int times = lord.shakeMoneyTreeTimes;
		return lord.money >= PubDesignGlobal::shake_money_tree_cost_money(times) &&
		       PubDesignGlobal::shake_money_tree_get_coin(lord.level, times) >=
		           enoughForYuanbao * PubDesignGlobal::shake_money_tree_cost_money(times);
	};
	while (life.isOpen(EMFunction::cashcow) && isWorthIt() && life.does("shakeMoneyTree", {}, 1)) {
	}
});

// He buys stamina once he has used up his own, but only at the lowest price.
const DailyHabit stamina("stamina", [](Life& life) {
	const practice::Player& lord = life.lord();
	constexpr int cheap = 50;
	constexpr int fewFights = 12;
	if (life.isOpen(EMFunction::dailytask) && lord.life.amount < fewFights &&
	    PubDesignGlobal::money_more_life_by_times(lord.lifeAddedTimes) <= cheap && lord.money >= cheap) {
		life.does("buyLife");
	}
});

} // namespace
