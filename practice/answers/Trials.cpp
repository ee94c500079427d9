/*
 * Answers the requests to start, finish, sweep and buy fights in trials, and opens the trials as
 * activities. Starting, sweeping and buying build an Attempt, which turns the activity id into the
 * trial's rules, the player's TrialDay and the chosen difficulty. The TrialDay links the requests:
 * a start counts a fight and sets the cooldown, a victory raises `won`, and a sweep is limited by
 * `won`. A new day clears everything in it but `won`.
 */
#include "practice/answers/Trials.h"

#include "kq/dm/HeroFightDM.h"
#include "kq/dm/HeroFightSublevels.h"
#include "kq/rules/Trials.h"
#include "practice/Judge.h"
#include "practice/Server.h"
#include "practice/answers/Activities.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/packed/ActivityCopy.h"
#include "vtk/packed/Item.h"
#include "vtk/pub/PubCopyVIPBuyNum.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using engine::Value;

namespace practice {

namespace {

// All trials are always open.
void openTrials(Server& server)
{
	// Ids count up over the trials and their chapters, beginning with 9001. TrialRecord is keyed
	// by them, so another order of the rules would give a record to a different trial.
	int id = 9000;
	for (const TrialRules& trial : TrialRules::all()) {
		for (int chapter = 1; chapter <= trial.chapterCount; ++chapter) {
			const packed::ActivityCopy opened{trial.em_activityCopy, chapter};
			server.startActivity(Value::record(
			    {{"id", ++id}, {"em_activity", EMActivity::COPY}, {"datas", engine::Bytes{packed::write(opened)}}}));
		}
	}
}

// What a request is about.
struct Attempt {
	Attempt(Player& player, int activityId, int levelId)
	{
		const auto& activities = player.server.activities();
		const auto activity = std::ranges::find_if(activities, [=](const Value& each) {
			return each["id"] == activityId && each["em_activity"] == EMActivity::COPY;
		});
		// Without the activity all three members stay null. So callers check `trial` or
		// `difficulty` before they touch `day`.
		if (activity == activities.end()) {
			return;
		}
		const auto opened = packed::read<packed::ActivityCopy>((*activity)["datas"].text());
		trial = &TrialRules::of(opened.em_activityCopy);
		// This creates an empty record on the first request for the activity, even if that request
		// is refused later. The pointer stays valid when the map gets more entries.
		day = &player.of<TrialRecord>().days[activityId];
		// The activity fixes the chapter; the request only chooses the difficulty within it.
		difficulty = trial->chapters(player.design())[opened.level_id]->sublevels[levelId];
	}

	Goods drops(const Player& player) const
	{
		Goods goods = goodsOf(difficulty->drops);
		for (packed::Item& item : goods) {
			// Three pieces of an item become six while the double reward activity is running.
			item.count *= isRunning(player.server, EMActivity::TEST_COPY_DOUBLE_REWARD) ? 2 : 1;
		}
		return goods;
	}
	int fightsLeft() const { return trial->fightsLeft(day->fights, day->bought); }
	// Const, yet it changes the player's record, because `day` points into it.
	void count(Player& player) const
	{
		++day->fights;
		player.count(trial->em_dailyMission);
	}

	// Null if there is no such activity.
	const TrialRules* trial = nullptr;
	TrialDay* day = nullptr;
	// Null if the trial has no such difficulty.
	Found<HeroFightSublevels> difficulty;
};

Reply start(Player& player, int activityId, int, int, int levelId)
{
	const Attempt attempt(player, activityId, levelId);
	if (!attempt.difficulty) {
		return EMError::ACTIVITY_ALREADY_FINISHED;
	}
	// Comes before the limits: the first start has already set the cooldown, which would refuse
	// the repetition. Nothing is counted again on this path.
	if (const auto again = repeatStart(player, {"logActivityCopy", {activityId, levelId}})) {
		return *again;
	}
	if (player.level < attempt.difficulty->min_level) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	// The cooldown ends at `readyAt` itself, so a start in that very second is accepted. Both
	// reasons give the same error.
	if (attempt.fightsLeft() < 1 || attempt.day->readyAt > player.server.now()) {
		return EMError::NOT_ENOUGH_CHALLENGE_TIME;
	}
	// Counted at the start, so a lost fight uses up an attempt, too.
	attempt.count(player);
	attempt.day->readyAt = player.server.now() + PubDesignGlobal::ACTIVITY_COPY_FIGHT_COOLING_TIME;
	return beginFight(player, {"logActivityCopy", {activityId, levelId}}, {}, attempt.drops(player));
}

Reply finish(Player& player, int activityId, int, int levelId, bool won, double time, double combo, double hpPercent,
             Value drops)
{
	const FightResult result{time, combo, hpPercent, std::move(drops)};
	return endVictory(player, won, {"logActivityCopy", {activityId, levelId}}, result, [&] {
		// A later victory at an easier difficulty must not lower the record: after 5, winning 3
		// leaves 5.
		int& mastered = player.of<TrialRecord>().days[activityId].won;
		mastered = std::max(mastered, levelId);
		return Reply();
	});
}

Reply sweep(Player& player, int activityId, int, int levelId, int times)
{
	const Attempt attempt(player, activityId, levelId);
	// With `won` at 3, difficulties up to 3 can be swept. The test for the difficulty must come
	// first, because `day` is null without an activity.
	if (!attempt.difficulty || levelId > attempt.day->won || times != 1) {
		return EMError::PARAM_ERROR;
	}
	if (attempt.fightsLeft() < 1) {
		return EMError::NOT_ENOUGH_CHALLENGE_TIME;
	}
	const Goods drops = attempt.drops(player);
	const packed::Item ticket{.em_properties = EMProperties::PROP, .id = EMProp::SAO_DANG_QUAN, .count = 1};
	// A refused trade returns here, before the fight is counted. The cooldown is neither checked
	// nor set by a sweep.
	if (const int refusal = player.trade({ticket}, drops)) {
		return refusal;
	}
	attempt.count(player);
	return {{"rewards", pack(drops)}};
}

Reply buy(Player& player, int activityId)
{
	// Buying concerns the whole trial. Difficulty 1 only completes the arguments, and just `trial`
	// is checked.
	const Attempt attempt(player, activityId, 1);
	if (!attempt.trial) {
		return EMError::ACTIVITY_ALREADY_FINISHED;
	}
	// The price depends on how many fights were bought before this one today.
	int& bought = attempt.day->bought;
	return player.buy({.count = bought,
	                   .most = player.timesAllowed(EmVipRight::copyNum),
	                   .price = PubCopyVIPBuyNum::cost_money(attempt.trial->em_activityCopy, bought)});
}

Value progressOf(Player& player)
{
	Value records = Value::list();
	for (const auto& [activityId, day] : player.of<TrialRecord>().days) {
		records.append(Value::record({{"publicActivity_id", activityId},
		                              {"level_id", day.won},
		                              {"fight_times", day.fights},
		                              {"buy_times", day.bought},
		                              {"cooling_time", day.readyAt}}));
	}
	return records;
}

const ProgressSource source(progressOf);

const Feature features([](Answers& answer) {
	answer.opening(openTrials);
	answer.eachDay([](Player& player) {
		for (auto& [activity, day] : player.of<TrialRecord>().days) {
			// A day with 4 won, 3 fights and 1 bought becomes 4, 0, 0; the cooldown is cleared as
			// well.
			day = {.won = day.won};
		}
	});
	answer("startActivityCopy", start);
	answer("logActivityCopy", finish);
	answer("raidActivityCopy", sweep);
	answer("buyCopyActivity", buy);
});

} // namespace

} // namespace practice
