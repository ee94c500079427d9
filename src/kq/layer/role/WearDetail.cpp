/*
 * Fills one or two panels with accessories and, if one comes from the bag, offers what can be done
 * with it. The constructor hides the four action buttons, then offerActions() shows again those
 * that apply and binds them. Putting on and selling send a request from here, while washing and
 * transferring close this window and open another.
 */
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/Accessory.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/WearDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/SoundManager.h"
#include "kq/rules/Wears.h"
#include "kq/util/Effects.h"
#include "vtk/em/EMQuality.h"
#include "vtk/em/EMWear.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>

namespace {

// Shows an accessory that somebody wears, or one from the player's bag beside the one that his lord wears of this kind.
// Those from the bag can be put on, sold, or used to improve the other one.
class WearDetail : public PopUp {
public:
	// Any of both may be null. The level is that of the owner, if it isn't the player.
	WearDetail(WearPtr worn, WearPtr wear, int roleLevel);

private:
	void offerActions();
	void onTap(const std::string& button, std::function<void()> action);
	void changeWear();
	void askToSell();
	void sellWears();
	void improve(const std::string& screen);

	// Reads the accessory from the bag without a check, so it may be called only if there is one.
	// Its callers are bound in offerActions(), which runs only in that case.
	Costs requirement() const { return Costs().lordLevel(wear->wearDM->requireLevel); }

	const WearPtr worn;
	const WearPtr wear;
};

void glow(engine::Widget& button)
{
	Utils::addEffect(button, "ui_tongyonganniu", "animation", true);
}

} // namespace

WearDetail::WearDetail(WearPtr usedWear, WearPtr bagWear, int roleLevel)
    : PopUp("PackageUI_EquipTips", "Panel_EquipDetail", "T_Btn_Cancel", {ClickSound::Close, "WearDetail+T_Btn_Cancel"}),
      worn(std::move(usedWear)), wear(std::move(bagWear))
{
	engine::Widget& left = control("Panel_EquipDetail_L");
	engine::Widget& right = control("Panel_EquipDetail_R");
	for (const char* const button : {"T_Btn_Transfer", "T_Btn_Wash", "T_Btn_Equip", "T_Btn_Sell"}) {
		control(button).setVisible(false);
	}
	// The one from the bag goes first. If both are null, nothing is filled in.
	if (const WearPtr& shown = wear ? wear : worn) {
		fillAccessory(right, *shown, roleLevel);
	}
	if (worn && wear) {
		fillAccessory(left, *worn, roleLevel);
	} else {
		left.setVisible(false);
		// A single accessory needs no room for a neighbour, so its panel moves to half its x: from
		// 600 to 300.
		right.setPosition({right.position().x / 2, right.position().y});
	}
	if (wear) {
		offerActions();
	}
}

void WearDetail::offerActions()
{
	const Utils::WearUse use = Utils::useOfWear(*wear, worn);
	onTap("T_Btn_Equip", [this] { changeWear(); });
	onTap("T_Btn_Sell", [this] { askToSell(); });
	if (!worn) {
		return;
	}
	if (use == Utils::WearUse::PutOn) {
		glow(control("T_Btn_Equip"));
	}
	// The lower of the two qualities decides: if either accessory is below blue, neither washing
	// nor transferring is offered.
	if (std::min(worn->wearDM->quality, wear->wearDM->quality) >= EMQuality::BLUE) {
		onTap("T_Btn_Wash", [this] { improve("WearWashLayer"); });
		// Transferring also requires that the new accessory is worth putting on, whereas washing
		// is offered for any use.
		if (use == Utils::WearUse::PutOn) {
			onTap("T_Btn_Transfer", [this] { improve("WearTransferLayer"); });
		}
		if (use == Utils::WearUse::Wash) {
			glow(control("T_Btn_Wash"));
		}
	}
}

void WearDetail::onTap(const std::string& button, std::function<void()> action)
{
	control(button).setVisible(true);
	onRelease(button, {ClickSound::None, "PackageUI_EquipTips+" + button}, std::move(action));
}

void WearDetail::changeWear()
{
	if (requirement().cover()) {
		ask(InteractEquip::getInstance().changeWear(wear->packIndex),
		    {.onSuccess = [](const Event&) { SoundManager::getInstance().playEffect("tishi_chuandai_01"); },
		     .onEnd = [this] { Close(); }});
	}
}

void WearDetail::askToSell()
{
	const bool isPrecious = wear->wearDM->quality >= EMQuality::PURPLE;
	// While a guide is running, even a precious accessory is sold without a question, so no extra
	// dialog gets in the way of the guide.
	if (isPrecious && GuideHandler::getInstance().checkGuides().empty()) {
		TipsLayer::show({.text = LocaleGlobal::tip_sell_equip, .onOk = whileHere([this] { sellWears(); })});
	} else {
		sellWears();
	}
}

void WearDetail::sellWears()
{
	const auto showGain = [](const Event& reply) {
		SoundManager::getInstance().playEffect("ui_btn_buy");
		floatRewards(reply["rewards"]);
	};
	ask(InteractEquip::getInstance().sellWears(wear->packIndex), {.onSuccess = showGain, .onEnd = [this] { Close(); }});
}

// Washing and transferring have windows of their own, which take the place of this one.
void WearDetail::improve(const std::string& screen)
{
	// The window is closing when this runs, so everything needed later is copied into the closure
	// and nothing is read through this. If the lord's level is too low, no new window opens, but
	// this one is closed all the same.
	Close([screen, requirement = requirement(), worn = worn, wear = wear] {
		if (requirement.cover()) {
			openWindow(screen, worn, wear);
		}
	});
}

static const ScreenEntry<WearDetail, WearPtr, WearPtr, int> entry(
    "WearDetail", [] { return InteractUser::getInstance().getUsedWear(EMWear::ERHUAN); },
    [] { return InteractUser::getInstance().getUsedWear(EMWear::ERHUAN); });
