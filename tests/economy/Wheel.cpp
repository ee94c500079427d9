#include "tests/economy/Life.h"
#include "tests/economy/Worth.h"

#include "vtk/packed/State.h"
#include "vtk/pub/PubDesignGlobal.h"

namespace {

// He turns the wheel for as long as the prizes that are left are worth more than a turn.
const DailyHabit habit("wheel", [](Life& life) {
	constexpr int price = PubDesignGlobal::USE_ONE_STYLETURNTABLE_COST_MONEY;
	if (!life.isOpen(EMFunction::style) || !life.hasWonCampaign() || life.yuanbaoToSpare() < price) {
		return;
	}
	const auto wheel = life.ask("queryTurnTableDatas", {}, 0);
	if (!wheel) {
		return;
	}
	practice::Goods left;
	const auto prizes = unpack<packed::Item>((*wheel)["items"]);
	const auto taken = unpack<packed::State>((*wheel)["drawIndexs"]);
	for (std::size_t slot = 0; slot < prizes.size(); ++slot) {
		if (slot >= taken.size() || taken[slot].state == 0) {
			left.push_back(prizes[slot]);
		}
	}
	if (worthOf(left, life.design()) > price * static_cast<double>(left.size())) {
		life.does("startTurnTableUseOneTimes", {}, 10);
	}
});

} // namespace
