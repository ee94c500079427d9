/*
 * Decides when the lord's accessories and skills are marked. Both rules stop at the first entry
 * that the player's level allows and that is of use or can be paid for.
 */
#include "kq/dm/LevelSkillDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/dm/SkillLevelDM.h"
#include "kq/dm/WashedWearDM.h"
#include "kq/dm/WearDM.h"
#include "kq/model/reddots/Rules.h"
#include "kq/rules/Wears.h"

#include <algorithm>

// Whether the bag holds a better accessory than the lord wears.
bool dots::wears()
{
	return std::ranges::any_of(player().getWears(), [](const auto& entry) {
		const WashedWearDM& wear = *entry.second;
		return wear.wearDM->requireLevel <= record().level &&
		       Utils::useOfWear(wear, player().getUsedWear(wear.wearDM->em_wear)) != Utils::WearUse::None;
	});
}

bool dots::skills()
{
	return std::ranges::any_of(player().getLevelSkillDMs(), canLearn);
}

bool dots::canLearn(const LevelSkillDM& skill)
{
	const SkillDM& row = *skill.skillDM;
	const auto next = row.levels[skill.level + 1];
	const auto canPayWith = [&next](int em_properties) {
		// A level needs a payable cost of the kind asked for.
		return std::ranges::any_of(next->required, [em_properties](const auto& cost) {
			return cost->em_properties == em_properties && canPay(*cost);
		});
	};
	// The test of next must stay ahead of the lines below, since canPayWith dereferences it. At
	// skill level 4, next is the row for level 5.
	return row.advLevel < LevelSkillDM::advances && skill.level < row.maxLevel && next &&
	       next->level_required <= record().level && canPayWith(EMProperties::COIN) && canPayWith(EMProperties::PROP);
}
