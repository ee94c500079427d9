/*
 * Shows the rewards of the war as a table with one panel for each range of places. The constructor
 * reads the rows from PubModel and turns each into five texts: the range itself, the rewards of
 * three kinds of leaders and those for all members. The reward texts share listed, which joins the
 * items and differs only in how one item is described.
 */
#include "kq/component/hero/LordPlace.h"
#include "kq/dm/CityKingRewardsDM.h"
#include "kq/dm/DropDM.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "kq/vo/ItemVO.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

using engine::Widget;

namespace {

// What the places in the war for the city king bring to the leaders of a guild and to all of its members.
class GuildBattleRewardLayer : public PopUp {
public:
	GuildBattleRewardLayer();
};

using Drops = Rows<DropDM>;

// The mark goes before every item but the first, and no rewards at all give "--". Since describe
// is a plain function pointer, the lambdas passed here can't capture anything.
std::string listed(const Drops& rewards, std::string (*describe)(const ItemVO& item))
{
	std::string text;
	for (const auto& reward : rewards) {
		text += (text.empty() ? "" : LocaleGlobal::punctuationMark) + describe(ItemVO(*reward));
	}
	return text.empty() ? "--" : text;
}

std::string forLeaders(const Drops& rewards)
{
	return listed(rewards, [](const ItemVO& item) { return std::to_string(item.count) + item.name; });
}

std::string forAll(const Drops& rewards)
{
	constexpr int large = 10000;
	const std::string items = listed(rewards, [](const ItemVO& item) {
		// A count of 9999 is written out, while 10000 is handed to TEN_THOUSAND as 1.
		return item.name + "*" +
		       (item.count < large ? std::to_string(item.count) : LocaleGlobal::TEN_THOUSAND(item.count / large));
	});
	// The bounty is added only after real items, so an empty list stays a bare "--".
	return rewards.size() == 0 ? items : items + LocaleGlobal::punctuationMark + LocaleGlobal::guildBounty;
}

std::string places(const CityKingRewardsDM& row)
{
	// Equal ranks give a single number; 4 and 8 give "4～8".
	const std::string first = engine::numberText(row.highRank);
	return row.highRank == row.lowRank ? first : first + "～" + engine::numberText(row.lowRank);
}

GuildBattleRewardLayer::GuildBattleRewardLayer()
    : PopUp("ArenaUI_RewardContent", "Panel_Rewards", "T_Bnt_Cancel", ClickSound::None)
{
	constexpr int most = 5;
	const auto& rows = PubModel::getInstance().getAllCityKingRewards();
	for (int place = 1; place <= most; ++place) {
		Widget& panel = control("Panel_RewardDetail_" + std::to_string(place));
		// Rows count from 1 like the panels. With three rows, panels 4 and 5 are hidden; rows
		// after the fifth are not shown.
		panel.setVisible(place <= rows.size());
		if (!panel.isVisible()) {
			continue;
		}
		const CityKingRewardsDM& row = *rows[place];
		// Go by this table, not by the control names: T_Text_Lv, for instance, holds the rewards
		// of the president.
		for (const auto& [name, text] : {std::pair<const char*, std::string>{"T_Text_Ranking", places(row)},
		                                 {"T_Text_Lv", forLeaders(row.presidentRewards)},
		                                 {"T_Text_Name", forLeaders(row.captaincyRewards)},
		                                 {"T_Text_Power", forLeaders(row.pioneerRewards)},
		                                 {"T_Text_Position", forAll(row.allRewards)}}) {
			engine::control(panel, name).setText(text);
			engine::control(panel, name).setTextColor(colorOfPlace(place));
		}
	}
}

} // namespace

static const ScreenEntry<GuildBattleRewardLayer> entry("GuildBattleRewardLayer");
