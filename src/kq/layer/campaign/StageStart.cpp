/*
 * Asks the server to start a campaign fight and changes to the fight scene only after it has
 * agreed. Missing life is caught beforehand, without a request.
 */
#include "kq/layer/campaign/StageStart.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/LevelInfoDM.h"
#include "kq/interact/InteractPve.h"
#include "kq/interact/InteractUser.h"
#include "kq/scene/SceneManager.h"
#include "vtk/locale/LocaleGlobal.h"

void StageStart::startFight(const Found<LevelDM>& stage)
{
	const InteractUser& player = InteractUser::getInstance();
	if (!stage) {
		return;
	}
	if (player.record().life < stage->life) {
		return showCommonTip(LocaleGlobal::lackLife);
	}
	// Runs when the reply comes, so it keeps its own copy of the stage. A stage without a played
	// record counts as 0 stars.
	const auto fight = [stage](const Event& reply) {
		const auto played = InteractUser::getInstance().getLevelInfoDMByLevelId(stage->copyId, stage->id);
		SceneManager::relpaceScene("SceneFight", stage->stage_levels, reply["rewards"], stage->id,
		                           played ? played->starCount : 0);
	};
	ask(InteractPve::getInstance().startPve(stage->id),
	    {.onSuccess = fight, .refusal = Refusal::Dialog, .mustArrive = true});
}
