/*
 * Shows what one finished tour has met with and lets the player claim its rewards. The constructor
 * fills the window once from the record it is given and keeps nothing of it but the tour's id,
 * inside the button's handler. collect() sends that id, shows the rewards from the reply and asks
 * for the list of tours again, so that the map can follow.
 */
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/interact/InteractSearch.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/vo/ItemVO.h"
#include "vtk/em/EMCountry.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMSearchEventType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/CountryEvents.h"
#include "vtk/packed/EventSum.h"
#include "vtk/vo/SearchTourFinishStaticInfoVO.h"

#include "engine/Text.h"

#include <algorithm>
#include <iterator>
#include <vector>

using engine::Value;

namespace {

// What a caravan has met with on its way, and what it brings. The player takes that here.
class ExploreTourResultLayer : public PopUp {
public:
	explicit ExploreTourResultLayer(const Value& info);

private:
	void showEvents(const SearchTourFinishStaticInfoVO& tour);
	void collect(const Value& tourId);
};

// Ties a type of event to the text that shows its total. Entries are found by type, so their order
// in the table doesn't matter, but a type without an entry is not shown.
struct Sum {
	int em_searchEventType;
	const char* label;
};
constexpr Sum sums[] = {
    {EMSearchEventType::FATE_EVENT, "T_Text_Money_1"},
    {EMSearchEventType::HELP_REFUGEE_EVENT, "T_Text_Earrings_1"},
    {EMSearchEventType::MEET_GOOD_DAY_EVENT, "T_Text_Goodwill_1"},
    {EMSearchEventType::MEET_ROB_EVENT, "T_Text_Money_2"},
    {EMSearchEventType::MEET_DISASTER_EVENT, "T_Text_Money_3"},
    {EMSearchEventType::MEET_COLD_EVENT, "T_Text_Goodwill_2"},
};

std::string lossText(const SearchTourFinishStaticInfoVO& tour)
{
	std::string text;
	// Leaves out amounts of 0 and puts a comma only before a second part. With coins and favour
	// lost there are two parts, with favour alone there is one and no comma.
	const auto add = [&text](std::string_view what, const Value& amount) {
		if (amount.number() != 0) {
			text += (text.empty() ? "" : ",") + std::string(what) + "*" + engine::numberText(amount.number());
		}
	};
	add(LocaleGlobal::Coins, tour.robLoseCoins);
	add(LocaleGlobal::Beauty_Favor, tour.robLoseFavor);
	return text.empty() ? std::string(LocaleGlobal::none) : text;
}

ExploreTourResultLayer::ExploreTourResultLayer(const Value& info)
    : PopUp("EnchantressUI_ExploreResults", "Panel_ExploreResults", "T_Btn_Cancel")
{
	const SearchTourFinishStaticInfoVO tour(info);
	// The pointer is null if the player has no such beauty, and the name then stays empty.
	const BeautyPtr beauty = InteractUser::getInstance().getLevelBeautyDMById(tour.beautyId.toInt());
	control("T_Text_Name").setText(beauty ? beauty->beautyDM->name : "");
	showEvents(tour);
	control("T_Text_Rob").setText(engine::numberText(tour.robTimes.number()));
	control("T_Text_Loss").setText(lossText(tour));
	const std::vector<ItemVO> rewards = Rewards::decode(tour.rewards);
	// Only the first reward is shown as a number here, or "0" if there is none.
	control("T_Text_Money_4").setText(rewards.empty() ? "0" : std::to_string(rewards.front().count));
	control("T_Text_Goodwill_3").setText(engine::numberText(tour.tourGetFavor.number()));
	control("T_Text_Obtain_3").setText(LocaleGlobal::Ramdom_Rewards);
	// The id is copied into the handler because the tour object ends with the constructor.
	onRelease("T_Btn_Revenge", [this, tourId = tour.tourId] { collect(tourId); });
}

// The countries stand in the order of the journey, which begins in the last one.
void ExploreTourResultLayer::showEvents(const SearchTourFinishStaticInfoVO& tour)
{
	// Turns the order of the countries around: with QUN as 4, QUN gets place 1, WU 2, SHU 3 and
	// WEI 4. The names and the event counts both use it, so they stay on the same row.
	const auto place = [](int em_country) { return std::to_string(EMCountry::QUN + 1 - em_country); };
	for (const int country : {EMCountry::QUN, EMCountry::WU, EMCountry::SHU, EMCountry::WEI}) {
		control("Text_Land_" + place(country)).setText(LocaleGlobal::getSearchAreaName(country));
	}
	for (const packed::CountryEvents& events : unpack<packed::CountryEvents>(tour.eventAreaStatic)) {
		// A country outside the enumeration would lead to a text that the layout doesn't have. One
		// that is missing from the list keeps the text it has in the layout.
		if (EMCountry::constains(events.em_country)) {
			control("T_Text_Event_" + place(events.em_country)).setText(std::to_string(events.count));
		}
	}
	for (const packed::EventSum& events : unpack<packed::EventSum>(tour.eventTypeStatic)) {
		const auto* const sum = std::ranges::find(sums, events.em_searchEventType, &Sum::em_searchEventType);
		if (sum != std::end(sums)) {
			// Relies on the numbering of the types: gains go up to MEET_GOOD_DAY_EVENT and losses
			// lie above it, so a new type has to be numbered on the right side.
			const bool isGain = events.em_searchEventType <= EMSearchEventType::MEET_GOOD_DAY_EVENT;
			// The sign comes from the type and not from the amount: 300 for MEET_GOOD_DAY_EVENT
			// becomes "+300". A total of 0 stays a plain "0".
			const char* const sign = events.amount == 0 ? "" : isGain ? "+" : "-";
			control(sum->label).setText(sign + std::to_string(events.amount));
		}
	}
}

void ExploreTourResultLayer::collect(const Value& tourId)
{
	ask(InteractSearch::getInstance().finishSearchTour(tourId),
	    {.onSuccess =
	         [this](const Event& reply) {
		         // Takes the rewards from the reply and not from the record the window was opened
		         // with, so the player sees what the server has given.
		         floatRewards(reply["rewards"]);
		         // Keeps the tour from being claimed again while the window stays open. It waits
		         // for the success, so after a refusal the button is still there.
		         control("T_Btn_Revenge").setVisible(false);
		         // The map hears the reply.
		         InteractSearch::getInstance().querySearchTeamSimpleInfos().send();
	         },
	     .changes = &User::coin});
}

// Sample data in the shape the constructor reads. WU and two of the types in the table are absent,
// so their texts stay as the layout has them.
const ScreenEntry<ExploreTourResultLayer, Value> entry("ExploreTourResultLayer", [] {
	const std::vector<packed::CountryEvents> countries{{EMCountry::WEI, 2}, {EMCountry::SHU, 3}, {EMCountry::QUN, 2}};
	const std::vector<packed::EventSum> events{{EMSearchEventType::FATE_EVENT, 8400},
	                                           {EMSearchEventType::HELP_REFUGEE_EVENT, 2},
	                                           {EMSearchEventType::MEET_GOOD_DAY_EVENT, 300},
	                                           {EMSearchEventType::MEET_ROB_EVENT, 3000}};
	const std::vector<packed::Item> rewards{{.em_properties = EMProperties::COIN, .count = 56400}};
	return Value::record({{"tourId", 1},
	                      {"beautyId", 1},
	                      {"eventAreaStatic", pack(countries)},
	                      {"eventTypeStatic", pack(events)},
	                      {"robTimes", 2},
	                      {"robLoseCoins", 9000},
	                      {"robLoseFavor", 10},
	                      {"rewards", pack(rewards)},
	                      {"tourGetFavor", 440}});
});

} // namespace
