/*
 * Keeps the rules of the trials in one constant table, which callers walk as a whole or search by
 * kind. A row also stores the PubModel getter for its chapters, so that the shared code of
 * TrialRules works for all kinds without telling them apart.
 */
#include "kq/rules/Trials.h"

#include "vtk/em/EMActivityCopy.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMFunction.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using Copy = EMActivityCopy;
using Design = PubDesignGlobal;
using Feature = EMFunction;
using Task = EMDailyMission;

namespace {

// The practice server numbers their activities in this order, also in stored worlds.
constexpr TrialRules trials[] = {
    {Copy::ZHAN_JIANG, Feature::zhanjiang, Task::ACTIVITY_ZHAN_JIANG, 1, 3, Design::ACTIVITY_COPY_HERO_FIGHT_TIMES,
     &PubModel::getHeroesFight},
    {Copy::SHA_DI, Feature::shadi, Task::ACTIVITY_SHA_DI, 4, 1, Design::ACTIVITY_COPY_SHA_DI_TIMES,
     &PubModel::getEnemyAttack},
    {Copy::GONG_CHENG, Feature::gongcheng, Task::ACTIVITY_GONG_CHENG, 2, 1, Design::ACTIVITY_COPY_CASTLE_ATTACK_TIMES,
     &PubModel::getCastleAttack},
    {Copy::SHOU_CHENG, Feature::shoucheng, Task::ACTIVITY_SHOU_CHENG, 3, 1, Design::ACTIVITY_COPY_CASTLE_DEFENCE_TIMES,
     &PubModel::getCastleDefence},
};

} // namespace

std::span<const TrialRules> TrialRules::all()
{
	// The span views the static table, so it stays valid and keeps the order of the rows.
	return trials;
}

const TrialRules& TrialRules::of(int em_activityCopy)
{
	const auto* const found = std::ranges::find(trials, em_activityCopy, &TrialRules::em_activityCopy);
	// Unknown kinds get the ZHAN_JIANG row, so callers can't tell a miss from a hit.
	return found == std::end(trials) ? trials[0] : *found;
}
