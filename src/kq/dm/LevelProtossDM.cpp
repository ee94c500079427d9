/*
 * Sums up the steps up to the current level, so that reaching a level keeps the earlier bonuses.
 */
#include "kq/dm/LevelProtossDM.h"

#include "kq/dm/PropertiesDM.h"
#include "kq/dm/ProtossDM.h"
#include "kq/dm/ProtossInfoLvValuesDM.h"
#include "kq/vo/zkLevelCreatureVO.h"

void LevelProtossDM::addPropertiesTo(zkLevelCreatureVO& sum) const
{
	for (const auto& step : protossDM->sub_protoss) {
		if (step->level <= level) {
			sum.add(step->properties);
		}
	}
}
