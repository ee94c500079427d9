/*
 * Turns experience totals into levels and into progress within a level, in three ways. Heroes and
 * cimelias use tables of totals that are built once, lords use rows of the design, and guilds and
 * their beasts subtract one step after another. For heroes and cimelias, the level passed to the
 * progress function should come from the same total.
 */
#include "kq/rules/Levels.h"

#include "kq/dm/RoleLevelExpDM.h"
#include "kq/model/PubModel.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

#include <algorithm>
#include <array>
#include <cmath>

using Design = PubDesignGlobal;

namespace {

// The experience at which each level begins, from level 1 on.
template <std::size_t levels, class Step>
std::array<double, levels> thresholds(Step fromLevel)
{
	// Entry i belongs to level i + 1, and the first stays 0. Steps of 100 and 200 give 0, 100 and
	// 300.
	std::array<double, levels> totals = {};
	for (std::size_t i = 1; i < levels; ++i) {
		totals[i] = totals[i - 1] + fromLevel(static_cast<double>(i));
	}
	return totals;
}

const auto& heroTotals()
{
	// Built at the first call and kept, since the formula doesn't depend on the player.
	static const auto totals =
	    thresholds<Design::MAX_USER_LEVEL>([](double level) { return Design::hero_level_exp(level); });
	return totals;
}

const auto& cimeliaTotals()
{
	static const auto totals =
	    thresholds<Design::MAX_CIMELIA_LEVEL>([](double level) { return Design::cimelia_level_exp(level + 1); });
	return totals;
}

int levelAt(const auto& totals, double exp)
{
	// Counts the thresholds reached: with 0, 100 and 300, a total of 100 is level 2 and 99 is
	// level 1. A negative total would reach none and is raised to level 1.
	return std::max(1, static_cast<int>(std::ranges::upper_bound(totals, exp) - totals.begin()));
}

double within(const auto& totals, double exp, int level)
{
	// Level 0 is treated as 1, and a level beyond the table as the last one, so the index stays
	// valid.
	return exp - totals[std::clamp<std::size_t>(level, 1, totals.size()) - 1];
}

Utils::GuildLevel climb(double exp, double (*fromLevel)(double level))
{
	constexpr int highest = 101;
	int level = 1;
	// With steps of 100 and 200, a total of 250 leaves 150 at level 2. At the highest level the
	// loop stops and the rest keeps growing.
	while (level < highest && exp >= fromLevel(level)) {
		exp -= fromLevel(level);
		++level;
	}
	return {level, std::floor(exp)};
}

} // namespace

int Utils::getHeroLevelByExp(double exp, int qualityLevel)
{
	// A hero with quality level 0 counts as level 1, whatever his experience.
	return qualityLevel == 0 ? 1 : levelAt(heroTotals(), exp);
}

double Utils::getHeroCurExp(double exp, int level)
{
	return within(heroTotals(), exp, level);
}

double Utils::getRoleCurExp(double exp, int level)
{
	if (level <= 1) {
		// Level 1 returns the total unchanged, so the row of level 1 is subtracted only from level
		// 2 on.
		return exp;
	}
	// The row of a level holds the experience that leads to it.
	for (int reached = 1; reached <= level; ++reached) {
		if (const auto row = PubModel::getInstance().getRoleLevelExpByLevel(reached)) {
			exp -= row->exp;
		}
	}
	return exp;
}

Utils::LevelProgress Utils::levelProgress(double exp, int level)
{
	const auto next = PubModel::getInstance().getRoleLevelExpByLevel(std::int64_t{level} + 1);
	// Without a row for the next level `needed` is 0. Then share() is 1, and text() shows the
	// experience without a slash.
	return {getRoleCurExp(exp, level), next ? static_cast<double>(next->exp) : 0};
}

std::string Utils::LevelProgress::text() const
{
	return engine::numberText(exp) + (needed > 0 ? "/" + engine::numberText(needed) : "");
}

int Utils::getCimeliaLevelByExp(double exp)
{
	return levelAt(cimeliaTotals(), exp);
}

double Utils::getCimeliaCurExp(double exp, int level)
{
	return within(cimeliaTotals(), exp, level);
}

Utils::GuildLevel Utils::getGuildLevel(double exp)
{
	return climb(exp, Design::guild_level_exp);
}

Utils::GuildLevel Utils::getGuildBeastLevel(double petExp)
{
	return climb(petExp, Design::guild_pet_level_exp);
}
