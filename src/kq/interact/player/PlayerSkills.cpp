/*
 * Decodes the lord's skills from the record at each call and finds one by its kind and advance.
 */
#include "kq/interact/player/PlayerSkills.h"

#include "kq/dm/SkillDM.h"
#include "kq/rules/Lords.h"

#include <algorithm>

std::vector<LevelSkillDM> PlayerSkills::getLevelSkillDMs() const
{
	return lords::decodeLevelSkillDMs(record().skills);
}

std::optional<LevelSkillDM> PlayerSkills::getLevelSkillDM(int em_skill, int advLevel) const
{
	const std::vector<LevelSkillDM> skills = getLevelSkillDMs();
	const auto found = std::ranges::find_if(skills, [&](const LevelSkillDM& skill) {
		return skill.skillDM->emSkill == em_skill && skill.skillDM->advLevel == advLevel;
	});
	// The list is local to this call, so the skill is returned as a copy.
	return found == skills.end() ? std::nullopt : std::optional(*found);
}
