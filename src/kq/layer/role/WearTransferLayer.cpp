/*
 * Shows the worn accessory on the left and the better one on the right, takes the price in coins
 * and asks the server to swap them. Only the places of both are kept, not the accessories
 * themselves. After a successful answer, showResult() looks up what is now in these places, fills
 * the panels again and plays an effect, at whose end the confirming button appears.
 */
#include "kq/component/item/Accessory.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/WearDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/SoundManager.h"
#include "kq/util/Effects.h"
#include "vtk/em/EMWear.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

namespace {

// The lord puts on a better accessory from the bag, which takes over the extra properties of the old one.
class WearTransferLayer : public PopUp {
public:
	WearTransferLayer(const WearPtr& worn, const WearPtr& better);

private:
	void transfer();
	void showResult();

	// Where the two accessories were.
	const int em_wear;
	const int bagPlace;
	// Depends on the level that the better accessory requires, not on the worn one.
	const double price;
};

} // namespace

WearTransferLayer::WearTransferLayer(const WearPtr& worn, const WearPtr& better)
    : PopUp("PackageUI_Transfer", "Panel_Transfer", "T_Btn_Close"), em_wear(worn->wearDM->em_wear),
      bagPlace(better->packIndex), price(PubDesignGlobal::wear_transfer_prop_coin_cost(better->wearDM->requireLevel))
{
	fillAccessory(control("Panel_Info_L"), *worn);
	fillAccessory(control("Panel_Info_R"), *better);
	control("T_Rmb").setText(engine::numberText(price));
	onRelease("T_Btn_Transfer", ClickSound::None, [this] { transfer(); });
	onRelease("T_Btn_Yes", ClickSound::Close, [this] { Close(); });
}

void WearTransferLayer::transfer()
{
	// The request is sent only from the callback of the costs, so nothing is transferred before
	// the coins are covered.
	Costs().coin(price).cover(whileHere([this] {
		ask(InteractEquip::getInstance().transferWearProp(em_wear, bagPlace), [this](const Event&) { showResult(); });
	}));
}

// The accessories have changed places, but each stays on its side of the window.
void WearTransferLayer::showResult()
{
	const InteractUser& player = InteractUser::getInstance();
	SoundManager::getInstance().playEffect("ui_compose_item");
	SoundManager::getInstance().playEffect("ui_compose_success");
	// The old accessory now lies in the bag where the better one was, so the bag place leads to
	// the left panel and the worn kind to the right one.
	if (const auto old = player.getWears().find(bagPlace); old != player.getWears().end()) {
		fillAccessory(control("Panel_Info_L"), *old->second);
	}
	if (const WearPtr worn = player.getUsedWear(em_wear)) {
		fillAccessory(control("Panel_Info_R"), *worn);
	}
	// Hiding the button keeps the player from starting a second transfer with places that have
	// already been swapped.
	for (const char* const part : {"T_Btn_Transfer", "T_Panel_Rmb", "T_Panel_Arrow"}) {
		control(part).setVisible(false);
	}
	constexpr std::string_view end = "ui_effect";
	Utils::addEffect(control("T_Panel_Effect"), "ui_zhuanyi", "animation", false, true, end);
	// The effect is removed once it has ended. The arrow comes back, but the transfer button and
	// the price stay hidden.
	listen(end, [this] {
		control("T_Panel_Effect").removeAllChildren();
		control("T_Panel_Arrow").setVisible(true);
		control("T_Btn_Yes").setVisible(true);
	});
}

static const ScreenEntry<WearTransferLayer, WearPtr, WearPtr> entry(
    "WearTransferLayer", [] { return InteractUser::getInstance().getUsedWear(EMWear::ERHUAN); },
    [] { return InteractUser::getInstance().getUsedWear(EMWear::ERHUAN); });
