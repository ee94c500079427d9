/*
 * Shows the player's treasures and lets him wear, take off or devour them. Taps open a card whose
 * actions lead to `putOn`, `takeOff` or the devouring window. `putOn` and `takeOff` only send a
 * request and don't touch the display; bag and slots are redrawn by the two `follow` calls when
 * the user's data change. Slots count from 1 throughout, and 0 stands for no slot.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Windows.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/CimeliaSlots.h"
#include "kq/interact/InteractCimelia.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/cimelia/CimeliaDetailLayer.h"
#include "kq/layer/cimelia/CimeliaGrid.h"
#include "kq/layer/cimelia/Devouring.h"
#include "kq/model/hub/Colors.h"
#include "kq/rules/Treasures.h"
#include "kq/util/Effects.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>
#include <string>

namespace {

// The treasures in the bag, and the eight slots for those that the lord wears.
class CimeliaBaokuLayer : public Layer {
public:
	CimeliaBaokuLayer();

private:
	void showSlots();
	void showSlot(int slot);
	void openBagCard(const CimeliaPtr& cimelia);
	void openWornCard(const CimeliaPtr& cimelia);
	void putOn(const CimeliaPtr& cimelia);
	void takeOff(int slot);

	CimeliaGrid bag;
};

bool isOpen(int slot)
{
	// Slot 1 has its level at index 0 of the table, hence the subtraction. The slot must not be 0.
	return InteractUser::getInstance().record().level >= cimeliaSlotLevels[slot - 1];
}

// The lowest open slot without a treasure, or 0.
int freeSlot()
{
	const auto worn = InteractUser::getInstance().getUsedCimelias();
	for (int slot = 1; slot <= std::ssize(cimeliaSlotLevels); ++slot) {
		// With slots 1 and 3 filled and the first five open, the result is 2. Locked slots are
		// passed over even though they are empty.
		if (isOpen(slot) && !cimeliaAt(worn, slot)) {
			return slot;
		}
	}
	return 0;
}

CimeliaBaokuLayer::CimeliaBaokuLayer()
{
	addLayout("CimeliaUI_Treasury");
	bag.init(control<engine::ScrollView>("T_ItemContainer"),
	         {.places = PubDesignGlobal::MAX_CIMELIA_PACK_NUM,
	          .onTap = [this](const CimeliaPtr& cimelia) { openBagCard(cimelia); },
	          .guideKey = "CimeliaUI_Treasury+T_Btn_ItemBox+"});
	// The list of treasures to devour is read at the tap, so it matches the bag at that moment and
	// not when the window opened.
	onRelease("T_Btn_Devour", {ClickSound::Button, "CimeliaUI_Treasury+T_Btn_Devour"}, [this] {
		devourAll(*this, InteractUser::getInstance().getCimeliasCanDevour(),
		          InteractCimelia::getInstance().autoEatCimelias());
	});
	follow({&User::cimelias}, [this] { bag.show(InteractUser::getInstance().getCimelias()); });
	// The level is followed too, because reaching a new one can open a slot without any change to
	// the worn treasures.
	follow({&User::usedCimelias, &User::level}, [this] { showSlots(); });
}

void CimeliaBaokuLayer::showSlots()
{
	for (int slot = 1; slot <= std::ssize(cimeliaSlotLevels); ++slot) {
		showSlot(slot);
	}
}

void CimeliaBaokuLayer::showSlot(int slot)
{
	const std::string number = std::to_string(slot);
	const CimeliaPtr worn = cimeliaAt(InteractUser::getInstance().getUsedCimelias(), slot);
	const bool isLocked = !isOpen(slot);
	control("T_Panel_Lock_" + number).setVisible(isLocked);
	control("T_Text_UnlockLevel_" + number).setText(LocaleGlobal::levelUnlock(cimeliaSlotLevels[slot - 1]));
	control("T_Panel_Item_" + number).setVisible(!isLocked);
	fillCimeliaCell(control("Panel_Icon_" + number), worn);

	engine::Widget& name = control("T_Item_Name_" + number);
	name.setText(worn ? worn->cimeliaDM->name : LocaleGlobal::EQUIPABLE);
	name.setTextColor(worn ? Utils::getColorByquality(worn->quality) : Colors::ColorGreen);
	// Growth is worked out only for a worn treasure, as an empty slot has nothing to dereference.
	const Growth growth = worn ? growthOf(*worn, {}) : Growth();
	control("T_Item_Property_" + number).setText(worn ? growth.property + growth.value : "点击宝物装上");

	engine::Widget& button = control("T_Btn_ItemBox_" + number);
	if (worn) {
		onRelease(button, [this, worn] { openWornCard(worn); });
	}
	// An empty slot sets no handler above. Switching touch off also silences one left from a
	// treasure worn there before.
	button.setTouchEnabled(worn != nullptr);
	Utils::setDimmed(button, isLocked);
}

void CimeliaBaokuLayer::openBagCard(const CimeliaPtr& cimelia)
{
	// The window's last argument tells where the treasure is: false for the bag, true in
	// `openWornCard` for a slot.
	CimeliaActions actions{.devour = whileHere([cimelia] { openWindow("CimeliaTunshiLayer", cimelia, false); })};
	// Others can only be devoured.
	if (cimelia->cimeliaDM->properties) {
		actions.equip = whileHere([this, cimelia] { putOn(cimelia); });
	}
	showCimelia(cimelia, actions);
}

void CimeliaBaokuLayer::openWornCard(const CimeliaPtr& cimelia)
{
	// The index of a worn treasure is its slot, whereas in `putOn` the index is a place in the
	// bag. The slot is copied now, for use when the card's button is tapped.
	showCimelia(cimelia, {.takeOff = whileHere([this, slot = cimelia->index] { takeOff(slot); }),
	                      .devour = whileHere([cimelia] { openWindow("CimeliaTunshiLayer", cimelia, true); })});
}

void CimeliaBaokuLayer::putOn(const CimeliaPtr& cimelia)
{
	const auto worn = InteractUser::getInstance().getUsedCimelias();
	const auto property = [](const CimeliaPtr& treasure) { return treasureProperty(*treasure->cimeliaDM); };
	// No two worn treasures may share a property. This is tested before looking for a slot, so a
	// player with full slots and a matching property is told of this rule and not of the lack of
	// room.
	if (std::ranges::find(worn, property(cimelia), property) != worn.end()) {
		// The text for the server's own error is reused, without asking the server.
		showCommonTip(LocaleEMError::label(EMError::CIMELIA_USING_RULE));
	} else if (const int slot = freeSlot()) {
		ask(InteractCimelia::getInstance().useCilima(cimelia->index, slot), nullptr, Refusal::Silence);
	} else {
		showCommonTip(LocaleGlobal::cimeliaUsedFull);
	}
}

void CimeliaBaokuLayer::takeOff(int slot)
{
	// A treasure taken off needs a place in the bag, so no request is sent while the bag is full.
	if (!isCimeliaBagFull()) {
		ask(InteractCimelia::getInstance().takeOffCilima(slot), nullptr, Refusal::Silence);
	}
}

const ScreenEntry<CimeliaBaokuLayer> entry("CimeliaBaokuLayer");

} // namespace
