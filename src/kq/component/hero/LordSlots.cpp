/*
 * Shows a lord's accessories and equipment in the numbered slots of a screen. Both functions first
 * reset a slot through emptySlot(), then fill it, and attach a tap handler only if a piece is worn
 * there.
 */
#include "kq/component/hero/LordSlots.h"

#include "kq/component/frame/Windows.h"
#include "kq/component/item/Accessory.h"
#include "kq/component/item/EquipSlot.h"
#include "kq/layer/ScreenBase.h"
#include "vtk/em/EMEquip.h"
#include "vtk/em/EMWear.h"

#include <algorithm>

using engine::control;
using engine::Widget;

namespace {

Widget& emptySlot(engine::Node& screen, int number, bool showsWord)
{
	Widget& slot = control(screen, "T_btnEquip_" + std::to_string(number));
	// An empty slot must not react to taps, and a refill must not keep the icon of an earlier
	// piece.
	slot.setTouchEnabled(false);
	control(slot, "T_Panel_Item").removeAllChildren();
	control(slot, "wordsHeadwear").setVisible(showsWord);
	return slot;
}

} // namespace

void showWornAccessories(engine::Node& screen, const std::map<int, WearPtr>& wears, int ownerLevel)
{
	for (const int em_wear : EMWear::ems()) {
		const auto worn = wears.find(em_wear);
		// The kind of accessory is both the key in the map and the number in the slot's name.
		Widget& slot = emptySlot(screen, em_wear, worn == wears.end());
		if (worn != wears.end()) {
			const WearPtr& wear = worn->second;
			showAccessoryIcon(control(slot, "T_Panel_Item"), *wear, false);
			// The handler copies the pointer, so it doesn't depend on the caller's map.
			ScreenBase::onRelease(slot, [=] { openWindow("WearDetail", wear, engine::Value(), ownerLevel); });
		}
	}
}

void showWornEquipment(engine::Node& screen, const std::vector<EquipPtr>& equips, int ownerLevel,
                       const std::function<void()>& leave)
{
	// The order of the slots is not that of the kinds.
	constexpr int kinds[] = {EMEquip::WU_QI_ADD_ATTACK_PHYSICS, EMEquip::SHOU_TAO_ADD_ATTACK_MAGIC,
	                         EMEquip::HU_TUI_ADD_DEFENCE_MAGIC, EMEquip::TOU_KUI_ADD_HP,
	                         EMEquip::HU_JIA_ADD_DEFENCE_PHYSICS};
	for (int number = 1; const int em_equip : kinds) {
		// The position in kinds gives the slot number: the third kind fills "T_btnEquip_3".
		Widget& slot = emptySlot(screen, number++, false);
		const auto worn = std::ranges::find(equips, em_equip, &LevelEquipDM::em_equip);
		const EquipPtr equip = worn == equips.end() ? nullptr : *worn;
		fillEquipSlot(control(slot, "T_Panel_Item"), equip);
		if (equip) {
			ScreenBase::onRelease(slot, [=] { openWindow("EquipDetail", equip, ownerLevel, leave); });
		}
	}
}
