#pragma once

class PubModel;

namespace practice {

// The total experience with which the lord reaches a level.
int lordExpAtLevel(int level, const PubModel& design);
int heroExpAtLevel(int level);
// The lowest quality at which a hero can have this level.
int heroQualityFor(int level);
// The star spirit awakens at the lord's level 40 and rises with every fifth level, up to its tenth.
int starSpiritLevelFor(int lordLevel);

} // namespace practice
