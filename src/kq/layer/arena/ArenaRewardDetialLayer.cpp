#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/DropItem.h"
#include "kq/dm/RankInfoDM.h"
#include "kq/layer/PopUp.h"
#include "kq/model/PubModel.h"
#include "kq/util/Screens.h"

#include "engine/Text.h"

using engine::control;
using engine::Widget;

namespace {

// What the places of the ladder bring each day. The player's own band is marked.
class ArenaRewardDetialLayer : public PopUp {
public:
	explicit ArenaRewardDetialLayer(int rank);

private:
	ListViewAsync bands;
};

void showBand(Widget& cell, const RankInfoDM& band, int ownRank)
{
	const double first = band.high_rank.number();
	const double last = band.low_rank.number();
	const bool isOwn = first <= ownRank && ownRank <= last;
	constexpr int pale = 100;
	constexpr int full = 255;
	control(cell, "T_BG_1").setOpacity(isOwn ? full : pale);
	control(cell, "T_CurrentRanker_1").setVisible(isOwn);
	control(cell, "T_Text_RMB_1").setText(std::to_string(itemOf(*band.rewards[1]).count));
	control(cell, "T_Text_Money_1").setText(std::to_string(itemOf(*band.rewards[2]).count));
	control(cell, "T_Text_Ranker")
	    .setText(first == last ? engine::numberText(first)
	                           : engine::numberText(first) + "~" + engine::numberText(last));
	control(cell, "T_Text_Title").setText(band.title.text());
}

ArenaRewardDetialLayer::ArenaRewardDetialLayer(int rank)
    : PopUp("ArenaUI_RewardDetail", "Panel_Rewards", "T_Bnt_Cancel")
{
	const auto& rows = PubModel::getInstance().getAllPvpRankInfos();
	bands.fill(control<engine::ListView>("UnitContainer"),
	           {rows.size(), "ArenaUI_Content", "Panel_RewardDetail",
	            [&rows, rank](Widget& cell, int key) { showBand(cell, *rows[key], rank); }});
}

const ScreenEntry<ArenaRewardDetialLayer, int> entry("ArenaRewardDetialLayer", 15);

} // namespace
