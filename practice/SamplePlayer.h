#pragma once

#include "practice/PlayerRecord.h"

class PubModel;

namespace practice {

// A player of this level with some of everything that the design data offers up to it.
PlayerRecord samplePlayer(int level, const PubModel& design);
// The same player, who can do, improve or take something on every screen.
PlayerRecord busyPlayer(int level, const PubModel& design, std::int64_t now);

} // namespace practice
