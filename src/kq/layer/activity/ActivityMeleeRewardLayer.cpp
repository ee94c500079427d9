/*
 * Turns the server's records of rewards into the bands that RankRewards displays, and hands them
 * over together with the player's rank.
 */
#include "kq/component/dialog/RankRewards.h"
#include "kq/layer/Screens.h"
#include "vtk/em/EMProperties.h"
#include "vtk/vo/RankRewardVO.h"

using engine::Value;

namespace {

std::vector<RankBand> bandsOf(const Value& rewards)
{
	std::vector<RankBand> bands;
	for (const Value& each : rewards.items()) {
		const RankRewardVO record(each);
		// The high rank is the smaller number, so it opens the band: high_rank 2 and low_rank 10
		// cover the places 2 to 10.
		bands.push_back({.first = record.high_rank.toInt(),
		                 .last = record.low_rank.toInt(),
		                 .title = "",
		                 .rewards = Rewards::decode(record.items)});
	}
	return bands;
}

// What the places in the ranking of the melee bring, from the server's records.
class ActivityMeleeRewardLayer : public RankRewards {
public:
	ActivityMeleeRewardLayer(int rank, const Value& rewards) : RankRewards(bandsOf(rewards), rank, "Text_Explain_1") {}
};

Value someRewards()
{
	const std::vector<ItemVO> items{ItemVO({.em_properties = EMProperties::MONEY, .count = 300})};
	return Value::list({Value::record({{"high_rank", 1}, {"low_rank", 1}, {"items", pack(items)}}),
	                    Value::record({{"high_rank", 2}, {"low_rank", 10}, {"items", pack(items)}})});
}

// The example rank 4 lies in the second band of someRewards(), so the tour shows a player within a
// band.
const ScreenEntry<ActivityMeleeRewardLayer, int, Value> entry("ActivityMeleeRewardLayer", 4, someRewards);

} // namespace
