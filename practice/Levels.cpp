/*
 * Derives experience totals, hero qualities and star spirit levels from a given level, without
 * keeping any state.
 */
#include "practice/Levels.h"

#include "kq/dm/RoleLevelExpDM.h"
#include "kq/model/PubModel.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubHeroQuality.h"

#include <algorithm>

namespace practice {

int lordExpAtLevel(int level, const PubModel& design)
{
	double exp = 0;
	for (int reached = 2; reached <= level; ++reached) {
		exp += design.getRoleLevelExpByLevel(reached)->exp;
	}
	return static_cast<int>(exp);
}

int heroExpAtLevel(int level)
{
	double exp = 0;
	// Unlike the lord's rows, an entry belongs to the level being left: level 3 adds entries 1 and
	// 2, not 2 and 3.
	for (int below = 1; below < level; ++below) {
		exp += PubDesignGlobal::hero_level_exp(below);
	}
	return static_cast<int>(exp);
}

int heroQualityFor(int level)
{
	const auto qualities = EMHeroQuality::ems();
	return *std::ranges::find_if(qualities, [&](int quality) { return PubHeroQuality::max_level(quality) >= level; });
}

int starSpiritLevelFor(int lordLevel)
{
	// The layout HeroesMainUI_Elves tells players these two numbers.
	constexpr int awakensAt = 40;
	constexpr int levelsForEach = 5;
	constexpr int highest = 10;
	// Level 44 gives 4 / 5 + 1 = 1, level 45 gives 2, and from level 85 on it stays at 10.
	return lordLevel < awakensAt ? 0 : std::min((lordLevel - awakensAt) / levelsForEach + 1, highest);
}

} // namespace practice
