#include "kq/interact/player/PlayerSkills.h"

#include "kq/dm/LevelSkillDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMSkill.h"
#include "vtk/packed/Skill.h"

#include <algorithm>

std::vector<LevelSkillDM> PlayerSkills::getLevelSkillDMs() const
{
	return decodeLevelSkillDMs(record().skills);
}

std::optional<LevelSkillDM> PlayerSkills::getLevelSkillDM(int em_skill, int advLevel) const
{
	const std::vector<LevelSkillDM> skills = getLevelSkillDMs();
	const auto found = std::ranges::find_if(skills, [&](const LevelSkillDM& skill) {
		return skill.skillDM->emSkill == em_skill && skill.skillDM->advLevel == advLevel;
	});
	return found == skills.end() ? std::nullopt : std::optional(*found);
}

std::vector<LevelSkillDM> PlayerSkills::decodeLevelSkillDMs(const engine::Value& skills)
{
	// How the servers write an advance that isn't learned.
	constexpr int unlearned = 100;
	std::vector<LevelSkillDM> decoded;
	for (const auto& record : unpack<packed::Skill>(skills, EMSkill::SKILL4)) {
		for (int advance = 0; const int level : record.levels) {
			if (const auto row = PubModel::getInstance().getSkill(record.number, advance++)) {
				decoded.push_back({row, level == unlearned ? LevelSkillDM::notLearned : level});
			}
		}
	}
	return decoded;
}
