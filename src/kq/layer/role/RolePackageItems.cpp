/*
 * Draws the grid of items in the bag and opens the window that fits the item tapped. refresh
 * compares the slots in the user record with what the cells hold and redraws only those that need
 * it. An item therefore keeps its cell until its slot is emptied. The cells are the link between
 * both sides: refresh writes them, and the grid reads them when it draws.
 */
#include "kq/layer/role/RolePackageItems.h"

#include "kq/component/frame/Windows.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/PropDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/ScreenBase.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/Colors.h"
#include "vtk/em/EMPropGroupType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Item.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using engine::control;
using engine::Widget;

namespace {

// Pills and boxes can be used in the bag.
bool isForUse(const packed::Item& item)
{
	// Anything other than a prop gives null here and counts as not for use.
	const auto prop = item.em_properties == EMProperties::PROP ? PubModel::getInstance().getProp(item.id) : nullptr;
	return prop && prop->propgroup > EMPropGroupType::commen_prop;
}

// The piece of equipment in a slot, or null.
EquipPtr equipIn(int slot)
{
	const auto& equips = InteractUser::getInstance().getItems().equips;
	const auto equip = equips.find(slot);
	return equip == equips.end() ? nullptr : equip->second;
}

void openCard(const ItemVO& item, int slot)
{
	// Usable props are sorted out first, then the slot is searched for equipment at the time of
	// the tap. What is left gets a plain tip.
	if (isForUse(item)) {
		openWindow("PropUse", item.id);
	} else if (const EquipPtr equip = equipIn(slot)) {
		openWindow("EquipDetail", equip, 0, std::function<void()>());
	} else {
		openTips(item);
	}
}

void show(Widget& cell, const packed::Entry<packed::Slot>& slot)
{
	const EquipPtr equip = equipIn(slot.number);
	const bool isBetter = equip && InteractUser::getInstance().isBetterThanWorn(*equip);
	control(cell, "T_Panel_Item").removeAllChildren();
	control(cell, "T_Panel_Corner").setVisible(isBetter);
	control(cell, "T_Corner").setText(LocaleGlobal::PUTON);
	control(cell, "T_Corner").setTextColor(Colors::ColorGreen);
	// A blank cell returns early without a new handler, so it must not take touches: a handler for
	// its former item may still be attached.
	cell.setTouchEnabled(slot.number > 0);
	if (slot.number == 0) {
		return;
	}
	const ItemVO item(slot);
	showItem(control(cell, "T_Panel_Item"), item, {.canclick = false});
	ScreenBase::onRelease(
	    cell, {ClickSound::Button, "RoleUI+T_Prop+" + std::to_string(slot.number), &control(cell, "T_HoverLight")},
	    [item, number = slot.number] { openCard(item, number); });
}

} // namespace

// The grid below gets the same number of places, so each place from 1 up has its entry at place -
// 1.
RolePackageItems::RolePackageItems(engine::ScrollView& view) : cells(PubDesignGlobal::MAX_ITEM_PACK_NUM)
{
	grid.fill(view,
	          {PubDesignGlobal::MAX_ITEM_PACK_NUM, "PackageUI_Unit", "Panel_Unit",
	           [this](Widget& cell, int place) { show(cell, cells[place - 1]); }},
	          4);
}

void RolePackageItems::refresh()
{
	// Equipment comes first, since the bag opens beside what the lord wears.
	auto slots = unpack<packed::Slot>(InteractUser::getInstance().record().items);
	// The order matters only for items that have no cell yet, as they take the blank cells in
	// turn. A stable partition keeps the order of the slots within both groups.
	std::ranges::stable_partition(slots, [](const Slot& slot) { return slot.em_properties == EMProperties::EQUIP; });
	for (const Slot& slot : slots) {
		// A slot already on show is found by its number. If slot 7 sits in the third cell and is
		// now empty, that cell becomes blank and the others stay put. A new item goes to the first
		// blank cell, while an empty slot without a cell is passed over.
		auto cell = std::ranges::find(cells, slot.number, &Slot::number);
		if (cell == cells.end() && slot.em_properties != 0) {
			cell = std::ranges::find(cells, 0, &Slot::number);
		}
		// Which equipment is better depends on what the lord wears.
		if (cell != cells.end() && (!(*cell == slot) || slot.em_properties == EMProperties::EQUIP)) {
			*cell = slot.em_properties == 0 ? Slot() : slot;
			// The grid counts from 1, so the third cell, at index 2, has key 3.
			grid.updateUnitByKey(static_cast<int>(cell - cells.begin()) + 1);
		}
	}
}
