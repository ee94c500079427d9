#pragma once

#include "engine/Node.h"

namespace Utils {

// Lets the phone's back key leave the game while the scene runs. Only the edition of the second store aggregator has
// this: the store decides whether to exit, or whether the client has to ask the player.
void addBackListener(engine::Node& scene);

} // namespace Utils
