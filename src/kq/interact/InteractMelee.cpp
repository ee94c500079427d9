/*
 * Passes the stages of the melee on to TimedBattles. The server sends a moment here, while
 * update() takes the time left, hence the conversion.
 */
#include "kq/interact/InteractMelee.h"

#include "kq/interact/TimedBattles.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"

void InteractMelee::pushUpdateMeleeStatus(const engine::Value& stage, const engine::Value& nextStageTime)
{
	TimedBattles::getInstance().update(EMActivity::ACTIVITY_MELEE, stage.toInt(),
	                                   Utils::getLeftTime(nextStageTime.integer()));
	AbsInteractMelee::pushUpdateMeleeStatus(stage, nextStageTime);
}
