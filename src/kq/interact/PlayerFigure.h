#pragma once

#include "engine/Value.h"

#include <string>

// What the lords of players look like. The city follows the player's record by itself.
namespace Utils {

// The skeleton of a hero costume, or without one "man" or "woman", depending on the lord (EMRoleType).
std::string getRoleSkeleton(const engine::Value& fashionId, const engine::Value& em_roleType);
// The player's own.
std::string getRoleSkeleton();
// Whether the player owns a hero costume.
bool isHeroFashionHave(int fashionId);
// Whether a star spirit accompanies the player.
bool isHasProtoss();

} // namespace Utils
