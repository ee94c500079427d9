#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/Accessory.h"
#include "kq/component/item/Costs.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/BattleChange.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/SoundManager.h"
#include "vtk/em/EMWear.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Extra.h"
#include "vtk/pub/PubDesignGlobal.h"

namespace {

// Shows what washing has brought. The player keeps the new property, or pays to get the old one back.
class WashCompleteLayer : public PopUp {
public:
	// The accessories as they were before, and the places of the old and the new property in them.
	WashCompleteLayer(const WearPtr& worn, int place, const WearPtr& source, int drawn);

private:
	void restore();
};

packed::Extra extraOf(const WashedWearDM& wear, int place)
{
	const auto index = static_cast<std::size_t>(place - 1);
	return index < wear.extras.size() ? wear.extras[index] : packed::Extra();
}

} // namespace

WashCompleteLayer::WashCompleteLayer(const WearPtr& worn, int place, const WearPtr& source, int drawn)
    : PopUp("PackageUI_WashFinishTips", "Panel_WashFinish")
{
	const packed::Extra old = extraOf(*worn, place);
	showExtraProperty(control("T_OldNumber"), *worn, old);
	showExtraProperty(control("T_NewNumber"), *source, extraOf(*source, drawn));
	control("T_RmbNumber").setText(std::to_string(PubDesignGlobal::MONEY_RECOVER_WEAR_WASH));
	// An empty place has nothing to get back.
	control("Panel_Rmb").setVisible(old.value > 0);
	control("T_Btn_Back").setEnabled(old.value > 0);
	onRelease("T_Btn_Back", [this] { restore(); });
	onRelease("T_Btn_Yes", {ClickSound::Button, "PackageUI_WashFinishTips+T_Btn_Yes"},
	          [this] { Close([] { BattleChange::getInstance().DoRunAction(); }); });
	// The player may still take the old property back.
	BattleChange::getInstance().hideWhile(life());
	GuideHandler::getInstance().dispatchEvent(
	    {GuideHandler::EVENT_ANIMATION_OVER, {{"animation", "PackageUI_Train+ui_xilian"}}});
}

void WashCompleteLayer::restore()
{
	Costs().money(PubDesignGlobal::MONEY_RECOVER_WEAR_WASH).cover(whileHere([this] {
		ask(InteractEquip::getInstance().decideLastWashWear(true), [this](const Event&) {
			SoundManager::getInstance().playEffect("ui_compose_success");
			showCommonTip(LocaleGlobal::tip_last_property);
			Close();
		});
	}));
}

static const ScreenEntry<WashCompleteLayer, WearPtr, int, WearPtr, int> entry(
    "WashCompleteLayer", [] { return InteractUser::getInstance().getUsedWear(EMWear::ERHUAN); }, 2,
    [] { return InteractUser::getInstance().getUsedWear(EMWear::ERHUAN); }, 1);
