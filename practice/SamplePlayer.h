#pragma once

#include "practice/PlayerRecord.h"

class PubModel;
namespace engine {
class Random;
}

namespace practice {

// A player of this level with some of everything that the design data offers up to it.
PlayerRecord samplePlayer(int level, const PubModel& design);
// Lets a sample player differ from others of his level: he has courted one of his beauties more than the others, has
// awakened some more relations in the hero temple, lacks some cities of the siege, and wears a costume of his taste.
void addPassions(PlayerRecord& player, const PubModel& design, engine::Random& dice);
// A player who has just been created: he has no weapon yet and needs all guides.
PlayerRecord newPlayer(const PubModel& design);
// A sample player who can do, improve or take something on every screen.
PlayerRecord busyPlayer(int level, const PubModel& design, std::int64_t now);

} // namespace practice
