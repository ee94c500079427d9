/*
 * Turns the player's list of changed bag slots into cards that offer better equipment.
 * `offerNewEquips` empties the list and adds a card for each slot that passes `betterEquip`; the
 * card repeats that test whenever the bag or the worn pieces change and removes itself when its
 * offer no longer holds. `offerFirstWeaponAgain` only refills the list, so it has to run before
 * the next offer.
 */
#include "kq/layer/city/NewEquips.h"

#include "kq/component/item/ItemDrop.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layout.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/hub/GuideControls.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/vo/ItemVO.h"
#include "vtk/em/EMEquip.h"
#include "vtk/em/EMProperties.h"

#include <ranges>
#include <utility>

namespace {

class TipChangeEquip : public Layout {
public:
	explicit TipChangeEquip(const LevelEquipDM& equip);

private:
	void dtor() override {}
};

// The piece in this slot of the bag, if it is better than what the lord wears.
EquipPtr betterEquip(int slot)
{
	const InteractUser& player = InteractUser::getInstance();
	const auto& equips = player.getItems().equips;
	const auto equip = equips.find(slot);
	return equip != equips.end() && player.isBetterThanWorn(*equip->second) ? equip->second : nullptr;
}

TipChangeEquip::TipChangeEquip(const LevelEquipDM& equip)
{
	setContentSize(addLayout("MainScene_NewEquip").contentSize());
	const ItemVO item({.em_properties = EMProperties::EQUIP, .id = equip.id, .quality = equip.quality});
	control("T_Name_Equip").setText(item.name);
	showItem(control("T_Panel_Items"), item);
	// A piece advanced three times shows "+3", and one that was never advanced shows nothing.
	control("T_strengthen").setText(equip.advace > 0 ? "+" + std::to_string(equip.advace) : "");

	// The guide knows the button by two keys, one of them with the kind of equipment.
	const std::string key = "MainScene_NewEquip+T_Btn_Equip";
	const std::string keyOfKind = key + "+" + std::to_string(equip.em_equip);
	GuideControls::getInstance().registWiget(control("T_Btn_Equip"), keyOfKind);
	// The slot is copied, as `equip` is only a reference that the constructor was given and the
	// tap comes later.
	onRelease("T_Btn_Equip", {ClickSound::None, key}, [this, keyOfKind, slot = equip.packIndex] {
		GuideHandler::getInstance().reportClick(keyOfKind);
		InteractEquip::getInstance().changeEquip(slot).send();
		removeFromParent();
	});
	onRelease("T_Btn_Cancel", ClickSound::None, [this] { removeFromParent(); });
	// The player may have put on this piece or a better one in the bag.
	follow({&User::items, &User::usedEquips}, [this, id = equip.id, slot = equip.packIndex] {
		const EquipPtr offered = betterEquip(slot);
		// The id is compared too, because the slot may meanwhile hold a different piece that is
		// also better.
		if (!offered || offered->id != id) {
			removeFromParent();
		}
	});
}

} // namespace

void offerFirstWeaponAgain()
{
	InteractUser& player = InteractUser::getInstance();
	if (!player.getUsedEquip(EMEquip::WU_QI_ADD_ATTACK_PHYSICS)) {
		const auto slots = std::views::keys(player.getItems().equips);
		// Replaces the list instead of adding to it, so that no slot is offered twice.
		player.updateItemIndexs.assign(slots.begin(), slots.end());
	}
}

void offerNewEquips(engine::Node& panel)
{
	InteractUser& player = InteractUser::getInstance();
	// Taking the list out first means that each entry is handled once. Slots are used up even
	// while `package_opened` suppresses the cards.
	for (const int slot : std::exchange(player.updateItemIndexs, {})) {
		const EquipPtr equip = betterEquip(slot);
		if (equip && !SharedValues::getInstance().package_opened) {
			panel.addChild(engine::make<TipChangeEquip>(*equip));
		}
	}
}
