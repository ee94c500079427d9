#pragma once

#include "kq/dm/Found.h"

class SkillDM;
class zkLevelCreatureVO;

// One advance of a lord's skill. Each level strengthens the attacks that belong to it.
struct LevelSkillDM {
	static constexpr int notLearned = -1;
	// How the servers write it.
	static constexpr int notLearnedInRecords = 100;
	// Players learn this many advances of each skill. Records have one more.
	static constexpr int advances = 4;

	Found<SkillDM> skillDM;
	// From 0.
	int level;

	// Adds the bonuses of all learned levels.
	void addPropertiesTo(zkLevelCreatureVO& sum) const;
};
