/*
 * Draws the running tours as carts on the roads of four countries and shows how far the player's
 * chosen tour has come. The server's list arrives in showTours(), which rebuilds both the carts
 * and the player's slots from nothing. A timer then calls advance() every second, which works out
 * each position from the server's time instead of adding steps, so late ticks cause no drift. The
 * number of the selected slot links the tabs, the progress panel and the highlighted cart. The
 * buttons lead to the other tour screens, which open on top as children.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/EnergyPanel.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/interact/InteractSearch.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/tours/TourTeam.h"
#include "kq/rules/Tours.h"
#include "kq/util/Text.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMCountry.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMQuality.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Id.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/vo/SearchTourSimpleVO.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Controls.h"
#include "engine/Random.h"
#include "engine/Text.h"

#include <algorithm>
#include <array>

using engine::Value;
using engine::Widget;
using Utils::numbered;

namespace {

// The texts of a country on the way, from the first to the last.
struct Land {
	int em_country;
	std::string_view name;
	std::string_view army;
};
// The position here is the place on the way, which is not the number of the country. Labels along
// the progress bar follow this order.
const std::array<Land, 4> way{{{EMCountry::QUN, LocaleGlobal::Area_1, LocaleGlobal::Army_1},
                               {EMCountry::WU, LocaleGlobal::Area_2, LocaleGlobal::Army_2},
                               {EMCountry::SHU, LocaleGlobal::Area_3, LocaleGlobal::Army_3},
                               {EMCountry::WEI, LocaleGlobal::Area_4, LocaleGlobal::Army_4}}};

// The map of the caravan tours. Carts of all players travel through the four countries. The player watches over his own
// ones, sends out new ones and takes what they have brought; from here he also finds those of others.
class NewExploreLayer2 : public Layer {
public:
	NewExploreLayer2();

private:
	struct Cart {
		// A copy of the slot's journey for the player's own carts, so the carts can be moved
		// without looking at the slots.
		Journey journey;
		// Has no parent at first; move() puts it on the road of its country.
		engine::NodePtr figure;
		// Where it stands across the road, from 0 to 1.
		double lane;
		// The number of the player's own tour, or 0 for those of others.
		int slot;
		// Visible while this is the tour that the player has chosen.
		std::shared_ptr<engine::Text> name;
	};
	// What the player's own tours need after the reply is gone: the id to ask for the result, and
	// the journey for the times. Slot numbers are positions in the list, counted from 1.
	struct Slot {
		Value tourId;
		Journey journey;
	};

	void addButtons();
	void startTour();
	void open(std::string_view screen, const Value& argument);

	void showTours(const Event& reply);
	void addCart(const SearchTourSimpleVO& tour, const Journey& journey, int slot);
	void showOthers(bool areShown);

	void select(int slot);
	void showProgress();
	void advance();
	void move(Cart& cart);

	std::vector<Cart> carts;
	std::vector<Slot> slots; // the player's own tours
	int selected = 0;        // the number of a slot, or 0
	// Kept apart from the carts, because these are rebuilt with each list and the new ones have to
	// follow the last choice.
	bool othersAreShown = true;
};

void showLand(Widget& label, int em_country)
{
	const auto* const land = std::ranges::find(way, em_country, &Land::em_country);
	// A country that is not on the way, such as 0, clears both texts. For SHU they become Area_3
	// and the third army behind its prefix.
	const bool isKnown = land != way.end();
	engine::control(label, "T_Text_Name_1").setText(isKnown ? land->name : "");
	engine::control(label, "T_Text_Name_2")
	    .setText(isKnown ? std::string(LocaleGlobal::Protect_Person) + std::string(land->army) : "");
}

// A caravan is called after the first of its beauties.
std::string nameOf(const SearchTourSimpleVO& tour)
{
	for (const packed::Id& beauty : unpack<packed::Id>(tour.beautys)) {
		// Beauties that the player doesn't have are passed over, and the result is empty if he has
		// none of them. The name is therefore only useful for his own tours.
		if (const BeautyPtr own = InteractUser::getInstance().getLevelBeautyDMById(beauty.id)) {
			return own->beautyDM->name;
		}
	}
	return "";
}

std::string_view colourOf(const SearchTourSimpleVO& tour)
{
	switch (tour.teamQuality.integer()) {
	case EMQuality::BLUE: return "lanse";
	case EMQuality::PURPLE: return "zise";
	case EMQuality::ORANGE: return "chengse";
	// Every other quality shares this colour, so the figure always gets a valid one.
	default: return "lvse";
	}
}

NewExploreLayer2::NewExploreLayer2()
{
	addLayout("ExploreUIMain_New");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::research_tour),
	                                .guideKey = "ExploreUIMain+T_Btn_Back"});
	Unit::showIn(control("T_Panel_Energy"), engine::make<EnergyPanel>());
	showDuring("Text_Double", EMActivity::SEARCH_DOUBLE_REWARD);
	for (std::size_t place = 0; place < way.size(); ++place) {
		// Two numberings meet here. QUN is first on the way and gets label 1, but its text on the
		// map carries the number of the country itself.
		showLand(control(numbered("Panel_Explore/T_Image_Label_", static_cast<int>(place) + 1)), way[place].em_country);
		control(numbered("Text_Land_", way[place].em_country)).setText(way[place].name);
	}
	addButtons();
	// Has to be in place before the request at the end of the constructor, which has no success
	// handler of its own and leaves its reply to this listener.
	listen(InteractSearch::getInstance(), InteractSearch::SEARCH_QUERYSEARCHTEAMSIMPLEINFOSRESPONSE,
	       [this](const Event& reply) { showTours(reply); });
	follow({&User::searchNoticeNum}, [this] {
		const int count = InteractUser::getInstance().record().searchNoticeNum;
		control("T_Btn_4/Image_Mark").setVisible(count > 0);
		control("T_Btn_4/T_Text_Number").setText(std::to_string(count));
	});
	// Sets up the idle view before any tours are known.
	select(0);
	every(1, [this] { advance(); });
	ask(InteractSearch::getInstance().querySearchTeamSimpleInfos(), {.refusal = Refusal::Silence, .mustArrive = true});
}

void NewExploreLayer2::addButtons()
{
	InteractSearch& search = InteractSearch::getInstance();
	onRelease("T_Btn_1", [this] { startTour(); });
	onRelease("T_Btn_2", [this, &search] {
		ask(search.querySearchTeamListView(), [this](const Event& reply) {
			// With no tours of others, a tip takes the place of an empty list window.
			if (reply["teamList"].size() == 0) {
				return showCommonTip(LocaleGlobal::No_Other_Tour);
			}
			open("ExploreSearchListLayer", reply["teamList"]);
		});
	});
	onRelease("T_Btn_3", [this] { addChild(createScreen("ExploreTeamManageLayer"), 10); });
	onRelease("T_Btn_4", [this, &search] {
		ask(search.querySearchTeamReports(),
		    [this](const Event& reply) { open("ExploreSearchReportLayer", reply["reports"]); });
	});
	onRelease("Button_Prompt", [] { openWindow("FunctionDescriptionLayer", EMFunction::research_all); });
	onRelease("Btn_HideTeam", {}, [this] { showOthers(false); });
	onRelease("Btn_AccordingTame", {}, [this] { showOthers(true); });
	// Brings the two buttons into step with the field, so that only the one for hiding is visible
	// at first.
	showOthers(true);
	for (int slot = 1; slot <= PubDesignGlobal::SEARCH_TOUR_MAX_NUM; ++slot) {
		onRelease(numbered("CheckBox_Tame_", slot), [this, slot] { select(slot); });
	}
}

void NewExploreLayer2::startTour()
{
	// Stops here when the limit is reached, so the server isn't asked to prepare a tour that can't
	// be sent.
	if (InteractUser::getInstance().record().searchTourNum >= PubDesignGlobal::SEARCH_TOUR_MAX_NUM) {
		return TipsWndSingle::show({.text = std::string(LocaleGlobal::NOSEARCHTOURTIMES)});
	}
	// The start screen needs the teams and their marks from this reply. When that screen goes
	// away, it tells the server that the preparation is over.
	ask(InteractSearch::getInstance().userPreToSearchTour(), [this](const Event& reply) {
		open("ExploreStartLayer",
		     Value::record({{"searchTeams", reply["searchTeams"]}, {"teamTourMarks", reply["teamTourMarks"]}}));
	});
}

void NewExploreLayer2::open(std::string_view screen, const Value& argument)
{
	addChild(createScreen(screen, argument), 10);
}

// Also called when another window has asked for the tours, after a start or a claim.
void NewExploreLayer2::showTours(const Event& reply)
{
	// The figures are children of the roads, so clearing the list alone would leave the old carts
	// standing on the map.
	for (const Cart& cart : carts) {
		cart.figure->removeFromParent();
	}
	carts.clear();
	slots.clear();
	// One time for the whole list, so that all journeys are worked out from the same moment.
	const std::int64_t now = Utils::getServerTime();
	for (const Value& record : reply["myTeams"].items()) {
		const SearchTourSimpleVO tour(record);
		slots.push_back({tour.tourId, Journey::of(tour, now)});
		// The tour has just been added, so the size of the list is its number: the first tour
		// writes to T_Text_1.
		control(numbered("T_Text_", static_cast<int>(slots.size()))).setText(nameOf(tour));
		addCart(tour, slots.back().journey, static_cast<int>(slots.size()));
	}
	for (const Value& record : reply["otherTeams"].items()) {
		const SearchTourSimpleVO tour(record);
		addCart(tour, Journey::of(tour, now), 0);
	}
	// Clears the names that an earlier, longer list may have left. With two tours this begins at
	// 3.
	for (int slot = static_cast<int>(slots.size()) + 1; slot <= PubDesignGlobal::SEARCH_TOUR_MAX_NUM; ++slot) {
		control(numbered("T_Text_", slot)).setText("----");
	}
	// Sets the field directly, because select() would also open the result window if the first
	// tour were finished. Here that has to wait for a click.
	selected = slots.empty() ? 0 : 1;
	advance();
}

void NewExploreLayer2::addCart(const SearchTourSimpleVO& tour, const Journey& journey, int slot)
{
	constexpr double size = 0.5;
	const std::string_view kind = tour.high.flag() ? "ui_gaojimache" : "ui_chujimache";
	const auto figure = ZKUIDisplayAPI::createWithName(kind, colourOf(tour), true);
	figure->setScale(size);
	figure->setVisible(slot > 0 || othersAreShown);
	// The text shrinks with the figure it hangs on, so its size is divided by the scale: 17 / 0.5
	// = 34, which looks like 17 on the map. Tours of others get an empty name.
	const auto name = engine::make<engine::Text>(slot > 0 ? nameOf(tour) : "", 17 / size);
	name->setPosition({figure->contentSize().width / 2, figure->contentSize().height});
	name->setOutline();
	figure->addChild(name);
	// The lane is drawn once for each cart, so it keeps its place across the road when it passes
	// into another country.
	carts.push_back({journey, figure, engine::dice().real(), slot, name});
}

void NewExploreLayer2::showOthers(bool areShown)
{
	othersAreShown = areShown;
	control("Btn_HideTeam").setVisible(areShown);
	control("Btn_AccordingTame").setVisible(!areShown);
	for (const Cart& cart : carts) {
		// The player's own carts have a slot above 0 and stay visible whichever button is pressed.
		cart.figure->setVisible(cart.slot > 0 || areShown);
	}
}

void NewExploreLayer2::select(int slot)
{
	selected = slot;
	advance();
	// The tabs exist for free slots too, so the number can be higher than the count of tours. Such
	// a choice only shows the idle text, while a finished tour asks the server for its result.
	if (slot > 0 && slot <= std::ssize(slots) && slots[slot - 1].journey.isFinished(Utils::getServerTime())) {
		ask(InteractSearch::getInstance().querySearchTeamFinishInfo(slots[slot - 1].tourId),
		    [this](const Event& reply) { open("ExploreTourResultLayer", reply["info"]); });
	}
}

void NewExploreLayer2::showProgress()
{
	const std::int64_t now = Utils::getServerTime();
	for (int slot = 1; slot <= PubDesignGlobal::SEARCH_TOUR_MAX_NUM; ++slot) {
		const bool isTaken = slot <= std::ssize(slots);
		const int left = isTaken ? slots[slot - 1].journey.timeLeft(now) : 0;
		control(numbered("CheckBox_Tame_", slot)).setSelected(slot == selected);
		// The time left is also 0 for a free slot, so the mark needs both conditions.
		control(numbered("Image_Complete_", slot)).setVisible(isTaken && left == 0);
		control(numbered("T_Time_", slot)).setText(left > 0 ? Utils::formatTime(left).all() : "");
	}
	// Null if nothing is selected or the selected slot is free. The idle text then replaces both
	// progress panels.
	const Journey* const journey =
	    selected > 0 && selected <= std::ssize(slots) ? &slots[selected - 1].journey : nullptr;
	control("Text_Idle").setVisible(!journey);
	control("Panel_Explore").setVisible(journey && !journey->onlyCountry);
	control("Panel_ExploreRMB").setVisible(journey && journey->onlyCountry);
	if (journey) {
		// A journey with onlyCountry set has a panel of its own with a single label; one through
		// all countries uses the panel with four.
		const std::string panel = journey->onlyCountry ? "Panel_ExploreRMB" : "Panel_Explore";
		// The progress is a fraction, so 0.25 fills 25 percent of the bar.
		control(panel + "/T_loading_ProgressBar").setPercent(100 * journey->progress(now));
		showLand(control("Panel_ExploreRMB/T_Image_Label_1"), journey->onlyCountry);
	}
}

void NewExploreLayer2::advance()
{
	for (Cart& cart : carts) {
		move(cart);
	}
	showProgress();
}

// Puts the cart where it is now. It changes the road at the border of a country and leaves at the end of its tour.
void NewExploreLayer2::move(Cart& cart)
{
	const std::int64_t now = Utils::getServerTime();
	// A finished cart leaves the map but stays in the list until the next showTours(), so later
	// ticks come through here again.
	if (cart.journey.isFinished(now)) {
		return cart.figure->removeFromParent();
	}
	Widget& road = control(numbered("Panel_Tame_", cart.journey.country(now)));
	// True on the first call, when the figure has no parent, and again whenever the journey enters
	// another country.
	if (cart.figure->parent() != &road) {
		road.addChild(cart.figure);
	}
	const engine::Size room = road.contentSize();
	// Keeps the carts within a band from 30 to 60 percent of the road's height. On a height of
	// 100, lane 0.5 gives 45.
	const double y = room.height * (0.3 + 0.3 * cart.lane);
	cart.figure->setPosition({cart.journey.progress(now) * room.width, y});
	const bool isChosen = cart.slot > 0 && cart.slot == selected;
	cart.name->setVisible(isChosen);
	// Carts with a smaller y are drawn in front. On a height of 100, y 30 gives 70 and y 60 gives
	// 40, while the chosen cart gets 100 and covers both.
	cart.figure->setZ(static_cast<int>(isChosen ? room.height : room.height - y));
}

const ScreenEntry<NewExploreLayer2> entry("NewExploreLayer2");

} // namespace
