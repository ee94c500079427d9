#pragma once

#include <string>

// How heroes and things are shown, by what the design data calls them.
namespace Utils {

std::string getHeroNameById(int id);
std::string getHeroIconName(const std::string& skeleton);
std::string getHeroPicName(const std::string& skeleton);

// Of a kind from EMProperties. "" for those that have no picture of their own.
std::string getItemIconName(int em_properties, int id = 0, int level = 0);
std::string getEquipIconName(int id);
// A gem by the kind of equipment that it fits.
std::string getGemsTexture(int em_equip, int level);
// The sizes in use are "s" and "m".
std::string getBuffIcon(int em_propType, const std::string& size);

// All properties but the five that every figure has are shown as percentages.
bool isPropTypePercent(int em_propType);

} // namespace Utils
