#pragma once

#include "engine/Node.h"

#include <string>
#include <string_view>

class UIEffect;

namespace Utils {

// What the player looks like: his hero costume, or a man or a woman.
std::string getRoleSkeleton();
std::string getNpcSkeleton(int id);

// For the city while the player is in it: another figure for him, the one he has now after a change of costume, and
// the beauty who follows him ("" for none).
void updateRole(const std::string& skeleton);
void roleMorph();
void updateBeauty(const std::string& skeleton);

// An animated effect on a node, in its middle unless told otherwise. It is the node's own.
UIEffect& addEffect(engine::Node& node, std::string_view effect, std::string_view action, bool loops,
                    bool centred = true);

// In the one edition whose store wants to be asked, the back key asks it to leave the game.
void addBackListener(engine::Node& scene);

} // namespace Utils
