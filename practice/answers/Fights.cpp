/*
 * Runs the fights for normal and elite stages. A start request checks that the stage is open and
 * begins a fight under a key; the log request must build the same key from the same name and id to
 * end it. A victory is turned into stars, kept as the best result in pves or elitePves, and opens
 * what comes next. Only normal stages count towards the chests of a chapter. Revivals change the
 * current fight in player.fight and so need one that isn't over.
 */
#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/StarConditionDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Attempts.h"
#include "kq/rules/Revivals.h"
#include "practice/Judge.h"
#include "practice/Server.h"
#include "practice/answers/Merchants.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMFightRevivalType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/em/EMStarCondition.h"
#include "vtk/packed/Chapter.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/Stage.h"
#include "vtk/pub/PubVip.h"

#include <algorithm>

using engine::Value;

namespace practice {

namespace {

constexpr int allStars = 3;

// Health and combo must exceed the goal, while time may equal it: with a goal of 50, exactly 50
// percent health fails, but exactly 50 in time passes.
bool isReached(const StarConditionDM& goal, const FightResult& result)
{
	const double value = goal.value;
	switch (goal.em_starCondition) {
	case EMStarCondition::HP: return result.hp > value;
	case EMStarCondition::COMBO: return result.combo > value;
	default: return result.time <= value;
	}
}

int starsFor(const LevelDM& stage, const FightResult& result)
{
	// The goal for three stars stands alone: reaching it gives three even if the goal for two was
	// missed. A victory that reaches neither is still worth one star.
	if (stage.star3Condition && isReached(*stage.star3Condition, result)) {
		return allStars;
	}
	return stage.star2Condition && isReached(*stage.star2Condition, result) ? 2 : 1;
}

// Remembers the best result in a stage. Returns true for the first victory with all stars.
bool improve(Numbered<packed::Stage>& stages, int id, int stars)
{
	auto stage = std::ranges::find(stages, id, &packed::Stage::id);
	if (stage == stages.end()) {
		stages.add({id});
		stage = std::prev(stages.end());
	}
	// A worse result never lowers the record. Going from 2 stars to 3 returns true, a further 3
	// returns false, so the star rewards are drawn once for each stage.
	const int before = std::exchange(stage->stars, std::max(stage->stars, stars));
	return before < allStars && stars == allStars;
}

// The star rewards that the player draws; with a higher VIP level there are more.
Goods drawStarRewards(Player& player, const LevelDM& stage)
{
	Goods all = goodsOf(stage.star3Drops);
	Goods drawn;
	// Each drawn reward leaves the pool, so no entry is drawn twice, and the draw ends early if
	// the pool runs out.
	while (!all.empty() && std::ssize(drawn) < PubVip::star3_reward_count(player.vip)) {
		const auto one = all.begin() + player.server.dice.whole(0, std::ssize(all) - 1);
		drawn.push_back(*one);
		all.erase(one);
	}
	return drawn;
}

// The record and id say where the result is kept: normal stages use their own number in pves,
// elite stages the number of their chapter in elitePves.
Reply reward(Player& player, const LevelDM& stage, Numbered<packed::Stage>& record, int id, const FightResult& result)
{
	const int stars = starsFor(stage, result);
	Reply reply{{"star_count", stars}, {"is_hit_superMysteryShop", meetsMerchant(player)}};
	if (improve(record, id, stars)) {
		const Goods rewards = drawStarRewards(player, stage);
		player.deliver(rewards);
		// An empty list would show a draw without cards.
		reply.values.set("first_star3_rewards", rewards.empty() ? Value() : pack(rewards));
	}
	return reply;
}

// Every five stars of a chapter earn a chest.
void countStars(Player& player, const CopyDM& chapter)
{
	constexpr int forChest = 5;
	packed::Chapter* const record = player.pveRewards[chapter.id];
	if (!record) {
		return;
	}
	// The sum is built anew from all stages, so winning a stage again doesn't add its stars twice.
	record->stars = 0;
	for (const packed::Stage& stage : player.pves) {
		record->stars += chapter.levels[stage.id] ? stage.stars : 0;
	}
	int needed = 0;
	for (int& chest : record->em_pveRewardStatus) {
		needed += forChest;
		// With 11 stars the chests for 5 and 10 open and the one for 15 stays shut. Only
		// unfinished chests change, so one that was already accepted isn't offered again.
		if (chest == EMPveRewardStatus::UNFINISHED && record->stars >= needed) {
			chest = EMPveRewardStatus::FINISHED_UNACCEPTED;
		}
	}
}

void openNextStage(Player& player, int won)
{
	// Only a victory in the furthest stage moves the player on; replays of earlier ones don't.
	// After the last stage there is no next row, and both numbers stay.
	if (const auto next = player.design().getLevel(won + 1); next && won == player.levelId) {
		player.levelId = won + 1;
		player.copyId = next->copyId;
	}
}

Reply startStage(Player& player, const LevelDM& stage, FightRecord::Key key)
{
	if (player.level < stage.min_level) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	return beginFight(player, std::move(key), {{.em_properties = EMProperties::LIFE, .count = stage.life}},
	                  lootOf(player, stage.drops));
}

Reply startPve(Player& player, int id)
{
	const auto stage = player.design().getLevel(id);
	if (!stage || id > player.levelId) {
		return EMError::PVE_LEVEL_DATA_DONT_MATCH;
	}
	const FightRecord::Key key{"logPve", {id}};
	// If repeatStart has an answer, it is returned as it is, and startStage with its price in life
	// isn't reached.
	const auto again = repeatStart(player, key);
	return again ? *again : startStage(player, *stage, key);
}

Reply logPve(Player& player, int id, bool won, double time, double combo, double hpPercent, Value pickedUp)
{
	const FightResult result{time, combo, hpPercent, std::move(pickedUp)};
	return endVictory(player, won, {"logPve", {id}}, result, [&] {
		const auto stage = player.design().getLevel(id);
		// This must come before countStars, which reads the stars that reward has just stored in
		// player.pves.
		const Reply reply = reward(player, *stage, player.pves, id, result);
		countStars(player, *player.design().getCopy(stage->copyId));
		openNextStage(player, id);
		player.count(EMDailyMission::PVE);
		return reply;
	});
}

Reply startElitePve(Player& player, int id)
{
	const auto chapter = player.design().getCopy(id);
	packed::EliteAttempts* const today = player.elitePveTimes[id];
	if (!chapter || !chapter->elite_level || !today || id > player.eliteCopyId) {
		return EMError::PVE_LEVEL_DATA_DONT_MATCH;
	}
	// Asked before the attempts are checked, so that a fight begun with the day's last attempt can
	// still be repeated.
	if (const auto again = repeatStart(player, {"logElitePve", {id}})) {
		return *again;
	}
	if (eliteAttemptsLeft(*today) <= 0) {
		return EMError::PVE_NOT_ENOUGH_ELITE_TIME;
	}
	const Reply reply = startStage(player, *chapter->elite_level, {"logElitePve", {id}});
	// An attempt is used up only if the fight has really begun.
	today->used += reply.code ? 0 : 1;
	return reply;
}

Reply logElitePve(Player& player, int id, bool won, double time, double combo, double hpShare, Value pickedUp)
{
	// Here health arrives as a share, so 0.6 becomes 60 to fit the percent scale that logPve uses.
	const FightResult result{time, combo, 100 * hpShare, std::move(pickedUp)};
	return endVictory(player, won, {"logElitePve", {id}}, result, [&] {
		const Reply reply = reward(player, *player.design().getCopy(id)->elite_level, player.elitePves, id, result);
		// Without a next chapter the number stays at the last one.
		if (id == player.eliteCopyId && player.design().getCopy(id + 1)) {
			++player.eliteCopyId;
		}
		player.count(EMDailyMission::ELITE_PVE);
		return reply;
	});
}

Reply revive(Player& player, int em_fightRevivalType)
{
	if (player.fight.isOver() || player.fight.revivals == mostRevivals) {
		return EMError::PVE_NO_START_LOG;
	}
	const int refusal =
	    player.trade({{.em_properties = EMProperties::MONEY, .count = revivalPrice(em_fightRevivalType)}});
	// The revival counts only once it is paid for. The comparison adds one blessing for the SUPER
	// type and none for others.
	if (!refusal) {
		++player.fight.revivals;
		player.fight.blessings += em_fightRevivalType == EMFightRevivalType::SUPER;
	}
	return refusal;
}

const Feature fights([](Answers& answer) {
	answer("startPve", startPve);
	answer("logPve", logPve);
	answer("startElitePve", startElitePve);
	answer("logElitePve", logElitePve);
	answer("fightRevival", revive);
});

} // namespace

} // namespace practice
