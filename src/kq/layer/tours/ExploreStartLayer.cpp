/*
 * Lets the player pick a team, a kind of tour and a route, and sends the tour off after a price
 * check and a confirmation. The tabs, the route window and the invitation change only the layer's
 * own state, and showOptions() redraws the panel from it. The begin button leads through start(),
 * confirm() and send(), each of which reads the current choices again instead of receiving them. A
 * friend who rides along arrives as a push from the server, apart from the reply to the
 * invitation.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/TickBoxes.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/item/Costs.h"
#include "kq/interact/InteractSearch.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/tours/TourTeam.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Tours.h"
#include "kq/util/Text.h"
#include "vtk/em/EMCountry.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/State.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

using engine::Value;
using engine::Widget;
using Utils::numbered;

namespace {

// The constructor reads this many entries of the decoded teams, where a null pointer stands for a
// team that doesn't exist.
constexpr int teamCount = PubDesignGlobal::SEARCH_TOUR_MAX_NUM;

// The player keeps a caravan in one country, or sends it through all four.
class ExploreSearchRoute : public PopUp {
public:
	explicit ExploreSearchRoute(int lineType);

	// May be left empty. Otherwise it runs before the window closes, and only on the begin button,
	// so cancelling keeps the old route.
	std::function<void(int lineType)> onChosen;

private:
	TickBoxes countries;
};

// Sends a team on a caravan tour. For a senior tour the player can ask others to ride along, who see the invitation in
// their chat.
class ExploreStartLayer : public PopUp {
public:
	explicit ExploreStartLayer(const Value& preparation);

private:
	void dtor() override;

	void showTeam(int number);
	void showOptions();
	void chooseRoute();
	void invite();
	void welcomeFriend(const Event& push);

	void start();
	void confirm();
	void send();

	// Tabs are numbered from 1 in the order given to init(), so the senior button has to stay the
	// second entry there.
	bool isSenior() const { return kinds.selected() == 2; }
	// The tick box itself holds this choice; there is no field that could differ from it.
	bool avoidsWar() { return control("T_CheckBox_AvoidWar").isSelected(); }

	// Indexed by the team number minus 1, while marks is asked with the team number itself.
	const TourTeams teams;
	const Value marks;
	Tabs kinds;
	Tabs choice;
	int lineType = 0; // a country (EMCountry), or 0 for all
	// Cleared whenever the team or the kind of tour changes, so that the invite button can come
	// back. hasFriend has no such reset.
	bool isInvitationSent = false;
	bool hasFriend = false;
};

ExploreSearchRoute::ExploreSearchRoute(int lineType) : PopUp("ExploreUIMain_Route", "Panel_Route", "T_Btn_Cancel")
{
	// In the order of EMCountry.
	std::vector<Widget*> boxes;
	for (const char* const name : {"CheckBox_Wei", "CheckBox_Shu", "CheckBox_Wu", "CheckBox_Qun"}) {
		boxes.push_back(&control(name));
		// The box has just been added, so the size is its own number. With lineType 2 the second
		// box is ticked, and with 0 none is.
		boxes.back()->setSelected(std::ssize(boxes) == lineType);
	}
	countries.init(std::move(boxes));
	onRelease("Panel_Shade", ClickSound::None, [this] { Close(); });
	onRelease("T_Btn_Begin", [this] {
		if (onChosen) {
			onChosen(countries.ticked());
		}
		Close();
	});
}

ExploreStartLayer::ExploreStartLayer(const Value& preparation)
    : PopUp("ExploreUIMain_Explore", "Panel_Start", "T_Btn_Cancel",
            {ClickSound::Close, "ExploreUIMain_Explore+T_Btn_Cancel"}),
      teams(decodeTourTeams(preparation["searchTeams"])), marks(preparation["teamTourMarks"])
{
	std::vector<Tab> entries;
	for (int number = 1; number <= teamCount; ++number) {
		const auto& team = teams[number - 1];
		control(numbered("Panel_Entry_", number)).setVisible(team != nullptr);
		control(numbered("Image_Travel_", number)).setVisible(unpackAt<packed::State>(marks, number).state == 1);
		// A missing team is a null pointer, so it has to be tested before nameOf() follows it.
		const std::string name = team ? nameOf(*team) : "";
		control(numbered("T_Text_", number)).setText(name.empty() ? "----" : name);
		entries.push_back({.button = numbered("CheckBox_Tame_", number), .show = [this, number] { showTeam(number); }});
	}
	// Both kinds share this handler, because showOptions() finds out through isSenior() which one
	// is chosen.
	const auto showKind = [this] {
		isInvitationSent = false;
		showOptions();
	};
	control("Panel_Power_1").setVisible(false);
	kinds.init(*this, {{.button = "T_Btn_Ordinary", .show = showKind, .sound = ClickSound::Button},
	                   {.button = "T_Btn_Senior", .show = showKind, .sound = ClickSound::Button}});
	// showTeam() follows the team's pointer, so the tabs need a first team to show. Without them,
	// confirm() relies on a selected number of 0 to refuse the start.
	if (teams.front()) {
		choice.init(*this, std::move(entries));
	}
	onRelease("Panel_Options/T_Btn_Choose", [this] { chooseRoute(); });
	// Nothing to do on the click, since avoidsWar() reads the box when the price and the request
	// are made.
	onRelease("T_CheckBox_AvoidWar", [] {});
	onRelease("Button_Prompt", [] { openWindow("FunctionDescriptionLayer", EMFunction::research_tour); });
	onRelease("Panel_FriendsTeam/T_Btn_Choose", [this] { invite(); });
	onRelease("T_Btn_Begin", [this] { start(); });
	listen(InteractUser::getInstance(), InteractUser::USER_PUSHNOTICEUSERADDFRIENDINFOTOSEARCHWINDOW,
	       [this](const Event& push) { welcomeFriend(push); });
}

void ExploreStartLayer::dtor()
{
	// Sent without a callback, because the layer is going away and could not handle an answer.
	InteractSearch::getInstance().userCancelToSearchTour().send();
}

void ExploreStartLayer::showTeam(int number)
{
	// The number must belong to an existing team, as the pointer is followed without a test.
	const SearchTeamVO& team = *teams[number - 1];
	showMembers(*this, "Panel_Hero_", team);
	control("Panel_Power_1").setVisible(true);
	control("T_Text_Power_1")
	    .setText(engine::numberText(RoleProp::getPropretiesVOByUsedHeros(lineUpOf(team)).fightValue));
	isInvitationSent = false;
	showOptions();
}

void ExploreStartLayer::showOptions()
{
	// State 1 marks a team that is travelling. It can still be looked at, but its route, invite
	// and begin buttons are turned off.
	const bool isHome = unpackAt<packed::State>(marks, choice.selected()).state != 1;
	control("Panel_Coin").setVisible(!isSenior());
	control("Panel_Money").setVisible(isSenior());
	control("T_Text_Money").setText(std::to_string(PubDesignGlobal::SEARCH_COMMEN_COST_COIN));
	control("T_Text_RMB").setText(std::to_string(PubDesignGlobal::SEARCH_HIGH_COST_MONEY));
	control("T_Text_Prompt").setVisible(!isSenior());
	control("Panel_FriendsTeam").setVisible(isSenior());
	// Offered while the team is at home and nobody has been asked or has joined. The surrounding
	// panel is hidden for ordinary tours anyway.
	control("Panel_FriendsTeam/T_Btn_Choose").setVisible(isHome && !isInvitationSent && !hasFriend);
	control("Panel_Power_2").setVisible(hasFriend);
	control("Panel_Options/T_Btn_Choose").setEnabled(isHome);
	control("T_Btn_Begin").setEnabled(isHome);
}

void ExploreStartLayer::chooseRoute()
{
	const auto route = engine::make<ExploreSearchRoute>(lineType);
	route->name = "ExploreSearchRoute";
	// The route only lands in lineType here; it is used when start(), confirm() and send() read
	// it.
	route->onChosen = [this](int chosen) { lineType = chosen; };
	addChild(route, 10);
}

void ExploreStartLayer::invite()
{
	ask(InteractSearch::getInstance().userSendInviteSearch(), [this](const Event&) {
		// Set by the reply and not by the click, so the button stays for another try if no answer
		// comes.
		isInvitationSent = true;
		showOptions();
		showCommonTip(LocaleGlobal::searchInviteSent);
	});
}

void ExploreStartLayer::welcomeFriend(const Event& push)
{
	constexpr int firstPanel = 7;
	constexpr std::size_t mostHeroes = 4;
	std::vector<engine::NodePtr> cards;
	for (const auto& record : unpack<packed::Hero>(push["usedHeros"])) {
		const auto row = PubModel::getInstance().getHero(record.id);
		// Heroes without a row in the model are skipped and leave no gap. If the second of five is
		// unknown, the other four are shown.
		if (row && cards.size() < mostHeroes) {
			// The server doesn't tell the stars of a friend's heroes.
			cards.push_back(LevelHeroDMUnit::create(LevelHeroDM(row, record.number, record), 0));
		}
	}
	// Fills up with null cards, so that the list has four entries however many heroes were sent.
	// Two heroes give two cards and two nulls.
	cards.resize(mostHeroes);
	showCards(*this, "Panel_Hero_", firstPanel, cards);
	control("T_Text_Power_2").setText(engine::numberText(push["friendFight"].number()));
	hasFriend = true;
	showOptions();
}

void ExploreStartLayer::start()
{
	const TourPrice price = TourPrice::of(isSenior(), avoidsWar(), lineType);
	// The confirmation is handed over as a callback, so code added after this line can't count on
	// it having been shown.
	Costs().coin(price.coin).money(price.money).cover(whileHere([this] { confirm(); }));
}

void ExploreStartLayer::confirm()
{
	// An empty name covers two cases, no chosen team and a team for which nameOf() finds nothing.
	// Neither may start.
	const std::string name = choice.selected() ? nameOf(*teams[choice.selected() - 1]) : "";
	if (name.empty()) {
		return TipsWndSingle::show({.text = LocaleGlobal::TEAMBEAUTYNOTSET});
	}
	const auto part = [](std::string_view title, const std::string& content) {
		// The comma belongs to each part, so parts can simply be joined: "A" and "B" become
		// "A【B】,".
		return std::string(title) + "【" + content + "】,";
	};
	const std::string team = part(LocaleGlobal::TEAMTOUR, name + std::string(LocaleGlobal::TEAMTOUR));
	const std::string route = part(LocaleGlobal::LINETOUR, lineType ? LocaleGlobal::getSearchAreaName(lineType)
	                                                                : std::string(LocaleGlobal::ALLAREA));
	const std::string kind(isSenior() ? LocaleGlobal::GAOJI : LocaleGlobal::PUTONG);
	const std::string option = avoidsWar() ? "（" + std::string(LocaleGlobal::TOURATTACTMONEY) + "）" : "";
	TipsLayer::show(
	    {.text = LocaleGlobal::STARTSEARCHCONFIRM(team + route, kind) + option, .onOk = whileHere([this] { send(); })});
}

void ExploreStartLayer::send()
{
	InteractSearch& server = InteractSearch::getInstance();
	// The server gets the team's number, counted from 1, and the two choices as 1 or 0. All are
	// read when the player agrees, not when the question was built.
	ask(server.userStartToSearch(isSenior() ? 1 : 0, choice.selected(), lineType, avoidsWar() ? 1 : 0),
	    {.onSuccess =
	         [this, &server](const Event&) {
		         // The map shows the answer.
		         server.querySearchTeamSimpleInfos().send();
		         // Shown before Close(), which has to come last because it ends this layer.
		         TipsWndSingle::show({.text = LocaleGlobal::TEAMTOURBEGIN});
		         Close();
	         },
	     .changes = &User::searchTourNum});
}

const ScreenEntry<ExploreSearchRoute, int> route("ExploreSearchRoute", EMCountry::SHU);
// Builds a record of the shape that the constructor reads: four teams, of which only the first has
// a beauty, and marks of which the second is set.
const ScreenEntry<ExploreStartLayer, Value> entry("ExploreStartLayer", [] {
	const packed::Id beauty{1};
	const auto team = [&beauty](int number) {
		return Value::record(
		    {{"teamIndex", number}, {"battleBeautys", number == 1 ? pack(std::vector{beauty}) : Value()}});
	};
	return Value::record({{"searchTeams", Value::list({team(1), team(2), team(3), team(4)})},
	                      {"teamTourMarks", pack(std::vector<packed::State>{{0}, {1}, {0}, {0}})}});
});

} // namespace
