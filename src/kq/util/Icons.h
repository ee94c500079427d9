#pragma once

#include <string>

// Names and picture files of heroes and persons, and pictures that belong to items. The items' own pictures are in
// ItemVO.
namespace Utils {

std::string getHeroNameById(int id);
std::string getNpcSkeleton(int id);
// The face of a lord (EMRoleType).
std::string getPortrait(int em_roleType);
std::string getHeroIconName(const std::string& skeleton);
std::string getHeroPicName(const std::string& skeleton);

// A gem's picture, by the kind of equipment for which it is made, and a small one for the equipment's sockets.
std::string getGemIconName(int em_equip, int level);
std::string getGemsTexture(int em_equip, int level);
// The size is "s" or "m".
std::string getBuffIcon(int em_propType, const std::string& size);
// Without the ending of the file. The same name with "_F" is the picture of a locked skill.
std::string getSkillIconName(int em_skill, int advLevel);

} // namespace Utils
