#pragma once

#include "practice/PlayerRecord.h"

class PubModel;

namespace practice {

// A player of this level with some of everything that the design data offers up to it.
PlayerRecord samplePlayer(int level, const PubModel& design);
// A player who has just been created: he has no weapon yet and needs all guides.
PlayerRecord newPlayer(const PubModel& design);
// A sample player who can do, improve or take something on every screen.
PlayerRecord busyPlayer(int level, const PubModel& design, std::int64_t now);

} // namespace practice
