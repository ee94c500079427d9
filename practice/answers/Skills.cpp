/*
 * Raises one of the player's skills by a level on request, against the price and the player level
 * that the design tables set for the level to be reached.
 */
#include "kq/dm/LevelSkillDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/dm/SkillLevelDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/packed/Skill.h"

namespace practice {

namespace {

Reply upgrade(Player& player, int em_skill, int advLevel)
{
	const auto skill = player.design().getSkill(em_skill, advLevel);
	packed::Skill* const learned = player.skills[em_skill];
	if (!skill || !learned) {
		return EMError::PARAM_ERROR;
	}
	int& level = learned->levels.at(advLevel);
	// The marker for a skill not learned yet leads to row 0, whereas a stored 3 leads to row 4.
	const int next = level == LevelSkillDM::notLearnedInRecords ? 0 : level + 1;
	const auto row = skill->levels[next];
	if (!row || next > skill->maxLevel) {
		return EMError::INFO_UPGARDE_SKILL_CANT_PASS_ADV_LEVEL;
	}
	if (player.level < row->level_required) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	// Paying is the last check, so a refusal leaves the stored level as it was.
	const int refusal = player.trade(goodsOf(row->required));
	if (!refusal) {
		level = next;
		player.count(EMDailyMission::SKILL_UP);
	}
	return refusal;
}

const Feature skills([](Answers& answer) { answer("upgradeSkill", upgrade); });

} // namespace

} // namespace practice
