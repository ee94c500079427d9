/*
 * Keeps the stage and the end of three battles in a fixed table. load() only sends the queries;
 * the table changes when update() is called with a stage. Screens look battles up by feature,
 * while updates find them by activity.
 */
#include "kq/interact/TimedBattles.h"

#include "kq/interact/InteractGuildBattle.h"
#include "kq/interact/InteractMelee.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMFunction.h"
#include "vtk/pub/PubDesign.h"

#include <algorithm>

bool isBattleOn(std::int64_t em_activitystage)
{
	return em_activitystage == EMActivitystage::COUNTDOWN || em_activitystage == EMActivitystage::RUNNING;
}

std::int64_t TimedBattle::secondsLeft() const
{
	return Utils::getLeftTime(end);
}

TimedBattles::TimedBattles()
    : battles{{
          {EMFunction::melee, EMActivity::ACTIVITY_MELEE, PubDesign::ACTIVITY_MELEE_RUNNING_TIME},
          {EMFunction::activityChangAn, EMActivity::ACTIVITY_BATTLE_CHANGAN, PubDesign::ACTIVITY_CHANGAN_RUNNING_TIME},
          {EMFunction::activitySupremacy, EMActivity::ACTIVITY_BATTLE_STRIVE, PubDesign::ACTIVITY_STRIVE_RUNNING_TIME},
      }}
{
}

void TimedBattles::load()
{
	InteractMelee::getInstance().queryMeleeStatus().send();
	InteractGuildBattle::getInstance().queryBattleChanganStatus().send();
	InteractGuildBattle::getInstance().queryStriveBattleStatus().send();
}

TimedBattle* TimedBattles::find(int em_function)
{
	const auto battle = std::ranges::find(battles, em_function, &TimedBattle::em_function);
	// The pointer leads into the table itself, so changes made through it last.
	return battle == battles.end() ? nullptr : &*battle;
}

void TimedBattles::update(int em_activity, int em_activitystage, std::int64_t secondsLeft)
{
	const auto battle = std::ranges::find(battles, em_activity, &TimedBattle::em_activity);
	if (battle == battles.end()) {
		return;
	}
	// During the countdown the seconds run to the start, so the duration is added: 300 seconds
	// before a battle of 30 minutes, the end is 2100 seconds away.
	const int yetToCome = em_activitystage == EMActivitystage::COUNTDOWN ? 60 * battle->minutes : 0;
	battle->em_activitystage = em_activitystage;
	battle->end = Utils::getServerTime() + secondsLeft + yetToCome;
	// The mark survives the step from countdown to running, so one battle isn't announced twice.
	// Any other stage clears it for the next battle.
	battle->isAnnounced = battle->isAnnounced && battle->isOn();
}
