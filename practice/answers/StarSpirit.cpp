#include "vtk/packed/StarSpirit.h"

#include "practice/Answers.h"
#include "practice/Levels.h"

#include <algorithm>

namespace practice {

namespace {

// Only the lord's level raises the star spirit. Players have no request for it.
void grow(Player& player)
{
	constexpr int companion = 1;
	auto& spirits = player.starSpirits;
	const auto own = std::ranges::find(spirits, companion, &packed::StarSpirit::id);
	const int level = starSpiritLevelFor(player.level);
	if (own != spirits.end()) {
		own->level = std::max(own->level, level);
	} else if (level > 0) {
		spirits.add({companion, level});
	}
}

const Feature starSpirit([](Answers& answer) { answer.eachSecond(grow); });

} // namespace

} // namespace practice
