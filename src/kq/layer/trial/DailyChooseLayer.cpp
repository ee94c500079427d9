/*
 * Shows a chosen difficulty of a trial with the player's battle team and starts the fight or the
 * sweep. The numbers that change are read anew every second and whenever the player's record
 * changes. Both ways to play check what is left today, and without fights they hand over to the
 * callback that offers more. A fight then asks the server and changes the scene on success, while
 * a sweep stays here and shows its rewards.
 */
#include "kq/component/dialog/NewTipsWnd.h"
#include "kq/component/dialog/RaidShow.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/hero/TeamSlots.h"
#include "kq/dm/ActivityDM.h"
#include "kq/dm/HeroFightDM.h"
#include "kq/dm/HeroFightSublevels.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Trials.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/Icons.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

using engine::numberText;

namespace {

// The last look at the team before a trial. A difficulty that has been won can also be swept.
class DailyChooseLayer : public PopUp {
public:
	DailyChooseLayer(int em_activityCopy, int chapter, Found<HeroFightSublevels> difficulty,
	                 std::function<void()> offerFights);

private:
	void refresh();
	void fight();
	void sweep();

	// Nothing is left to do if the trial has ended meanwhile.
	Trial::Day today() const { return activity ? trial.today(*activity) : Trial::Day(); }
	// Needs an activity. fight() and sweep() come here only after they have found fights left.
	const engine::Value& activityId() const { return activity->getPublicActivity().id; }
	static int tickets() { return InteractUser::getInstance().getPropCount(EMProp::SAO_DANG_QUAN); }

	// The order of these fields matters: activity is found through trial, and canRaid comes last
	// because it needs difficulty and calls today(), which reads trial and activity.
	const Trial trial;
	const int chapter;
	const Found<ActivityDM> activity;
	const Found<HeroFightSublevels> difficulty;
	const std::function<void()> offerFights;
	// Settled once when the pop-up opens. A level gained while it is open doesn't change it.
	const bool canRaid;
};

// canRaid reads this->difficulty, because the parameter of the same name has been moved from by
// then. Besides the level for sweeping, it asks that the difficulty's id isn't above the last one
// won: with won at 3, the ids up to 3 can be swept.
DailyChooseLayer::DailyChooseLayer(int em_activityCopy, int chapter, Found<HeroFightSublevels> difficulty,
                                   std::function<void()> offerFights)
    : PopUp("DailyMission_HeroChoose", "Panel_MissionOpenUI", "Button_Arrow"), trial(Trial::of(em_activityCopy)),
      chapter(chapter), activity(trial.activityOf(chapter)), difficulty(std::move(difficulty)),
      offerFights(std::move(offerFights)),
      canRaid(InteractUser::getInstance().record().level >= PubDesignGlobal::SHILIA_SAODANG_KAIQI_LEVEL &&
              this->difficulty->id <= today().won)
{
	const User& lord = InteractUser::getInstance().record();
	control("T_Icon_user").setPicture(Utils::getPortrait(lord.em_roleType));
	control("T_Text_Title").setText(trial.chapters()[chapter]->name);
	control("T_Text_Difficult").setText(numberText(this->difficulty->em_difficulty));
	control("T_Num_Suggest_combat").setText(numberText(this->difficulty->fightValue));
	for (const char* const part : {"Text_Sweep", "Image_Sweep", "T_Text_SweepNumber", "T_Btn_Cancel"}) {
		control(part).setVisible(canRaid);
	}
	// The cooldown is passed as a function, so the current value can be asked for at any time, not
	// just the one from the opening.
	showBattleTeam(*this, {.onFight = [this] { fight(); }, .cooldown = [this] { return today().cooldown; }});
	onRelease("T_Btn_Fight", {ClickSound::Button, "DailyMission_HeroChoose+T_Btn_Fight"}, [this] { fight(); });
	onRelease("T_Btn_Cancel", ClickSound::None, [this] { sweep(); });
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
	every(1, [this] { refresh(); });
	refresh();
}

void DailyChooseLayer::refresh()
{
	const int cooldown = today().cooldown;
	// The time and T_Image_61 take turns: with a cooldown of 90 only the time is visible, with 0
	// only the image.
	control("T_Text_Time").setVisible(cooldown > 0);
	control("T_Text_Time").setText(Utils::formatTime(cooldown).all());
	control("T_Image_61").setVisible(cooldown == 0);
	control("T_Text_SweepNumber").setText(std::to_string(tickets()));
	control("T_Num_user_combat").setText(numberText(RoleProp::getRoleProperties().fightValue));
}

void DailyChooseLayer::fight()
{
	// Comes before the cooldown, since waiting doesn't help a player who has no fight left.
	if (today().fightsLeft == 0) {
		return offerFights();
	}
	if (today().cooldown > 0) {
		return showCommonTip(LocaleGlobal::fightCooling);
	}
	// The scene needs the rewards from the reply, so it can't be entered before the server has
	// answered.
	const auto enter = [this](const Event& reply) {
		SceneManager::relpaceScene("SceneHeroFight", trial.fightKind, difficulty->stage_levels, reply["rewards"],
		                           activityId(), chapter, difficulty->id);
	};
	ask(InteractActivity::getInstance().startActivityCopy(activityId(), InteractUser::getInstance().record().id,
	                                                      activity->level_id, difficulty->id),
	    {.onSuccess = enter, .mustArrive = true});
}

// The player doesn't have to wait for the next fight.
void DailyChooseLayer::sweep()
{
	// Tickets come first: a player with neither tickets nor fights gets the window about the
	// tickets.
	if (tickets() == 0) {
		return NewTipsWnd::show(EmVipRight::receive_tickets_num, nullptr);
	}
	if (today().fightsLeft == 0) {
		return offerFights();
	}
	ask(InteractActivity::getInstance().raidActivityCopy(activityId(), activity->level_id, difficulty->id, 1, ""),
	    [this](const Event& reply) {
		    // The fight just used is subtracted by hand, because new activity data is only
		    // requested below. With 3 fights before the sweep, the result shows 2. One sweep
		    // brings one set of rewards, hence the list with a single entry.
		    showRaid(*this, {.rewardsList = engine::Value::list({reply["rewards"]}),
		                     .leftFightTime = today().fightsLeft - 1,
		                     .usesTickets = true,
		                     .onContinue = whileHere([this] { sweep(); })});
		    // Brings the server's own count, which sweep() checks when the player goes on.
		    ask(InteractActivity::getInstance().loadActivityDatas(), nullptr);
	    });
}

// The example difficulty comes from a function, so the tables aren't read while static objects are
// still being built.
const ScreenEntry<DailyChooseLayer, int, int, Found<HeroFightSublevels>, std::function<void()>> entry(
    "DailyChooseLayer", EMActivityCopy::GONG_CHENG, 1,
    [] { return Trial::of(EMActivityCopy::GONG_CHENG).chapters().first()->sublevels.first(); }, [] {});

} // namespace
