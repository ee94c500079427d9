#pragma once

#include "engine/Node.h"

namespace Utils {

// Asks whether to leave the game. In the edition of the second store aggregator the store does so, or tells the client
// to ask.
void leaveGame();

// Lets the phone's back key leave the game while the scene runs. Only the edition of the second store aggregator has
// this.
void addBackListener(engine::Node& scene);

} // namespace Utils
