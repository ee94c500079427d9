#include "tests/economy/Life.h"

namespace {

// He uses all of his energy, which takes him a moment for each search.
const DailyHabit habit("exploration", [](Life& life) {
	constexpr double seconds = 4;
	while (life.isOpen(EMFunction::research) && life.lord().energy.amount > 0 && life.does("doSearch", {}, seconds)) {
	}
});

} // namespace
