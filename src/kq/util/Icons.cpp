#include "kq/util/Icons.h"

#include "kq/dm/BeautyDM.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/NpcDM.h"
#include "kq/dm/PropDM.h"
#include "kq/dm/TreasureBoxDM.h"
#include "kq/dm/WearDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

// This hero's pictures are filed under her other name.
std::string pictured(const std::string& skeleton)
{
	return skeleton == "zhenluo" ? "zhenji" : skeleton;
}

std::string numbered(const char* folder, int id, const char* ending)
{
	return std::string("texture/icon/") + folder + "/" + std::to_string(id) + ending;
}

std::string gem(int em_equip, int level)
{
	return "texture/icon/gemstone/Gems_" + std::to_string(em_equip) + "_" + std::to_string(level);
}

const char* buffName(int em_propType)
{
	switch (em_propType) {
	case EMPropType::ATTACK_PHYSICS_BUFF: return "attack_physics_buff";
	case EMPropType::DEFENCE_MAGIC_BUFF: return "defence_magic_buff";
	case EMPropType::DEFENCE_PHYSICS_BUFF: return "defence_physics_buff";
	case EMPropType::HP_BUFF: return "hp_buff";
	default: return "attack_magic_buff";
	}
}

std::string nameOf(const auto& row)
{
	return row ? row->name.text() : "";
}

} // namespace

std::string Utils::getHeroNameById(int id)
{
	return nameOf(PubModel::getInstance().getHero(id));
}

std::string Utils::getItemName(int em_properties, int id)
{
	const PubModel& design = PubModel::getInstance();
	switch (em_properties) {
	case EMProperties::HERO:
	case EMProperties::HERO_FRAGMENT:
	case EMProperties::STYLE_HERO: return nameOf(design.getHero(id));
	case EMProperties::EQUIP: return nameOf(design.getEquip(id));
	case EMProperties::PROP: return nameOf(design.getProp(id));
	case EMProperties::CIMELIA: return nameOf(design.getCimelia(id));
	case EMProperties::BEAUTY:
	case EMProperties::BEAUTY_FRAGMENT: return nameOf(design.getBeauty(id));
	case EMProperties::EQUIP_GEM: return nameOf(design.getequipStone(id));
	case EMProperties::WEAR: return nameOf(design.getWear(id));
	case EMProperties::TREASURE_BOX: return nameOf(design.getTreasureBox(id));
	default: return LocaleGlobal::getPropertiesName(em_properties);
	}
}

std::string Utils::getNpcSkeleton(int id)
{
	const auto npc = PubModel::getInstance().getNpc(id);
	return npc ? npc->skeleton.text() : "";
}

std::string Utils::getHeroIconName(const std::string& skeleton)
{
	return "texture/icon/hero/" + pictured(skeleton) + ".jpg";
}

std::string Utils::getHeroPicName(const std::string& skeleton)
{
	return "texture/heropic/" + pictured(skeleton) + ".png";
}

std::string Utils::getItemIconName(int em_properties, int id, int level)
{
	switch (em_properties) {
	case EMProperties::COIN: return "texture/icon/CommonItems/1_CommonItem.png";
	case EMProperties::MONEY: return "texture/icon/CommonItems/2_CommonItem.png";
	case EMProperties::LIFE: return "texture/icon/CommonItems/21_ActionPoints.png";
	case EMProperties::EXP: return "texture/icon/CommonItems/22_EXP.png";
	case EMProperties::GUILD_CONTRIBUTION: return "texture/icon/CommonItems/23_Contribute.png";
	case EMProperties::HERO_SOUL: return "texture/icon/CommonItems/11_CommonItem.png";
	case EMProperties::PVP_POINT: return "texture/icon/CommonItems/25_Honor.png";
	case EMProperties::EQUIP: return getEquipIconName(id);
	case EMProperties::PROP: return numbered("prop", id, "_prop.png");
	case EMProperties::CIMELIA: return numbered("cimelia", id, "_cimelia.png");
	case EMProperties::WEAR: return numbered("wear", id, "_wear.png");
	case EMProperties::EQUIP_GEM: return gem(id, level) + ".png";
	default: return "";
	}
}

std::string Utils::getEquipIconName(int id)
{
	return numbered("equip", id, "_equip.png");
}

std::string Utils::getGemsTexture(int em_equip, int level)
{
	return gem(em_equip, level) + "_s.png";
}

std::string Utils::getBuffIcon(int em_propType, const std::string& size)
{
	return std::string("texture/icon/AdvanceSkill/") + buffName(em_propType) + "_" + size + ".png";
}

bool Utils::isPropTypePercent(int em_propType)
{
	return em_propType < EMPropType::ATTACK_MAGIC || em_propType > EMPropType::HP;
}
