#pragma once

#include <string>

// The servers send experience totals. These functions derive the levels and the progress within a level.
namespace Utils {

int getHeroLevelByExp(double exp, int qualityLevel);
double getHeroCurExp(double exp, int level);

double getRoleCurExp(double exp, int level);

// How far a lord is on his way to the next level.
struct LevelProgress {
	double exp;
	double needed; // at the highest level, as much as the last step took

	double share() const { return needed > 0 ? exp / needed : 1; }
	// For example "120/300".
	std::string text() const;
};
LevelProgress levelProgress(double exp, int level);

int getCimeliaLevelByExp(double exp);
double getCimeliaCurExp(double exp, int level);

struct GuildLevel {
	int level;
	double exp; // within the level
};
GuildLevel getGuildLevel(double exp);
GuildLevel getGuildBeastLevel(double petExp);

} // namespace Utils
