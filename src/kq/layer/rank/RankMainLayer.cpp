/*
 * Draws the ranking screen, whose tabs and columns come from the descriptions that rankingsFor
 * returns. Choosing a tab runs load, which draws the table empty, sends the request of that
 * ranking and draws again when the reply comes. Each drawing goes through show, which keeps the
 * rows of the reply for fillRow to read cell by cell. The member shown ties these steps together:
 * it tells fillRow which columns to use, and it lets load drop a reply that comes after a change
 * of tab.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/component/hero/LordPlace.h"
#include "kq/component/hero/PlayerCard.h"
#include "kq/component/list/ScrollViewSmart.h"
#include "kq/interact/InteractRank.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/Screens.h"
#include "kq/layer/rank/Rankings.h"
#include "kq/model/FunctionManager.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMRankType.h"
#include "vtk/em/EMRowName.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

using engine::Value;
using engine::Widget;

namespace {

// The rankings of the server: a tab for each, with its table, the player's own place and his own value. A tap on a row
// opens the details of that player.
class RankMainLayer : public Layer {
public:
	// Begins with this ranking (EMRankType), by default with that of the fight values. The ranking of the guild's beast
	// is shown alone; it has the name of the guild in each row.
	RankMainLayer(int em_rankType, const std::string& guildName);

private:
	void load(const Ranking& ranking);
	void show(const Ranking& ranking, const Event& reply);
	void showHead(const Ranking& ranking);
	void showMine(const Ranking& ranking, int rank);
	void fillRow(Widget& cell, int place);

	// The tab callbacks and the pointer shown refer to elements of this vector, so it must stay
	// unchanged for the life of the screen.
	const std::vector<Ranking> rankings;
	Tabs tabs;
	// Null until the first load. fillRow dereferences it, so load sets it before any table is
	// made.
	const Ranking* shown = nullptr;
	// Kept as a member because the table asks for its cells through a callback that needs the rows
	// after show has ended.
	Value rows;
};

// The layout is searched for this many buttons, so a ranking beyond the seventh would get no tab.
// A new one needs a further button there and a higher number here.
constexpr int mostTabs = 7;

// The layout has a header and a row for tables of four columns, and others for those of five.
std::string columnName(const Ranking& ranking, int column)
{
	// The third column of the second layout, for example, is T_Text_2_3.
	return "T_Text_" + std::to_string(ranking.layout()) + "_" + std::to_string(column);
}

std::string tabName(std::size_t number)
{
	return "T_Btn_Choose_" + std::to_string(number);
}

RankMainLayer::RankMainLayer(int em_rankType, const std::string& guildName)
    : rankings(rankingsFor(em_rankType, guildName))
{
	addLayout("TaskUI_Main");
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(EMFunction::list), .guideKey = "TaskUI_Main+T_Btn_Back"});
	std::vector<Tab> all;
	int first = 1;
	// Runs over the buttons, not the rankings, so that those without a ranking are hidden. With
	// the guild's beast alone, the first button stays and the other six disappear.
	for (std::size_t number = 1; number <= mostTabs; ++number) {
		Widget& button = control(tabName(number));
		button.setVisible(number <= rankings.size());
		if (button.isVisible()) {
			const Ranking& ranking = rankings[number - 1];
			button.setText(LocaleGlobal::getRankName(ranking.em_rankType));
			// Here ranking is a reference to an element of the member vector, so capturing it by
			// reference stays valid after this turn of the loop. A local copy would not.
			all.push_back({.button = button.name, .show = [this, &ranking] { load(ranking); }});
			// A type that matches none of the rankings leaves this at 1, the first tab. The melee
			// ranking, seventh in the list, makes it 7.
			first = ranking.em_rankType == em_rankType ? static_cast<int>(number) : first;
		}
	}
	tabs.init(*this, std::move(all), first);
}

void RankMainLayer::load(const Ranking& ranking)
{
	shown = &ranking;
	// Clears away the table of the previous tab while the request is under way, and puts up the
	// headers of the new one.
	show(ranking, {""});
	// An empty reply looks the same as one without rows or place, so show has just put up these
	// two messages. They are hidden again, as the true answer is not known yet.
	for (const char* const answer : {"Text_Nothing", "Text_NoRank"}) {
		control(answer).setVisible(false);
	}
	// Rankings are told apart by address, which works because each is an element of the one
	// vector. If the player leaves a tab and comes back before the first reply, both replies are
	// drawn, the later one over the earlier.
	const auto fill = [this, &ranking](const Event& reply) {
		// The player may have chosen another tab in the meantime.
		if (shown == &ranking) {
			show(ranking, reply);
		}
	};
	ask(ranking.request(), {.onSuccess = fill, .mustArrive = true});
}

// Without a reply, the table is empty.
void RankMainLayer::show(const Ranking& ranking, const Event& reply)
{
	// Must come before the table is created, since its size and its cells are read from here.
	rows = reply[ranking.rows];
	showHead(ranking);
	showMine(ranking, reply[ranking.rank].toInt());
	control("Text_2").setText(ranking.ownCaption);
	control("T_Text_Combat")
	    .setText(engine::numberText(ranking.ownValue ? reply[ranking.ownValue].number()
	                                                 : RoleProp::getRoleProperties().fightValue));

	// A ranking with three columns takes TaskUI_Unit_1 and Panel_Unit_1, one with four takes the
	// same names ending in 2.
	const std::string layout = std::to_string(ranking.layout());
	control("Text_Nothing").setVisible(rows.size() == 0);
	// Each load runs show twice, so without this the tables would pile up in the panel.
	control("Panel_Entry").removeAllChildren();
	ScrollViewSmart::create(control("Panel_Entry"),
	                        {static_cast<int>(rows.size()), "TaskUI_Unit_" + layout, "Panel_Unit_" + layout,
	                         [this](Widget& cell, int place) { fillRow(cell, place); }},
	                        1);
}

void RankMainLayer::showHead(const Ranking& ranking)
{
	control("BGHead_1").setVisible(ranking.layout() == 1);
	control("BGHead_2").setVisible(ranking.layout() == 2);
	control(columnName(ranking, 1)).setText(LocaleGlobal::getRowName(EMRowName::Rank));
	// Counting starts at 2 because column 1 is the place, which is not among the columns of the
	// ranking. The four columns of the guild ranking fill T_Text_2_2 to T_Text_2_5.
	for (int column = 2; const Column& each : ranking.columns) {
		control(columnName(ranking, column++)).setText(LocaleGlobal::getRowName(each.em_rowName));
	}
}

void RankMainLayer::showMine(const Ranking& ranking, int rank)
{
	// Reasons for having no place that the client can tell by itself. At most one of the two
	// holds, as the guild ranking names no em_function. With rank 0, exactly one of the three
	// messages below is therefore visible; with a rank above 0, none is.
	const bool lacksGuild =
	    ranking.em_rankType == EMRankType::GuildRank && InteractUser::getInstance().record().guild_id <= 0;
	const bool lacksFunction =
	    ranking.em_function && !FunctionManager::getInstance().isFunctionOpened(ranking.em_function);
	control("T_Text_NoAssociation").setVisible(rank == 0 && lacksGuild);
	control("T_Text_NoFunction").setVisible(rank == 0 && lacksFunction);
	control("Text_NoRank").setVisible(rank == 0 && !lacksGuild && !lacksFunction);
	control("T_Panel_MyRanking_1").setVisible(rank > 0);
	showRank(control("Panel_Mine/T_Image_Num"), control("Panel_Mine/T_Text_Number"), rank);
}

void RankMainLayer::fillRow(Widget& cell, int place)
{
	// The same number picks the row and is shown as its place, so the rows must arrive sorted by
	// rank.
	const Value& row = rows[place];
	const Value& user_id = row[shown->userId];
	showRank(engine::control(cell, "T_Image_Num"), engine::control(cell, "T_Text_Number"), place);
	// In the guild ranking the id comes from adminId, so there this marks the guild that the
	// player himself leads.
	engine::control(cell, "T_Panel_Own").setVisible(user_id == InteractUser::getInstance().record().id);
	for (int column = 2; const Column& each : shown->columns) {
		Widget& text = engine::control(cell, columnName(*shown, column++));
		text.setText(each.text(row));
		text.setTextColor(each.color ? each.color(row) : colorOfPlace(place));
	}
	// The id is captured by value, because rows is replaced by the next show while the handler
	// stays with the cell.
	onRelease(cell, ClickSound::Tab, [this, user_id] { showPlayerCard(*this, user_id); });
}

} // namespace

// The arguments after the class are the types that its constructor takes: the type of ranking and
// the name of the guild.
static const ScreenEntry<RankMainLayer, int, std::string> entry("RankMainLayer");
