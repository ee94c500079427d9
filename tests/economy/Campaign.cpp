/*
 * Decides how a lord spends his stamina on stages. The habit takes the rewards that are waiting,
 * then tries one kind of fight after the other and returns as soon as one has taken place, so a
 * call makes one fight at most. fightStage and fightElite tell it by their result whether that
 * happened.
 */
#include "tests/economy/Life.h"

#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/packed/Chapter.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/Stage.h"
#include "vtk/pub/PubDesign.h"

#include <algorithm>

namespace {

constexpr int sweepLevel = 20;

bool canPay(Life& life, const LevelDM& stage)
{
	return life.lord().life.amount >= stage.life && life.lord().level >= stage.min_level;
}

// Returns false if there was no fight.
bool fightElite(Life& life, const CopyDM& chapter)
{
	practice::Player& lord = life.lord();
	const int id = chapter.id;
	const LevelDM& stage = *chapter.elite_level;
	if (lord.elitePveTimes[id]->used >= PubDesign::ELITE_PVE_MAX_TIME || !canPay(life, stage)) {
		return false;
	}
	// Null as long as he hasn't won this stage.
	const packed::Stage* const won = lord.elitePves[id];
	// With three stars and level 20 he raids the stage, which needs no simulated fight.
	if (won && won->stars == 3 && lord.level >= sweepLevel) {
		return life.does("raidElitePve", {id, 1});
	}
	if (!life.dares(stage.stage_levels, stage.fightValue)) {
		return false;
	}
	const auto started = life.ask("startElitePve", {id});
	// If the start was refused, the empty Result skips the report. A lost fight isn't reported
	// either, but still returns true, as it did begin.
	if (const auto result = started ? life.fight(stage.stage_levels) : Life::Result(); result.won) {
		life.does("logElitePve", {id, true, result.time, result.combo, result.hp, (*started)["rewards"], ""});
	}
	return started.has_value();
}

bool fightStage(Life& life, const LevelDM& stage)
{
	// He needs the stamina and level for the stage, and must also dare to fight there.
	if (!canPay(life, stage) || !life.dares(stage.stage_levels, stage.fightValue)) {
		return false;
	}
	const auto started = life.ask("startPve", {stage.id});
	if (const auto result = started ? life.fight(stage.stage_levels) : Life::Result(); result.won) {
		life.does("logPve", {stage.id, true, result.time, result.combo, 100 * result.hp, (*started)["rewards"], ""});
	}
	return started.has_value();
}

// Follows the missions as far as he can, then fights for stars that he has missed, and for heroes in the elite stages.
// The rest of his stamina goes to the last stage.
const DailyHabit habit("campaign", [](Life& life) {
	practice::Player& lord = life.lord();
	const PubModel& design = life.design();
	life.does("rewardMission");
	life.does("acceptMission");
	for (int chapter = 1; chapter <= lord.pveRewards.size(); ++chapter) {
		for (int chest = 1; chest <= 3; ++chest) {
			// Chests count from 1 in the request but from 0 in this array.
			if (lord.pveRewards[chapter]->em_pveRewardStatus[chest - 1] == EMPveRewardStatus::FINISHED_UNACCEPTED) {
				life.does("openCopyBox", {chapter, chest});
			}
		}
	}
	const auto isWon = [&](int id) { return std::ranges::count(lord.pves, id, &packed::Stage::id) > 0; };
	if (const auto next = design.getLevel(lord.levelId); next && !isWon(lord.levelId) && fightStage(life, *next)) {
		return;
	}
	for (const packed::Stage& won : lord.pves) {
		constexpr double strongEnough = 1.6;
		const auto stage = design.getLevel(won.id);
		// A stage with a fight value of 1000 is repeated for its stars from 1600 on. Returning
		// right after the fight also means that the loop doesn't go on over a list that the fight
		// may have changed.
		if (won.stars < 3 && life.fightValue() >= strongEnough * stage->fightValue && fightStage(life, *stage)) {
			return;
		}
	}
	for (int chapter = lord.eliteCopyId; chapter >= 1; --chapter) {
		// An elite stage is tried only after the last normal stage of its chapter has been won,
		// beginning with the latest chapter.
		if (isWon(design.getCopy(chapter)->levels.lastNumber()) && fightElite(life, *design.getCopy(chapter))) {
			return;
		}
	}
	for (int place = lord.pves.size(); place >= 1 && lord.level >= sweepLevel; --place) {
		if (lord.pves[place]->stars == 3 && life.does("raidPve", {lord.pves[place]->id, 1})) {
			return;
		}
	}
	// Reached if no raid was possible, for instance below level 20: he fights the last stage in
	// his list again.
	if (lord.pves.size() > 0) {
		fightStage(life, *design.getLevel(lord.pves[lord.pves.size()]->id));
	}
});

} // namespace
