/*
 * Accumulates the bonuses of the steps up to and including `level`; with `notLearned`, steps from
 * 0 up add nothing.
 */
#include "kq/dm/LevelSkillDM.h"

#include "kq/dm/PropertiesDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/dm/SkillLevelDM.h"
#include "kq/vo/zkLevelCreatureVO.h"

void LevelSkillDM::addPropertiesTo(zkLevelCreatureVO& sum) const
{
	for (const auto& step : skillDM->levels) {
		if (step->level <= level) {
			for (const auto& property : step->properties) {
				sum.setEmPropAdd(property->em_propType, property->value);
			}
		}
	}
}
