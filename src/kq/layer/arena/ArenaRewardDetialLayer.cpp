/*
 * Turns the rank table into bands with title and decoded rewards, and hands them with the player's
 * rank to RankRewards, which does the showing.
 */
#include "kq/component/dialog/RankRewards.h"
#include "kq/dm/RankInfoDM.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"

namespace {

std::vector<RankBand> bandsOfLadder()
{
	std::vector<RankBand> bands;
	for (const auto& row : PubModel::getInstance().getAllPvpRankInfos()) {
		// The high rank is the better place and so the smaller number: a band for places 4 to 10
		// has 4 as first and 10 as last.
		bands.push_back({.first = row->high_rank,
		                 .last = row->low_rank,
		                 .title = row->title,
		                 .rewards = Rewards::decode(row->rewards)});
	}
	return bands;
}

// What the places of the ladder bring each day.
class ArenaRewardDetialLayer : public RankRewards {
public:
	explicit ArenaRewardDetialLayer(int rank) : RankRewards(bandsOfLadder(), rank, "Text_Explain") {}
};

const ScreenEntry<ArenaRewardDetialLayer, int> entry("ArenaRewardDetialLayer", 15);

} // namespace
