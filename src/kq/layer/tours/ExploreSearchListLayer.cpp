/*
 * Lists other players' caravans, from which the player can open the owner's card, look at his
 * teams or rob one. The rows are drawn from the records in tours, which load() replaces after each
 * robbery response. Taps act on the record that the row was drawn with.
 */
#include "kq/component/hero/PlayerCard.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractSearch.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/layer/tours/Robbery.h"
#include "kq/util/Labels.h"
#include "vtk/em/EMSearchTeamStatus.h"

#include "engine/Lists.h"
#include "engine/Text.h"

using engine::Value;
using engine::Widget;

namespace {

// The caravans of other players that are on the road. The player looks at them more closely, or robs them at once.
class ExploreSearchListLayer : public PopUp {
public:
	explicit ExploreSearchListLayer(const Value& tours);

private:
	void load();
	void showTour(Widget& row, const Value& tour);
	void inspect(const Value& userId);

	Value tours; // records SearchTourListVO
	ScrollViewAsync list;
};

ExploreSearchListLayer::ExploreSearchListLayer(const Value& tours)
    : PopUp("EnchantressUI_Travel", "Panel_Travel", "T_Btn_Cancel"), tours(tours)
{
	// The callback reads the member each time a row is drawn, so a list that has been replaced by
	// load() needs no new callback.
	list.fill(control<engine::ScrollView>("ScrollView_Liking"),
	          {static_cast<int>(tours.size()), "EnchantressUI_Column", "Panel_12",
	           [this](Widget& row, int key) { showTour(row, this->tours[key]); }},
	          1, {.spaceY = 6});
	listen(InteractSearch::getInstance(), InteractSearch::SEARCH_ROBSEARCHTEAMRESPONSE, [this] { load(); });
}

// After an attack, the caravan is protected for a while. If the attack was refused, it has arrived or is protected
// already.
void ExploreSearchListLayer::load()
{
	const auto show = [this](const Event& reply) {
		// The records must be replaced before the rows are updated, because showTour() is fed from
		// them.
		tours = reply["teamList"];
		list.updateUnits(static_cast<int>(tours.size()));
	};
	// Only a successful reply changes anything. After a refusal the old rows stay, without a
	// message to the player.
	ask(InteractSearch::getInstance().querySearchTeamListView(),
	    {.onSuccess = show, .refusal = Refusal::Silence, .showsSpinner = false});
}

void ExploreSearchListLayer::showTour(Widget& row, const Value& tour)
{
	const auto part = [&row](std::string_view name) -> Widget& { return engine::control(row, name); };
	const std::string name = tour["userName"].text();
	part("T_Text_Name").setText(name);
	Utils::addUnderLine(part("T_Text_Name"), name);
	part("T_Text_Power").setText(engine::numberText(tour["fightValue"].number()));
	part("Image_High").setVisible(tour["high"].flag());
	// The handlers hold a value of their own instead of a reference into tours, which may be
	// replaced while the row is still on the screen.
	onRelease(part("Panel_Text"), [this, tour] { showPlayerCard(*this, tour["userId"]); });
	onRelease(part("T_Btn_View"), [this, tour] { inspect(tour["userId"]); });

	const Value& status = tour["attackType"];
	// Robbing is possible in this one state. In all others the button stays in its place but is
	// disabled, and two of them also show a sign of their own: T_Btn_AvoidWar or T_Text_Protect.
	const bool canBeRobbed = status == EMSearchTeamStatus::NO_STATUS;
	part("T_Btn_AvoidWar").setVisible(status == EMSearchTeamStatus::ATTACK_OFF_STATUS);
	part("T_Text_Protect").setVisible(status == EMSearchTeamStatus::PROTECT_STATUS);
	part("T_Btn_Rob").setEnabled(canBeRobbed);
	onRelease(part("T_Btn_Rob"), [this, tour] { robCaravan(*this, tour); });
}

void ExploreSearchListLayer::inspect(const Value& userId)
{
	// The detail screen is made only when the teams have arrived, so a failed request leaves the
	// list as it was.
	ask(InteractSearch::getInstance().queryUserDetailSearchTeams(userId),
	    [this](const Event& reply) { addChild(createScreen("ExploreCarInfoLayer", reply["teams"]), 10); });
}

const ScreenEntry<ExploreSearchListLayer, Value> entry("ExploreSearchListLayer", [] {
	Value tours = Value::list();
	for (const char* const name : {"赵子龙", "夏侯元让", "诸葛月英", "马孟起"}) {
		// The size before the append serves as the number, so it runs from 0 to 3. The fight
		// values become 40000, 53000, 66000 and 79000, the attack types 0, 1, 2 and 0, and only
		// the second row is marked as high.
		const auto number = static_cast<int>(tours.size());
		tours.append(Value::record({{"tourId", number},
		                            {"userId", number},
		                            {"userName", name},
		                            {"high", number == 1},
		                            {"fightValue", 40000 + 13000 * number},
		                            {"attackType", number % 3}}));
	}
	return tours;
});

} // namespace
