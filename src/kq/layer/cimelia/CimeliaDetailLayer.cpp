/*
 * Shows a card for one treasure and runs at most one of the actions that the caller hands over.
 * The constructor fills the texts through describe(), whose numbers come from growthOf(), and then
 * offer() hides or wires each button. A wired button closes the card with its action. Picking up
 * first asks isCimeliaBagFull(), which the melting pools use as well and which shows a tip itself
 * when the answer is yes.
 */
#include "kq/layer/cimelia/CimeliaDetailLayer.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/cimelia/Devouring.h"
#include "kq/model/PubModel.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

using Design = PubDesignGlobal;

namespace {

// The card of a treasure: its level, its experience and what it raises.
class CimeliaDetailLayer : public PopUp {
public:
	explicit CimeliaDetailLayer(const CimeliaPtr& cimelia) : CimeliaDetailLayer(cimelia, {}) {}
	CimeliaDetailLayer(CimeliaPtr cimelia, const CimeliaActions& actions);

private:
	void describe();
	void offer(const std::string& button, const std::function<void()>& action);

	const CimeliaPtr cimelia;
};

CimeliaDetailLayer::CimeliaDetailLayer(CimeliaPtr shown, const CimeliaActions& actions)
    : PopUp("CimeliaUI_Tips", "Panel_Cimelia", "T_Btn_Cancel", {ClickSound::Close, "CimeliaUI_Tips+T_Btn_Cancel"}),
      cimelia(std::move(shown))
{
	name = "CimeliaDetailLayer";
	// Without a treasure the texts stay as the layout has them, since describe() reads the
	// treasure without checking it.
	if (cimelia) {
		describe();
	}
	control("T_Text_Equip").setVisible(!actions.takeOff);
	control("T_Text_Unsnatch").setVisible(actions.takeOff != nullptr);
	// Equipping and taking off share one button, and the two texts above tell which it is. If both
	// functions are given, taking off wins.
	offer("T_Btn_Equip", actions.takeOff ? actions.takeOff : actions.equip);
	offer("T_Btn_Devour", actions.devour);
	offer("T_Btn_Pic", actions.pickUp);
	// The source text takes the place of the buttons, so it appears just when the caller passes no
	// action, as the exchange of fragments does.
	control("Text_Source").setVisible(!actions.equip && !actions.takeOff && !actions.devour && !actions.pickUp);
}

void CimeliaDetailLayer::describe()
{
	const engine::Color color = Utils::getColorByquality(cimelia->quality);
	showItem(control("T_Panel_Item"),
	         ItemVO({.em_properties = EMProperties::CIMELIA, .id = cimelia->id, .exp = cimelia->exp}),
	         {.canclick = false});
	control("T_Text_Name").setText(cimelia->cimeliaDM->name);
	control("T_Text_Name").setTextColor(color);

	// With nothing eaten, growthOf() gives the present state: the next level equals the level, and
	// the experience counts within it.
	const Growth growth = growthOf(*cimelia, {});
	// These two kinds have a panel of their own, which tells a fixed amount of experience or coin
	// from cimeliaDM->exp. The property texts below are for the other kinds, hence the early
	// return.
	const bool isSpecial = cimelia->id == Design::CIMELIA_EXP_ID || cimelia->id == Design::CIMELIA_JUNK_ID;
	control("T_Value_Level").setText(std::to_string(growth.level) + "/" + std::to_string(Design::MAX_CIMELIA_LEVEL));
	control("T_Value_EXP").setText(growth.expText());
	control("T_Panel_CommonCimelia").setVisible(!isSpecial);
	control("T_Panel_EXPCimelia").setVisible(isSpecial);
	if (isSpecial) {
		const int amount = cimelia->cimeliaDM->exp;
		control("T_Panel_EXPCimelia/T_Value_Property")
		    .setText(cimelia->id == Design::CIMELIA_EXP_ID ? LocaleGlobal::cimeliaExpDisc(amount)
		                                                   : LocaleGlobal::cimeliaCoinDisc(amount));
		return;
	}
	control("T_Text_Property").setText(growth.property);
	control("T_Text_Property").setTextColor(color);
	// Both panels have a T_Value_Property, so the path must name the panel.
	control("T_Panel_CommonCimelia/T_Value_Property").setText(growth.value);
	control("T_Panel_CommonCimelia/T_Value_Property").setTextColor(color);
}

void CimeliaDetailLayer::offer(const std::string& button, const std::function<void()>& action)
{
	control(button).setVisible(action != nullptr);
	if (action) {
		onRelease(button, {ClickSound::Button, "CimeliaUI_Tips+" + button}, [this, action, button] {
			// The player makes room and comes back to the card.
			const bool needsRoom = button == "T_Btn_Pic" && cimelia->id != Design::CIMELIA_JUNK_ID;
			// The order matters: isCimeliaBagFull() shows a tip when the bag is full, so it may
			// run only if room is needed. Equipping, devouring and picking up junk skip it.
			if (!needsRoom || !isCimeliaBagFull()) {
				Close(action);
			}
		});
	}
}

const ScreenEntry<CimeliaDetailLayer, CimeliaPtr> entry("CimeliaDetailLayer", [] {
	return std::make_shared<LevelCimeliaDM>(PubModel::getInstance().getCimelia(1), 0, 500);
});

} // namespace

void showCimelia(const CimeliaPtr& cimelia, const CimeliaActions& actions)
{
	windows::openOnly(engine::make<CimeliaDetailLayer>(cimelia, actions), windows::Card);
}

bool isCimeliaBagFull()
{
	const InteractUser& player = InteractUser::getInstance();
	// With a cimeliaPackNum of 20, 19 treasures leave room and 20 don't. A count above the limit
	// is full too.
	const bool isFull = player.getCimeliasCount() >= player.record().cimeliaPackNum;
	if (isFull) {
		showCommonTip(LocaleGlobal::cimeliaPackageFull);
	}
	return isFull;
}
