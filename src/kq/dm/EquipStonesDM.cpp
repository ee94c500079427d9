/*
 * Gives a gem's description, preferring the row's own text to the general one for its kind of
 * equipment.
 */
#include "kq/dm/EquipStonesDM.h"

#include "vtk/em/EMEquip.h"
#include "vtk/locale/LocaleGlobal.h"

std::string EquipStonesDM::getDescription() const
{
	if (!description.empty()) {
		return description;
	}
	// An em_equip outside these five kinds falls back to NODESCRIPTION.
	switch (em_equip) {
	case EMEquip::SHOU_TAO_ADD_ATTACK_MAGIC: return LocaleGlobal::GEM_DESCRIPTION_2;
	case EMEquip::WU_QI_ADD_ATTACK_PHYSICS: return LocaleGlobal::GEM_DESCRIPTION_1;
	case EMEquip::HU_TUI_ADD_DEFENCE_MAGIC: return LocaleGlobal::GEM_DESCRIPTION_3;
	case EMEquip::HU_JIA_ADD_DEFENCE_PHYSICS: return LocaleGlobal::GEM_DESCRIPTION_4;
	case EMEquip::TOU_KUI_ADD_HP: return LocaleGlobal::GEM_DESCRIPTION_5;
	default: return LocaleGlobal::NODESCRIPTION;
	}
}
