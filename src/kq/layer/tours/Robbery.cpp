/*
 * Robs the caravan of another player and shows what came of it. robCaravan() checks the energy,
 * sends the request and returns; the result window opens later, when the reply arrives.
 */
#include "kq/layer/tours/Robbery.h"

#include "kq/component/frame/EnergyPanel.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/LevelDM.h"
#include "kq/interact/InteractSearch.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/AskFor.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Tours.h"

using engine::Value;

namespace {

// What a robbery has brought.
class ExploreRobResultLayer : public PopUp {
public:
	ExploreRobResultLayer(bool robSuccess, const Value& rewards);
};

ExploreRobResultLayer::ExploreRobResultLayer(bool robSuccess, const Value& rewards)
    : PopUp("ExploreUIMain_Results", "Panel_Results", "T_Btn_Begin")
{
	control("Panel_Successful").setVisible(robSuccess);
	control("Panel_Failure").setVisible(!robSuccess);
	std::vector<ItemVO> loot = Rewards::decode(rewards);
	// The first reward is shown as a plain number and taken out of the list, so it doesn't appear
	// again among the items. Three rewards give one number and two items.
	if (robSuccess && !loot.empty()) {
		control("T_Text_Number").setText(std::to_string(loot.front().count));
		loot.erase(loot.begin());
		showItems(control("T_Panel_Items"), loot, {.canclick = false});
	}
}

const ScreenEntry<ExploreRobResultLayer, bool, Value> entry("ExploreRobResultLayer", true, [] {
	return pack(Rewards::decode(PubModel::getInstance().getLevel(1)->drops));
});

} // namespace

void robCaravan(engine::Node& screen, const Value& tour)
{
	// The energy needed depends on whether the tour is a high one. Having exactly that much is
	// enough.
	if (InteractUser::getInstance().record().energy < energyOfRobbery(tour["high"].flag())) {
		return OpenRestoreTouch(screen);
	}
	// The callback holds the screen by reference, so the screen must still exist when it runs.
	askFor(screen, InteractSearch::getInstance().robSearchTeam(tour["userId"], tour["tourId"]),
	       {.onSuccess = [&screen](const Event& reply) {
		       screen.addChild(createScreen("ExploreRobResultLayer", reply["robSuccess"], reply["rewards"]), 10);
	       }});
}
