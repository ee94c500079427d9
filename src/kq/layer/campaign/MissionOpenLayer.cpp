/*
 * Shows a campaign stage with buttons to fight it or sweep it once or ten times. A sweep is asked
 * of the server from here. A fight is only announced through EventManager, and the map beneath,
 * which has noted the stage, starts it. Both begin with isReady() from the base, and nothing is
 * sent if it fails.
 */
#include "kq/component/dialog/VipTip.h"
#include "kq/dm/LevelInfoDM.h"
#include "kq/interact/InteractPve.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/layer/campaign/StageLayer.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/rules/Campaign.h"
#include "kq/util/EventManager.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EmVipRight.h"

namespace {

// A stage of the campaign. The map that has opened this screen starts the fight.
class MissionOpenLayer : public StageLayer {
public:
	explicit MissionOpenLayer(int stageId);

private:
	void fight() override;
	void sweep(int times);
};

int starsOf(const LevelDM& stage)
{
	// A stage without a record has never been scored and counts as 0 stars.
	const auto played = InteractUser::getInstance().getLevelInfoDMByLevelId(stage.copyId, stage.id);
	return played ? played->starCount : 0;
}

// The stage must exist: its row is read for the stars before the base is built.
MissionOpenLayer::MissionOpenLayer(int stageId)
    : StageLayer("MissionOpenUI", PubModel::getInstance().getLevel(stageId),
                 starsOf(*PubModel::getInstance().getLevel(stageId)), EMDropLocation::COPY)
{
	onRelease("T_Btn_Back", {ClickSound::Close, "MissionOpenUI+T_Btn_back"}, [this] { removeFromParent(); });
	onRelease("T_Btn_Attack_2", {ClickSound::Button, "MissionOpenUI+T_Btn_Attack_2"}, [this] { fight(); });
	onRelease("T_Btn_Clear", {ClickSound::Button, "MissionOpenUI+T_Btn_Clear"}, [this] { sweep(1); });
	onRelease("T_Btn_Clear_2", {ClickSound::Button, "MissionOpenUI+T_Btn_Clear_2"}, [this] {
		// A true result means that the VIP right is missing, and the ten sweeps are not started.
		if (!Utils::vipLimiteTips(EmVipRight::raids_level_10times)) {
			sweep(10);
		}
	});
	control("T_Btn_Clear").setVisible(canSweep(sweepLevel));
	control("T_Btn_Clear_2").setVisible(canSweep(sweepLevel));
}

void MissionOpenLayer::fight()
{
	if (isReady()) {
		SoundManager::getInstance().playEffect("jq_22");
		// The event carries no stage, so it relies on a listener that knows which one is open.
		EventManager::getInstance().dispatchEvent({EventManager::GOTO_FIGHT_LEVEL});
	}
}

void MissionOpenLayer::sweep(int times)
{
	// The check covers the whole batch, so ten sweeps must be possible together and are not cut
	// down to fewer.
	if (isReady(times)) {
		// `times` is captured by value for the reply and for continuing, which repeats a batch of
		// the same size through sweep() and its check.
		ask(InteractPve::getInstance().raidPve(stage->id, times), [this, times](const Event& reply) {
			showSwept({.rewardsList = reply["rewardsList"], .onContinue = whileHere([this, times] { sweep(times); })},
			          reply);
		});
	}
}

} // namespace

static const ScreenEntry<MissionOpenLayer, int> entry("MissionOpenLayer", 1);
