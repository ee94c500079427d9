/*
 * Shows the matches of a knock-out on up to four pages, all built from two lists that don't change
 * while the window is open. The number of guilds decides, through the rules in cityKing, which
 * tabs exist, which are open and which turn a page shows. A tap on a tab leads to show(), which
 * builds a page through newPage() at the first visit and afterwards only switches visibility. The
 * three fight pages describe their columns and leave the choice and the drawing of the matches to
 * fill().
 */
#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/PlayerCard.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/rules/CityKing.h"
#include "vtk/dp/BattleStriveFightRecordData.h"
#include "vtk/dp/BattleStriveRankData.h"
#include "vtk/em/EMStriveBattleMatchType.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

#include <utility>

using cityKing::Page;
using engine::control;
using engine::numberText;
using engine::Value;
using engine::Widget;

namespace {

using Match = BattleStriveFightRecordData;

constexpr int champions = EMStriveBattleMatchType::CHAMPION_MATCH;
constexpr int elite = EMStriveBattleMatchType::ELITE_MATCH;

// The knock-out of the war for the city king: the guilds on the short list, and the matches of up to three turns. A tap
// on a guild opens its card.
class GuildFightSituationLayer : public PopUp {
public:
	// The values of the reply to queryAllFightRecords.
	GuildFightSituationLayer(bool isOver, int turn, Value guilds, Value matches);

private:
	// A page is filled when the player opens it for the first time.
	void show(Page page);
	std::shared_ptr<Widget> newPage(Page page);
	void fillShortList(Widget& page);
	void fillFirstFight(Widget& page);
	void fillSecondFight(Widget& page);
	void fillFinalFight(Widget& page);

	// The matches of one bracket on a page, with these numbers, one below the other.
	struct Column {
		// The ending of the names of the panel and its caption, as in "Panel_Content_2".
		int number;
		int em_striveBattleMatchType;
		// Both ends belong to the range. The first group also marks the top row of the column.
		int firstGroup;
		int lastGroup;
		// For matches that decide places: the cell then has a line such as "3-4".
		bool showsPlaces = false;
	};
	void fill(Widget& root, Page page, const Column& column);
	void showSide(Widget& cell, const char* side, const Value& guild_id, const Value& name, bool hasWon, bool isFinal);
	void showGuildName(Widget& button, const Value& guild_id, const Value& name);

	const Value guilds;
	const Value matches;
	// Has to be declared after guilds. Members are initialised in this order, and the size is read
	// from the member because the parameter has been moved from by then.
	const int count;
	Tabs tabs;
	// Holds just the pages that have been opened so far.
	std::map<Page, std::shared_ptr<Widget>> pages;
};

// In the order of their numbers, since the constructor passes the number of a page to the tabs as
// the one to select.
constexpr Page allPages[] = {Page::ShortList, Page::FirstFight, Page::SecondFight, Page::FinalFight};

// Column and row count from 0 at the top left, while positions are measured from the bottom. In a
// panel 440 high, a cell 100 high in column 1 and row 1 lands at x = 228 and y = 440 - 110 - 100 =
// 230.
void addCell(Widget& panel, const std::shared_ptr<Widget>& cell, int column, int row)
{
	constexpr engine::Size step{228, 110};
	cell->setPosition(
	    {column * step.width, panel.contentSize().height - row * step.height - cell->contentSize().height});
	panel.addChild(cell);
}

GuildFightSituationLayer::GuildFightSituationLayer(bool isOver, int turn, Value guilds, Value matches)
    : PopUp("MainScene_Situation", "Panel_Situation", "T_Btn_Cancel"), guilds(std::move(guilds)),
      matches(std::move(matches)), count(static_cast<int>(this->guilds.size()))
{
	std::vector<Tab> all;
	for (const Page page : allPages) {
		const std::string button = "CheckBox_" + std::to_string(static_cast<int>(page));
		all.push_back({.button = button, .show = [this, page] { show(page); }, .sound = ClickSound::Button});
		// A page that this number of guilds doesn't need has no tab at all. One that is needed but
		// whose turn hasn't come is visible and locked, unless the war is over.
		control(button).setVisible(cityKing::hasPage(page, count));
		control(button).setEnabled(isOver || cityKing::isOpen(page, count, turn));
	}
	// Without a second fight, the tab of the first fight moves to the place that Image_BG marks in
	// the layout.
	if (!cityKing::hasPage(Page::SecondFight, count)) {
		control("CheckBox_2").setPosition(control("Image_BG").position());
	}
	// A finished war opens on its final. Without guilds there was none, so the short list opens
	// and shows its prompt.
	const Page last = count == 0 ? Page::ShortList : Page::FinalFight;
	tabs.init(*this, std::move(all), static_cast<int>(isOver ? last : cityKing::firstPage(count, turn)));
}

void GuildFightSituationLayer::show(Page page)
{
	// The first visit inserts an empty pointer. The reference stays valid, as a std::map doesn't
	// move its entries, and it must be filled before the loop below, which uses each pointer in
	// the map.
	std::shared_ptr<Widget>& shown = pages[page];
	if (!shown) {
		shown = newPage(page);
		control("Panel_Main").addChild(shown);
	}
	for (const auto& [each, content] : pages) {
		content->setVisible(each == page);
	}
}

std::shared_ptr<Widget> GuildFightSituationLayer::newPage(Page page)
{
	using Fill = void (GuildFightSituationLayer::*)(Widget&);
	// The entries follow the numbers of the pages, which begin at 1. A new page needs its entry at
	// the matching place.
	constexpr std::pair<const char*, Fill> contents[] = {
	    {"MainScene_Shortlisted", &GuildFightSituationLayer::fillShortList},
	    {"MainScene_FirstGame", &GuildFightSituationLayer::fillFirstFight},
	    {"MainScene_Final_0", &GuildFightSituationLayer::fillSecondFight},
	    {"MainScene_Final", &GuildFightSituationLayer::fillFinalFight}};
	const auto& [layout, fill] = contents[static_cast<int>(page) - 1];
	const auto content = Unit::create(layout, "Panel_Main");
	(this->*fill)(*content);
	// Moving by a quarter of the width centres the left half: on a page 800 wide, the matches from
	// 0 to 400 then stand from 200 to 600.
	if (page != Page::ShortList && cityKing::turnsOf(elite, count) == 0) {
		// The champions' matches, which stand on the left half, are the only ones.
		content->setPosition({content->contentSize().width / 4, 0});
	}
	return content;
}

void GuildFightSituationLayer::fillShortList(Widget& page)
{
	constexpr int columns = 4;
	Widget& prompt = engine::control(page, "T_Text_Prompt");
	prompt.setVisible(count == 0);
	prompt.setText(LocaleGlobal::NOTENOUGH_HUANGCHENG_GUILD);
	for (const Value& entry : guilds.items()) {
		const BattleStriveRankData guild(entry);
		const int rank = guild.rank.toInt();
		const auto cell = Unit::create("MainScene_Project_1", "Panel_Project_1");
		engine::control(*cell, "T_Text_Number").setText(std::to_string(rank));
		showGuildName(engine::control(*cell, "T_Text_Name"), guild.guildId, guild.guildName);
		// The place follows from the rank, not from the order of the list. With four columns, rank
		// 6 stands in column 1 and row 1, the second cell of the second row. Ranks have to begin
		// at 1 and differ, or cells would cover each other.
		addCell(engine::control(page, "Panel_Content"), cell, (rank - 1) % columns, (rank - 1) / columns);
	}
}

void GuildFightSituationLayer::fillFirstFight(Widget& page)
{
	fill(page, Page::FirstFight, {1, champions, 1, 4});
	fill(page, Page::FirstFight, {2, elite, 1, 4});
}

// Each bracket is spread over two panels. Groups 3 and 4 start at the top of their own panel,
// because rows count from firstGroup.
void GuildFightSituationLayer::fillSecondFight(Widget& page)
{
	fill(page, Page::SecondFight, {1, champions, 1, 2});
	fill(page, Page::SecondFight, {2, champions, 3, 4});
	fill(page, Page::SecondFight, {3, elite, 1, 2});
	fill(page, Page::SecondFight, {4, elite, 3, 4});
}

void GuildFightSituationLayer::fillFinalFight(Widget& page)
{
	// Group 1 of the champions is the final itself and is marked by the champion's image instead
	// of places. The remaining groups play for the places behind it.
	fill(page, Page::FinalFight, {1, champions, 1, 1});
	fill(page, Page::FinalFight, {2, champions, 2, 4, true});
	fill(page, Page::FinalFight, {3, elite, 1, 4, true});
}

void GuildFightSituationLayer::fill(Widget& root, Page page, const Column& column)
{
	// Asked for each bracket, as the same page can stand for different turns. In the sample war,
	// the last matches of the champions are in turn 3 and those of the elite in turn 2.
	const int turn = cityKing::turnOn(page, column.em_striveBattleMatchType, count);
	Widget& panel = engine::control(root, "Panel_Content_" + std::to_string(column.number));
	for (const Value& record : matches.items()) {
		const Match match(record);
		const int group = match.group.toInt();
		// One guild is enough: a match without an opponent is drawn with an empty side, and one
		// without both guilds is left out.
		const bool hasGuild = match.redGuildId.number() > 0 || match.blueGuildId.number() > 0;
		if (match.turn != turn || match.matchType != column.em_striveBattleMatchType || group < column.firstGroup ||
		    group > column.lastGroup || !hasGuild) {
			continue;
		}
		const auto cell =
		    Unit::create("MainScene_Project_2", column.showsPlaces ? "Panel_Project_2" : "Panel_Project_1");
		const bool isFinal = page == Page::FinalFight && column.em_striveBattleMatchType == champions && group == 1;
		showSide(*cell, "_1", match.redGuildId, match.redGuildName, match.winId == match.redGuildId, isFinal);
		showSide(*cell, "_2", match.blueGuildId, match.blueGuildName, match.winId == match.blueGuildId, isFinal);
		engine::control(*cell, "T_Text_Number")
		    .setText(numberText(match.redScore.number()) + ":" + numberText(match.blueScore.number()));
		if (column.showsPlaces) {
			// The better of the two places at stake. If it is 3, the match is labelled "3-4".
			const int best = cityKing::placeOf(column.em_striveBattleMatchType, group);
			engine::control(*cell, "T_Text_Ranking")
			    .setText(LocaleGlobal::RankIndex2(std::to_string(best) + "-" + std::to_string(best + 1)));
		}
		// Group 4 in a column that begins with group 2 goes to row 2, wherever it stands in the
		// list.
		addCell(panel, cell, 0, group - column.firstGroup);
	}
	// Not every layout has a caption for each column, so it is looked up with findControl, which
	// may give null. Above an empty column it is hidden.
	if (Widget* const caption = engine::findControl(root, "Text_Content_" + std::to_string(column.number))) {
		caption->setVisible(!panel.children().empty());
	}
}

// `side` is the ending of the control names, "_1" for red and "_2" for blue. The images need
// isThere besides hasWon: a missing guild with the id 0 would match a winId of 0 and look like a
// winner.
void GuildFightSituationLayer::showSide(Widget& cell, const char* side, const Value& guild_id, const Value& name,
                                        bool hasWon, bool isFinal)
{
	const bool isThere = guild_id.number() > 0;
	const auto part = [&](const char* prefix) -> Widget& { return engine::control(cell, std::string(prefix) + side); };
	part("Image_NotMatch").setVisible(!isThere);
	part("T_Text_Name").setVisible(isThere);
	part("Image_Victory").setVisible(isThere && hasWon && !isFinal);
	part("Image_Champion").setVisible(isThere && hasWon && isFinal);
	showGuildName(part("T_Text_Name"), guild_id, name);
}

void GuildFightSituationLayer::showGuildName(Widget& button, const Value& guild_id, const Value& name)
{
	button.setText("【" + name.text() + "】");
	// Copies the id, because the tap comes long after the record that it was read from is gone.
	onRelease(button, [this, guild_id] { showGuildCard(*this, guild_id); });
}

// A war of twelve guilds in its last turn.
Value exampleGuilds()
{
	Value guilds = Value::list();
	for (int rank = 1; rank <= 12; ++rank) {
		guilds.append(
		    Value::record({{"guildId", rank}, {"guildName", "虎贲军" + std::to_string(rank)}, {"rank", rank}}));
	}
	return guilds;
}

Value exampleMatches()
{
	Value matches = Value::list();
	// The first four are the champions' groups 1 to 4 in turn 3, the other two the elite's groups
	// 1 and 2 in turn 2. Number 4 gives guild 9 against guild 10 in elite group 1. Blue wins each
	// match by 12 to 7.
	for (int number = 0; number < 6; ++number) {
		const int red = 2 * number + 1;
		matches.append(Value::record({{"turn", number < 4 ? 3 : 2},
		                              {"group", number < 4 ? number + 1 : number - 3},
		                              {"matchType", number < 4 ? champions : elite},
		                              {"redGuildId", red},
		                              {"redGuildName", "虎贲军" + std::to_string(red)},
		                              {"redScore", 7},
		                              {"blueGuildId", red + 1},
		                              {"blueGuildName", "虎贲军" + std::to_string(red + 1)},
		                              {"blueScore", 12},
		                              {"winId", red + 1}}));
	}
	return matches;
}

} // namespace

// The values stand in the order of the constructor's parameters: the war is over, and its turn is
// 3.
static const ScreenEntry<GuildFightSituationLayer, bool, int, Value, Value> entry("GuildFightSituationLayer", true, 3,
                                                                                  exampleGuilds, exampleMatches);
