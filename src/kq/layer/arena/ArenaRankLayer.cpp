/*
 * Lists the best lords of the ladder, with a details panel beside the list that follows the
 * selection. The player's own row and details are drawn at once, and the list comes with the
 * server's reply. A click on a row goes through select, which moves the highlight and fills the
 * same details panel again.
 */
#include "kq/component/hero/LordPlace.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractInfo.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/arena/ArenaCompetitorDetialLayer.h"
#include "kq/util/Titles.h"
#include "vtk/dp/PVPRank.h"

#include "engine/Controls.h"

using engine::Value;
using engine::Widget;

namespace {

using Details = ArenaCompetitorDetialLayer;

// The best lords of the ladder, and beside them the details of the one whom the player has selected. At first that is
// the player himself, whose row stands below the list.
class ArenaRankLayer : public Layer {
public:
	explicit ArenaRankLayer(int rank);

private:
	void show(const Value& best);
	void select(int row);

	// Rows of the list count from 1, which leaves 0 free for the player's own row.
	static constexpr int own = 0;
	int selected = own;
	std::vector<Value> lords;
	ListViewAsync rows;
	// Created before the constructor's body runs and shared by all selections. It starts with the
	// player, in agreement with the initial value of selected.
	const std::shared_ptr<Details> details = engine::make<Details>(Details::Player, Value(), false);
};

void fillRow(Widget& row, const LordPlace& lord)
{
	showLord(row, lord);
	engine::control(row, "T_Title").setText(Utils::getPvpRankName(lord.rank));
	// Only places with a medal get a coloured ground; the other rows keep that of the layout.
	if (hasMedal(lord.rank)) {
		constexpr double pale = 50;
		engine::control<engine::Panel>(row, "Panel_Ground").setBackground(colorOfPlace(lord.rank), pale);
	}
}

ArenaRankLayer::ArenaRankLayer(int rank)
{
	addLayout("ArenaUI_RankingList");
	fillRow(control("Panel_RankUser"), LordPlace::own(rank));
	control("Panel_RankUser/Panel_Light").setVisible(true);
	onRelease("Panel_RankUser", ClickSound::None, [this] { select(own); });
	onRelease("T_Btn_Close", ClickSound::Close, [this] { removeFromParent(); });
	addChild(details);
	ask(InteractInfo::getInstance().loadPvpTopN(), {.onSuccess = [this](const Event& reply) { show(reply["pvpTopN"]); },
	                                                .mustArrive = true,
	                                                .showsSpinner = false});
}

void ArenaRankLayer::show(const Value& best)
{
	// The records are kept because rows are filled from them again at each update and select needs
	// them for the details.
	lords.assign(best.items().begin(), best.items().end());
	rows.fill(control<engine::ListView>("T_CompetitorContainer"),
	          {static_cast<int>(lords.size()), "ArenaUI_RankUnit", "Panel_RankUnit", [this](Widget& row, int key) {
		           // Key 1 stands for lords[0].
		           const PVPRank lord(lords[key - 1]);
		           fillRow(row, LordPlace::of(lord, lord.rank.toInt()));
		           engine::control(row, "Panel_Light").setVisible(key == selected);
		           onRelease(row, ClickSound::None, [this, key] { select(key); });
	           }});
}

void ArenaRankLayer::select(int row)
{
	// This has to come before updateUnits, since the row callback compares its key with selected
	// to switch the light.
	selected = row;
	control("Panel_RankUser/Panel_Light").setVisible(row == own);
	rows.updateUnits();
	// The player needs no record, so an empty value is passed for him. Row 3 of the list passes
	// lords[2].
	details->setCompetitorDetial(row == own ? Details::Player : Details::Competitor,
	                             row == own ? Value() : lords[row - 1], false);
}

const ScreenEntry<ArenaRankLayer, int> entry("ArenaRankLayer", 2);

} // namespace
