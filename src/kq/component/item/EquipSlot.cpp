/*
 * Fills the slot of a worn piece of equipment and words the state of a gem hole with nothing in
 * it. A null piece is accepted: the gem picture stays empty, the level is hidden and a general
 * icon takes the place of the piece.
 */
#include "kq/component/item/EquipSlot.h"

#include "kq/component/frame/Unit.h"
#include "kq/rules/Gems.h"
#include "kq/util/Effects.h"
#include "kq/util/Icons.h"
#include "kq/util/Quality.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubQuality.h"

#include <algorithm>

using engine::control;

void fillEquipSlot(engine::Widget& slot, const EquipPtr& equip)
{
	const auto cell = Unit::create("EquipUI_Slot", "Panel_Slot");
	Unit::showIn(slot, cell);
	const int gem = equip ? Utils::getEquipStoneMaxLv(*equip) : 0;
	control(*cell, "T_Icon_Gem").setPicture(gem > 0 ? Utils::getGemsTexture(equip->em_equip, gem) : "");
	control(*cell, "T_Panel_ItemLV").setVisible(equip != nullptr);
	if (!equip) {
		return control(*cell, "T_IconItem").setPicture("texture/icon/equip/0_equip.png");
	}
	control(*cell, "T_IconItem")
	    .setPicture("texture/icon/equip/" + std::to_string(equip->id) + "_equip.png",
	                {equip->name(), Utils::getColorByquality(equip->quality)});
	control(*cell, "T_IconFrame").setPicture(Utils::getQualityItemFrameLVBG(equip->quality));
	control(*cell, "T_strengthen").setText(std::to_string(equip->level));
	// Stage 1 glows with ui_2_2 like stage 2, stage 3 with ui_2_3, and stage 0 not at all.
	if (equip->advace > 0) {
		// The first two stages look the same.
		Utils::addEffect(control(*cell, "T_IconFrame"), "ui_2_" + std::to_string(std::max(equip->advace, 2)),
		                 "animation", true);
	}
}

std::string describeEmptyHole(const LevelEquipDM& equip, int hole)
{
	int needed = EMQuality::WHITE;
	// Climbs from WHITE to the first quality with at least `hole` holes. ORANGE ends the search
	// untested, so it is the answer for a hole that no lower quality reaches.
	while (needed < EMQuality::ORANGE && PubQuality::max_gem_hole_count(needed) < hole) {
		++needed;
	}
	return equip.quality >= needed ? "未镶嵌宝石" : LocaleGlobal::getQualityName(needed) + std::string("品质解锁");
}
