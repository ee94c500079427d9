/*
 * Turns a flat list of tour reports into a scrolling text with headers, coloured lines and links
 * to robbers. decodeReportList() sorts the reports by time and splits them by tour, country and
 * attack; the constructor then passes each tour to add(), which writes its header and its groups.
 * Everything is appended to one list view, so the order of the calls is the order on the screen. A
 * tap on a robber's name opens a selection screen, from which a chat can follow.
 */
#include "kq/component/frame/Unit.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/layer/chat/ChatLayer.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Labels.h"
#include "vtk/dp/SearchReportData.h"
#include "vtk/em/EMChatType.h"
#include "vtk/em/EMCountry.h"
#include "vtk/em/EMSearchEventType.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Controls.h"
#include "engine/Lists.h"
#include "engine/Log.h"
#include "engine/Measure.h"

#include <algorithm>
#include <array>
#include <map>
#include <vector>

using engine::Value;
using engine::Widget;

namespace {

// The reports of one tour: by country, in which the caravan travelled from the last to the first, and the attacks.
struct TourReports {
	int beautyId = 0;
	std::array<std::vector<SearchReportData>, 4> countries;
	std::vector<SearchReportData> attacks;
};

// What has happened to each of the player's caravans. The names of robbers lead to them.
class ExploreSearchReportLayer : public PopUp {
public:
	explicit ExploreSearchReportLayer(const Value& reports);

private:
	void add(const TourReports& tour, int number);
	// The rank is 1 for a tour and 2 for a part of it.
	void addHeader(int rank, const std::string& text, engine::Color color);
	void addReport(const SearchReportData& report);
	void addLine(const std::string& text, engine::Color color, const std::shared_ptr<Widget>& link = nullptr);
	std::shared_ptr<Widget> linkTo(const SearchReportData& attack, engine::Color color);

	// Bound in the constructor's initializer list. This works because the base PopUp is built
	// first and has loaded the layout by then.
	engine::ListView& list;
};

constexpr double fontSize = 18;

// By the ids of the tours.
std::map<std::int64_t, TourReports> decodeReportList(const Value& reports)
{
	std::vector<SearchReportData> all(reports.items().begin(), reports.items().end());
	// Sorting once before the split is enough: each group receives its reports in order of time.
	// Reports of the same time keep the order in which they came.
	std::ranges::stable_sort(all, {}, [](const SearchReportData& report) { return report.reportTime.number(); });
	// The map is sorted by key, so tours are shown and numbered by rising id.
	std::map<std::int64_t, TourReports> tours;
	for (const SearchReportData& report : all) {
		TourReports& tour = tours[report.tourId.integer()];
		// Written for each report, so the latest one decides if they differ.
		tour.beautyId = report.beautyId.toInt();
		const int country = report.triggerArea.toInt();
		// Tested before the country: a report with a robber goes to the attacks wherever it
		// happened, and its area isn't checked.
		if (report.enermyId.number() > 0) {
			tour.attacks.push_back(report);
		} else if (EMCountry::constains(country)) {
			// Country 1 lies at index 0. The array has four places, and at() throws for a number
			// beyond them.
			tour.countries.at(country - 1).push_back(report);
		} else {
			// The report is dropped, but its tour has been entered above and still gets a header.
			engine::log("decodeReportList wrong triggerArea:" + std::to_string(country));
		}
	}
	return tours;
}

ExploreSearchReportLayer::ExploreSearchReportLayer(const Value& reports)
    : PopUp("EnchantressUI_Grand", "Panel_Grand", "T_Btn_Cancel"), list(control<engine::ListView>("ScrollView_Liking"))
{
	// Counts the tours from 1 for their headers. If it is still 0 after the loop, there were no
	// reports and the text for an empty list appears.
	int number = 0;
	for (const auto& [id, tour] : decodeReportList(reports)) {
		add(tour, ++number);
	}
	control("Text_None").setVisible(number == 0);
}

void ExploreSearchReportLayer::add(const TourReports& tour, int number)
{
	// This can be null, in which case the header has only the number and the general title.
	const BeautyPtr beauty = InteractUser::getInstance().getLevelBeautyDMById(tour.beautyId);
	addHeader(
	    1, std::to_string(number) + "." + (beauty ? beauty->beautyDM->name : "") + std::string(LocaleGlobal::TEAMTOUR),
	    Colors::ColorWhite);
	const auto addGroup = [this](std::string_view name, engine::Color color,
	                             const std::vector<SearchReportData>& group) {
		// A country without reports gets no header either.
		if (!group.empty()) {
			addHeader(2, "【" + std::string(name) + "】", color);
		}
		for (const SearchReportData& report : group) {
			addReport(report);
		}
	};
	// The order is written out because it is that of the journey, and the numbers of the countries
	// need not follow it.
	for (const int country : {EMCountry::QUN, EMCountry::WU, EMCountry::SHU, EMCountry::WEI}) {
		addGroup(LocaleGlobal::getSearchAreaName(country), Colors::ColorWhite, tour.countries.at(country - 1));
	}
	// Attacks come last, even if they happened before some of the events above.
	addGroup(LocaleGlobal::searchTeamAttacted, Colors::ColorPurple, tour.attacks);
}

void ExploreSearchReportLayer::addHeader(int rank, const std::string& text, engine::Color color)
{
	// The rank picks both the layout and the panel in it: rank 2 loads "EnchantressUI_AlertList_2"
	// with "Panel_AlertList_2".
	const auto header =
	    Unit::create("EnchantressUI_AlertList_" + std::to_string(rank), "Panel_AlertList_" + std::to_string(rank));
	engine::control(*header, "T_Text_Name").setText(text);
	engine::control(*header, "T_Text_Name").setTextColor(color);
	list.addChild(header);
}

void ExploreSearchReportLayer::addReport(const SearchReportData& report)
{
	const int amount = report.changeNum.toInt();
	if (report.enermyId.number() > 0) {
		// For an attack the amount is the loss. 9000 gives a red line that names it, and 0 a
		// yellow one that tells of a successful defence.
		const engine::Color color = amount > 0 ? Colors::ColorRed : Colors::ColorYellow;
		return addLine(amount > 0 ? LocaleGlobal::TourReportAttactedLose(amount)
		                          : std::string(LocaleGlobal::TourReportAttactedWin),
		               color, linkTo(report, color));
	}
	const int event = report.triggerEvent.toInt();
	const auto place = LocaleGlobal::getSearchAreaName(report.triggerArea);
	// The colour depends on the numeric order of the events: everything up to and including
	// MEET_GOOD_DAY_EVENT is green, all above it red. A new event must be numbered on the proper
	// side.
	addLine(LocaleGlobal::getTourReportDes(event, place, amount),
	        event <= EMSearchEventType::MEET_GOOD_DAY_EVENT ? Colors::ColorGreen : Colors::ColorRed);
}

// A link stands at the beginning of the text, which leaves room for it.
void ExploreSearchReportLayer::addLine(const std::string& text, engine::Color color,
                                       const std::shared_ptr<Widget>& link)
{
	std::string indent;
	// Adds spaces until they are at least as wide as the link. If one measures 18 and the link
	// 100, five give 90 and a sixth makes 108. Without a link the indent stays empty.
	while (link && engine::textWidth(indent, fontSize) < link->contentSize().width) {
		indent += "　"; // as wide as a Chinese character in every font
	}
	const auto line = engine::make<engine::Text>(indent + text, fontSize, color);
	// The width comes first, since the height that is read below depends on how the text wraps.
	line->setContentSize({list.contentSize().width, 0});
	if (link) {
		// The top left corner of the link is laid on that of the line, so it covers the indent in
		// the first row even if the text runs over several.
		link->setAnchor({0, 1});
		link->setPosition({0, line->contentSize().height});
		line->addChild(link);
	}
	list.addChild(line);
}

// Opens what one can do with a player.
std::shared_ptr<Widget> ExploreSearchReportLayer::linkTo(const SearchReportData& attack, engine::Color color)
{
	// The handler captures the id and the name by value, because the decoded reports are gone once
	// the constructor has finished.
	return Utils::createFuncBtn(
	    "【" + attack.enermyName.text() + "】",
	    [this, id = attack.enermyId, name = attack.enermyName] {
		    // The chat is built only when this callback runs. It is added to this layer, as is the
		    // selection screen, and both lie at depth 11.
		    const auto talk = [this, id, name] {
			    const auto chat = engine::make<ChatLayer>(EMChatType::USER, false);
			    addChild(chat, 11);
			    chat->talkTo(id, name);
		    };
		    addChild(createScreen("ChatInfoSelectLayer", id, name, talk), 11);
	    },
	    fontSize, {}, color);
}

const ScreenEntry<ExploreSearchReportLayer, Value> entry("ExploreSearchReportLayer", [] {
	struct Example {
		int em_country;
		int em_searchEventType;
		int amount;
		const char* robber = "";
	};
	Value reports = Value::list();
	// All rows belong to tour 7 and so share one header with the number 1. The two with a robber's
	// name show both results of an attack, a loss of 9000 and a defence without loss.
	for (const Example& each : {Example{EMCountry::QUN, EMSearchEventType::MEET_ROB_EVENT, 3000},
	                            {EMCountry::QUN, EMSearchEventType::FATE_EVENT, 4200},
	                            {EMCountry::WU, EMSearchEventType::HELP_REFUGEE_EVENT, 1},
	                            {EMCountry::SHU, EMSearchEventType::MEET_GOOD_DAY_EVENT, 100},
	                            {EMCountry::WEI, EMSearchEventType::MEET_COLD_EVENT, 150},
	                            {EMCountry::WU, EMSearchEventType::MEET_ROB_EVENT, 9000, "夏侯元让"},
	                            {EMCountry::WEI, EMSearchEventType::MEET_ROB_EVENT, 0, "赵子龙"}}) {
		reports.append(Value::record({{"tourId", 7},
		                              {"beautyId", 1},
		                              {"triggerArea", each.em_country},
		                              {"triggerEvent", each.em_searchEventType},
		                              {"enermyId", *each.robber ? 10001 : 0},
		                              {"enermyName", each.robber},
		                              {"changeNum", each.amount}}));
	}
	return reports;
});

} // namespace
