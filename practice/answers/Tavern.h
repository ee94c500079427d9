#pragma once

#include <vector>

class PubModel;

namespace practice {

// The ids of the best heroes whom players can draw.
std::vector<int> rareHeroes(const PubModel& design);

} // namespace practice
