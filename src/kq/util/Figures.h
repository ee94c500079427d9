#pragma once

#include "engine/Node.h"

#include <string_view>

class UIEffect;

namespace Utils {

// An animated effect on a node, in its middle unless told otherwise. It is the node's own.
UIEffect& addEffect(engine::Node& node, std::string_view effect, std::string_view action, bool loops,
                    bool centred = true);

// In the one edition whose store wants to be asked, the back key asks it to leave the game.
void addBackListener(engine::Node& scene);

} // namespace Utils
