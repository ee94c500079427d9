#pragma once

#include "practice/PlayerRecord.h"

namespace practice {

// A player as somebody of this level may have become.
PlayerRecord samplePlayer(int level);

} // namespace practice
