#pragma once

#include <string>

// Names and picture files of heroes, persons and items.
namespace Utils {

std::string getHeroNameById(int id);
std::string getNpcSkeleton(int id);
std::string getHeroIconName(const std::string& skeleton);
std::string getHeroPicName(const std::string& skeleton);

// The name of an item by its kind (EMProperties). Currencies and the like have the name of their kind.
std::string getItemName(int em_properties, int id = 0);
// The picture of an item by its kind (EMProperties), or "" for kinds without a picture.
std::string getItemIconName(int em_properties, int id = 0, int level = 0);
std::string getEquipIconName(int id);
// A gem's picture, by the kind of equipment for which it is made.
std::string getGemsTexture(int em_equip, int level);
// The size is "s" or "m".
std::string getBuffIcon(int em_propType, const std::string& size);

// Whether a property (EMPropType) is shown as a percentage.
bool isPropTypePercent(int em_propType);

} // namespace Utils
