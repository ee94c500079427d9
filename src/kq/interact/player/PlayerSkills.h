#pragma once

#include "kq/interact/player/CurrentPlayer.h"

#include <optional>
#include <vector>

struct LevelSkillDM;

// The skills of the player's lord. Each has several advances, with levels of their own.
class PlayerSkills : public virtual CurrentPlayer {
public:
	std::vector<LevelSkillDM> getLevelSkillDMs() const;
	// By the kind of skill (EMSkill) and the advance, from 0. Nothing if the design has no such skill.
	std::optional<LevelSkillDM> getLevelSkillDM(int em_skill, int advLevel) const;
};
