/*
 * Fills a list with one cell per reward band. The constructor shows the chosen explanation and
 * gives the bands to the list's callback, which draws a cell through showBand when the list asks
 * for it.
 */
#include "kq/component/dialog/RankRewards.h"

#include "kq/component/item/ItemDrop.h"

using engine::control;
using engine::Widget;

namespace {

void showBand(Widget& cell, const RankBand& band, int ownRank)
{
	// Both ends belong to the band: rank 7 lies in 4 to 10, which is shown as "4~10", while a band
	// from 1 to 1 is shown as "1".
	const bool isOwn = band.first <= ownRank && ownRank <= band.last;
	constexpr int pale = 100;
	constexpr int full = 255;
	control(cell, "T_BG_1").setOpacity(isOwn ? full : pale);
	control(cell, "T_CurrentRanker_1").setVisible(isOwn);
	const std::string first = std::to_string(band.first);
	control(cell, "T_Text_Ranker").setText(band.first == band.last ? first : first + "~" + std::to_string(band.last));
	control(cell, "T_Text_Title").setText(band.title);
	showItems(control(cell, "T_ItemContainer"), band.rewards);
}

} // namespace

RankRewards::RankRewards(std::vector<RankBand> bands, int ownRank, const char* explanation)
    : PopUp("ArenaUI_RewardDetail", "Panel_Rewards", "T_Bnt_Cancel")
{
	control(explanation).setVisible(true);
	// Counted before the bands move into the callback, which then owns them.
	const int count = static_cast<int>(bands.size());
	rows.fill(control<engine::ListView>("UnitContainer"), {count, "ArenaUI_Content", "Panel_RewardDetail",
	                                                       [bands = std::move(bands), ownRank](Widget& cell, int key) {
		                                                       // Keys start at 1, the vector at 0.
		                                                       showBand(cell, bands[key - 1], ownRank);
	                                                       }});
}
