#pragma once

#include <string>

// What the player looks like. The functions for the city do nothing while the player is elsewhere.
namespace Utils {

// The skeleton of the worn hero costume, or "man" or "woman".
std::string getRoleSkeleton();
// Whether the player owns a hero costume.
bool isHeroFashionHave(int fashionId);
// Whether a star spirit accompanies the player.
bool isHasProtoss();

// Redraws the player in the city with this skeleton.
void updateRole(const std::string& skeleton);
// Redraws the player in the city after a change of costume.
void roleMorph();
// Shows the beauty who follows the player in the city; "" removes her.
void updateBeauty(const std::string& skeleton);

} // namespace Utils
