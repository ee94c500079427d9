/*
 * Builds picture paths from skeletons, roles, equipment kinds and levels, and looks up names in
 * PubModel. Unknown ids give an empty text, while unknown roles and buffs fall back to a default
 * picture. No function checks that the file exists.
 */
#include "kq/util/Icons.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/NpcDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMRoleType.h"

namespace {

// This hero's pictures are filed under her other name.
std::string pictured(const std::string& skeleton)
{
	return skeleton == "zhenluo" ? "zhenji" : skeleton;
}

// The common stem of both gem pictures, to which the callers add the ending: kind 2 at level 3
// gives "Gems_2_3", then ".png" or "_s.png".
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
	// Any kind not listed above shares this picture, so a new buff needs its own case.
	default: return "attack_magic_buff";
	}
}

} // namespace

std::string Utils::getHeroNameById(int id)
{
	const auto hero = PubModel::getInstance().getHero(id);
	return hero ? hero->name : "";
}

std::string Utils::getNpcSkeleton(int id)
{
	const auto npc = PubModel::getInstance().getNpc(id);
	return npc ? npc->skeleton : "";
}

std::string Utils::getPortrait(int em_roleType)
{
	// Anything but MALE gets the woman's picture.
	return em_roleType == EMRoleType::MALE ? "texture/icon/man_Arena.png" : "texture/icon/woman_Arena.png";
}

std::string Utils::getHeroIconName(const std::string& skeleton)
{
	return "texture/icon/hero/" + pictured(skeleton) + ".jpg";
}

std::string Utils::getHeroPicName(const std::string& skeleton)
{
	return "texture/heropic/" + pictured(skeleton) + ".png";
}

std::string Utils::getGemIconName(int em_equip, int level)
{
	return gem(em_equip, level) + ".png";
}

std::string Utils::getGemsTexture(int em_equip, int level)
{
	return gem(em_equip, level) + "_s.png";
}

std::string Utils::getBuffIcon(int em_propType, const std::string& size)
{
	return std::string("texture/icon/AdvanceSkill/") + buffName(em_propType) + "_" + size + ".png";
}

std::string Utils::getSkillIconName(int em_skill, int advLevel)
{
	// File names count one higher than advLevel: skill 5 at advLevel 0 gives "Skill_5_1".
	return "UIStudio/UI/Skill/Skill/Skill_" + std::to_string(em_skill) + "_" + std::to_string(advLevel + 1);
}
