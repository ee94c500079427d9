/*
 * Lists guilds and their leaders in a pop-up, for two screens that share one layout. GuildPlaces
 * hides the panel of the other screen, fills the rows from the given list and passes taps on the
 * names to two hooks. The ranking overrides the hooks to open cards, while the list of qualified
 * guilds leaves them empty.
 */
#include "kq/component/hero/LordPlace.h"
#include "kq/component/hero/PlayerCard.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "vtk/dp/BattleStriveRankData.h"

using engine::control;
using engine::Value;
using engine::Widget;

namespace {

// Guilds with their leaders, the best one first.
class GuildPlaces : public PopUp {
protected:
	// The layout has a panel for each kind of list.
	GuildPlaces(const std::string& panel, const char* otherPanel, const Value& guilds);

	// The hooks are called from tap handlers, not during construction, so the overrides are
	// reached although the base constructor sets up the rows.
	virtual void guildTapped(const BattleStriveRankData&) {}
	virtual void leaderTapped(const BattleStriveRankData&) {}

private:
	void fillRow(Widget& row, int place, const BattleStriveRankData& guild);

	ScrollViewAsync rows;
};

// The panel's name also starts the paths of its controls: "Panel_Animation" leads to
// "Panel_Animation/ScrollView_Items".
GuildPlaces::GuildPlaces(const std::string& panel, const char* otherPanel, const Value& guilds)
    : PopUp("MainScene_Ranking", panel, panel + "/T_Btn_Cancel", ClickSound::None)
{
	control(otherPanel).setVisible(false);
	// The callback holds its own guilds, so it doesn't depend on the constructor's parameter. The
	// list is indexed by place directly, without subtracting 1.
	rows.fill(control<engine::ScrollView>(panel + "/ScrollView_Items"),
	          {static_cast<int>(guilds.size()), "MainScene_RankingList", "Panel_RankingList",
	           [this, guilds](Widget& row, int place) { fillRow(row, place, BattleStriveRankData(guilds[place])); }},
	          1);
}

void GuildPlaces::fillRow(Widget& row, int place, const BattleStriveRankData& guild)
{
	Widget& name = engine::control(row, "T_Text_Guild");
	Widget& leader = engine::control(row, "T_Text_Name");
	name.setText(guild.guildName.text());
	leader.setText(guild.adminName.text());
	// Colours follow the position in the list, but the badge below follows the rank in the record.
	// The two agree only if the list arrives in order of rank.
	name.setTextColor(colorOfPlace(place));
	leader.setTextColor(colorOfPlace(place));
	// The handlers must copy guild, since it refers to a temporary that is gone once the row has
	// been filled.
	onRelease(name, [this, guild] { guildTapped(guild); });
	onRelease(leader, {ClickSound::Tab}, [this, guild] { leaderTapped(guild); });
	showRank(engine::control(row, "Image_Ranking"), engine::control(row, "T_Text_Ranking"), guild.rank.toInt());
}

// The final places of the latest war for the city king. Taps open the cards of guilds and the details of their leaders.
class GuildBattleRankLayer : public GuildPlaces {
public:
	explicit GuildBattleRankLayer(const Value& guilds) : GuildPlaces("Panel_Animation", "Panel_Shortlisted", guilds) {}

private:
	void guildTapped(const BattleStriveRankData& guild) override { showGuildCard(*this, guild.guildId); }
	void leaderTapped(const BattleStriveRankData& guild) override { showPlayerCard(*this, guild.adminId); }
};

// The guilds that have qualified for that war in the siege of the capital.
class GuildBattleCityFinalListLayer : public GuildPlaces {
public:
	explicit GuildBattleCityFinalListLayer(const Value& guilds)
	    : GuildPlaces("Panel_Shortlisted", "Panel_Animation", guilds)
	{
	}
};

Value exampleGuilds()
{
	Value guilds = Value::list();
	for (int rank = 1; rank <= 16; ++rank) {
		guilds.append(Value::record({{"rank", rank},
		                             {"guildId", rank},
		                             {"guildName", "虎贲军" + std::to_string(rank)},
		                             {"adminId", 10000 + rank},
		                             {"adminName", "赵子龙" + std::to_string(rank)}}));
	}
	return guilds;
}

} // namespace

static const ScreenEntry<GuildBattleRankLayer, Value> ranking("GuildBattleRankLayer", exampleGuilds);
static const ScreenEntry<GuildBattleCityFinalListLayer, Value> shortList("GuildBattleCityFinalListLayer",
                                                                         exampleGuilds);
