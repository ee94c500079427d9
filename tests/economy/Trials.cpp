/*
 * Plays the trials that run as activities. For each one it finds the chapter that is open and
 * tries the difficulties from the hardest down, raiding with tickets where he has won before and
 * fighting where he dares. Attempts are kept per activity, so raids and fights draw on the same
 * daily limit.
 */
#include "tests/economy/Life.h"

#include "kq/dm/HeroFightDM.h"
#include "kq/dm/HeroFightSublevels.h"
#include "kq/model/PubModel.h"
#include "practice/answers/Trials.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/em/EMProp.h"
#include "vtk/packed/ActivityCopy.h"
#include "vtk/packed/Slot.h"
#include "vtk/pub/PubDesign.h"

namespace {

const Rows<HeroFightDM>& chaptersOf(int em_activityCopy, const PubModel& design)
{
	// The kind of trial chooses the table; whatever isn't named here falls to the castle defence.
	switch (em_activityCopy) {
	case EMActivityCopy::ZHAN_JIANG: return design.getHeroesFight();
	case EMActivityCopy::SHA_DI: return design.getEnemyAttack();
	case EMActivityCopy::GONG_CHENG: return design.getCastleAttack();
	default: return design.getCastleDefence();
	}
}

bool hasTicket(const practice::Player& lord)
{
	return std::ranges::count(lord.items, static_cast<int>(EMProp::SAO_DANG_QUAN), &packed::Slot::id) > 0;
}

bool hasAttempt(practice::Player& lord, int activity)
{
	return lord.of<practice::TrialRecord>().days[activity].fights < PubDesign::ACTIVITY_COPY_SHA_DI_TIMES;
}

// Returns false if he can't or doesn't dare to fight there.
bool fight(Life& life, int activity, int kind, const HeroFightSublevels& difficulty)
{
	practice::Player& lord = life.lord();
	const practice::TrialDay& day = lord.of<practice::TrialRecord>().days[activity];
	const int id = difficulty.id;
	if (lord.level < difficulty.min_level) {
		return false;
	}
	// Raids need an earlier win at this difficulty or a harder one, as ids are compared by size.
	if (day.won >= id) {
		// This takes a moment only.
		while (hasTicket(lord) && hasAttempt(lord, activity) &&
		       life.does("raidActivityCopy", {activity, kind, id, 1, ""})) {
		}
	}
	// Asked again after the raids, which may have used the last attempts. He also waits until the
	// time at which the next fight is allowed.
	if (!hasAttempt(lord, activity) || day.readyAt > lord.server.now() ||
	    !life.dares(difficulty.stage_levels, difficulty.fightValue)) {
		return false;
	}
	const auto started = life.ask("startActivityCopy", {activity, lord.id, kind, id});
	if (const auto result = started ? life.fight(difficulty.stage_levels) : Life::Result(); result.won) {
		life.does("logActivityCopy",
		          {activity, kind, id, true, result.time, result.combo, 100 * result.hp, (*started)["rewards"], ""});
	}
	// True even after a defeat, because the attempt was made.
	return started.has_value();
}

// The hardest difficulty that he masters, in each of the trials.
const DailyHabit habit("trials", [](Life& life) {
	practice::Player& lord = life.lord();
	if (!life.isOpen(EMFunction::shilian)) {
		return;
	}
	// A copy, so that the list can't change under the loop while requests are answered.
	for (const engine::Value& activity : std::vector(lord.server.activities())) {
		const int id = activity["id"].toInt();
		if (activity["em_activity"] != EMActivity::COPY) {
			continue;
		}
		const auto opened = packed::read<packed::ActivityCopy>(activity["datas"].text());
		const auto& difficulties = chaptersOf(opened.em_activityCopy, life.design())[opened.level_id]->sublevels;
		for (int difficulty = difficulties.size(); difficulty >= 1; --difficulty) {
			if (fight(life, id, opened.em_activityCopy, *difficulties[difficulty])) {
				// Ends the whole run after one fight, so the other trials wait for the next one.
				return;
			}
		}
	}
});

} // namespace
