#pragma once

#include "practice/PlayerRecord.h"

class PubModel;

namespace practice {

// A player as somebody of this level may have become, with some of everything that the design data has for them.
PlayerRecord samplePlayer(int level, const PubModel& design);

} // namespace practice
