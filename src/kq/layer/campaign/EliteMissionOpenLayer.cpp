/*
 * Shows one elite stage and lets the player fight it, sweep it or buy further attempts. fight()
 * and sweep() both pass isReady() and then hasAttempt() before they ask the server, and
 * hasAttempt() turns to offerAttempt() when none are left. The number on screen is not counted
 * down here: it is worked out from the player's record whenever that changes.
 */
#include "kq/component/dialog/NewTipsWnd.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/CopyDM.h"
#include "kq/interact/InteractPve.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/layer/campaign/StageLayer.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/rules/Attempts.h"
#include "kq/rules/Campaign.h"
#include "kq/scene/SceneManager.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/Stage.h"
#include "vtk/pub/PubDesignGlobal.h"

namespace {

// The elite stage of a chapter, which can be fought only a few times a day.
class EliteMissionOpenLayer : public StageLayer {
public:
	explicit EliteMissionOpenLayer(int chapter);

private:
	void fight() override;
	void sweep();

	int leftFightTime() const;
	// Whether the player may fight once more today. If not, he is offered more attempts.
	bool hasAttempt();
	void offerAttempt();

	const int chapter;
};

// The base is built before the field `chapter`, so its arguments use the parameter. The chapter
// must have a row, as it is read unchecked.
EliteMissionOpenLayer::EliteMissionOpenLayer(int chapter)
    : StageLayer("EliteDungeonsUI_OPenUINew", PubModel::getInstance().getCopy(chapter)->elite_level,
                 InteractUser::getInstance().getElitePveById(chapter).stars, EMDropLocation::ELITE_COPY),
      chapter(chapter)
{
	onRelease("T_Btn_Back", {ClickSound::Close, "EliteDungeonsUI_OPenUINew+T_Btn_back"},
	          [this] { removeFromParent(); });
	onRelease("T_Btn_Attack_2", {ClickSound::Button, "EliteDungeonsUI_OPenUINew+T_Btn_Attack_2"}, [this] { fight(); });
	onRelease("T_Btn_Clear", [this] { sweep(); });
	control("T_Btn_Clear").setVisible(canSweep(eliteSweepLevel));
	onRelease("T_Btn_Buy_0", [this] {
		// The offer follows only if the player can cover the price. The purchase itself is sent
		// from offerAttempt().
		if (Costs().money(PubDesignGlobal::MOENY_BUY_ELITE_PVE_TIME).cover()) {
			offerAttempt();
		}
	});
	const auto showAttempts = [this] { control("T_Value_Remainder").setText(std::to_string(leftFightTime())); };
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, showAttempts);
	// The listener acts only on later changes, so the first number is set by hand.
	showAttempts();
}

void EliteMissionOpenLayer::fight()
{
	if (!isReady()) {
		return;
	}
	SoundManager::getInstance().playEffect("jq_22");
	// When no attempt is left the offer appears in place of the fight, and the sound has already
	// been played.
	if (hasAttempt()) {
		// The scene changes only on success, because the fight needs the rewards from the reply.
		const auto enter = [this](const Event& reply) {
			SceneManager::relpaceScene("SceneEliteFight", stage->stage_levels, reply["rewards"], chapter, stars);
		};
		ask(InteractPve::getInstance().startElitePve(chapter), {.onSuccess = enter, .mustArrive = true});
	}
}

void EliteMissionOpenLayer::sweep()
{
	if (isReady() && hasAttempt()) {
		ask(InteractPve::getInstance().raidElitePve(chapter, 1), [this](const Event& reply) {
			// A single sweep brings one set of rewards, while the result window takes a list,
			// hence the list of one. Continuing calls sweep() again, so readiness and attempts are
			// checked anew for each round.
			showSwept({.rewardsList = engine::Value::list({reply["rewards"]}),
			           .leftFightTime = leftFightTime(),
			           .onContinue = whileHere([this] { sweep(); })},
			          reply);
		});
	}
}

int EliteMissionOpenLayer::leftFightTime() const
{
	return eliteAttemptsLeft(InteractUser::getInstance().getElitePveTimesById(chapter));
}

// Returns false even when it has made the offer. A bought attempt does not resume the fight or
// sweep, and the player has to tap again.
bool EliteMissionOpenLayer::hasAttempt()
{
	const bool has = leftFightTime() > 0;
	if (!has) {
		offerAttempt();
	}
	return has;
}

void EliteMissionOpenLayer::offerAttempt()
{
	// Success needs no handler of its own: the constructor's listener rewrites the number of
	// attempts when the record changes.
	const auto buy = whileHere([this] { ask(InteractPve::getInstance().buyElitePveTime(chapter), nullptr); });
	NewTipsWnd::show(EmVipRight::buy_hard_copy_num, buy, chapter);
}

} // namespace

static const ScreenEntry<EliteMissionOpenLayer, int> entry("EliteMissionOpenLayer", 1);
