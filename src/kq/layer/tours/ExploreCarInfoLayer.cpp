/*
 * Shows another player's caravans in four tabs and starts a robbery of the selected one. The
 * constructor names the tabs and hands their callbacks to Tabs; show() then fills the cards and
 * the fight values for a number. The records stay packed in teams and are decoded again for each
 * tab that is shown.
 */
#include "kq/component/frame/Tabs.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/layer/tours/Robbery.h"
#include "kq/layer/tours/TourTeam.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Lords.h"
#include "kq/vo/LineUp.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/TravellingBeauty.h"

#include "engine/Text.h"

#include <vector>

using engine::Value;

namespace {

constexpr int mostCaravans = 4;
// For beauties, and for the heroes of each lord.
constexpr std::size_t placeCount = 3;

// The caravans of another player: who travels in them, and who defends them. The player can rob the one he looks at.
class ExploreCarInfoLayer : public PopUp {
public:
	explicit ExploreCarInfoLayer(const Value& teams);

private:
	void show(int number);

	const Value teams;
	Tabs tabs;
};

std::vector<BeautyPtr> beautiesOf(const Value& caravan)
{
	std::vector<BeautyPtr> beauties;
	for (const packed::TravellingBeauty& each : unpack<packed::TravellingBeauty>(caravan["beautys"])) {
		// A beauty without a row in PubModel is left out, so the result can be shorter than the
		// caravan's list, or empty.
		if (const auto row = PubModel::getInstance().getBeauty(each.id)) {
			const packed::Beauty record{.id = each.id, .em_heroQuality = each.em_heroQuality, .called = 1};
			beauties.push_back(std::make_shared<LevelBeautyDM>(row, each.id, record));
		}
	}
	return beauties;
}

std::vector<engine::NodePtr> cardsOf(const Value& heroes)
{
	std::vector<engine::NodePtr> cards;
	for (const HeroPtr& hero : lords::decodeLineUp(heroes, {}).mainHeroes()) {
		cards.push_back(LevelHeroDMUnit::create(*hero, 0));
	}
	// Brings the list to exactly three entries. Two heroes give two cards and a null pointer, and
	// a fourth hero would be dropped.
	cards.resize(placeCount);
	return cards;
}

ExploreCarInfoLayer::ExploreCarInfoLayer(const Value& teams)
    : PopUp("ExploreUIMain_LookTeam", "Panel_LookTeam", "T_Btn_Cancel"), teams(teams)
{
	std::vector<Tab> caravans;
	// All four tabs are made, even if the player has fewer caravans on the road.
	for (int number = 1; number <= mostCaravans; ++number) {
		const std::vector<BeautyPtr> beauties = beautiesOf(teams[number]);
		// The first beauty gives the tab its name. The dashes stand for a caravan that is absent
		// or has no known beauty, and the check keeps beauties[0] from being read on an empty
		// list.
		control("T_Text_" + std::to_string(number)).setText(beauties.empty() ? "----" : beauties[0]->beautyDM->name);
		caravans.push_back({.button = "CheckBox_Tame_" + std::to_string(number),
		                    .show = [this, number] { show(number); },
		                    .sound = ClickSound::Button});
	}
	tabs.init(*this, std::move(caravans));
	// The selection is read at the time of the tap. The member must be named through this, because
	// the plain name means the constructor's parameter.
	onRelease("T_Btn_Begin", [this] { robCaravan(*this, this->teams[tabs.selected()]); });
}

void ExploreCarInfoLayer::show(int number)
{
	const Value& caravan = teams[number];
	std::vector<engine::NodePtr> beauties;
	for (const BeautyPtr& beauty : beautiesOf(caravan)) {
		beauties.push_back(LevelBeautyDMUnit::create(*beauty));
	}
	// Filled up to three as in cardsOf(), so that showCards() gets an entry for each place, also
	// for those that the tab before had filled.
	beauties.resize(placeCount);
	showCards(*this, "T_Panel_HeroContainer_", 1, beauties);
	// The containers are numbered through all three groups. With three places each, beauties take
	// 1 to 3, the main heroes 4 to 6 and the friend's heroes 7 to 9.
	showCards(*this, "T_Panel_HeroContainer_", 4, cardsOf(caravan["mainHeros"]));
	showCards(*this, "T_Panel_HeroContainer_", 7, cardsOf(caravan["friendMainHeros"]));
	control("T_Text_Power_1").setText(engine::numberText(caravan["myFightValue"].number()));
	control("T_Text_Power_3").setText(engine::numberText(caravan["friendFightValue"].number()));
	// The tab of an absent caravan can be opened, but there is nothing to rob in it.
	control("T_Btn_Begin").setEnabled(!caravan.isNone());
}

// The function builds a sample argument for the screen. It holds a single caravan for the four
// tabs, and both line-ups are the player's own heroes, already in the form that cardsOf() decodes.
const ScreenEntry<ExploreCarInfoLayer, Value> entry("ExploreCarInfoLayer", [] {
	const User& player = InteractUser::getInstance().record();
	const std::vector<packed::TravellingBeauty> beauties{{1, 3}, {3, 4}};
	return Value::list({Value::record({{"tourId", 1},
	                                   {"userId", 1},
	                                   {"high", true},
	                                   {"myFightValue", 84000},
	                                   {"beautys", pack(beauties)},
	                                   {"mainHeros", player.usedHeroes},
	                                   {"friendFightValue", 61000},
	                                   {"friendMainHeros", player.usedHeroes}})});
});

} // namespace
