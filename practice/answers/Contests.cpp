/*
 * Adds up the yuanbao that a player buys or spends during contests and mails him the reward of a
 * tier once he reaches it. Purchases and spending both go through count, which picks the running
 * activities of the matching kind and updates a record for each activity id. progressOf lists the
 * same records, and each day those of daily contests are dropped. tiersOf writes tiers in the
 * packed form that count reads.
 */
#include "practice/answers/Contests.h"

#include "engine/NearestInt.h"
#include "practice/Answers.h"
#include "practice/RewardMail.h"
#include "practice/Server.h"
#include "practice/answers/Activities.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"
#include "vtk/packed/ActivityPeriod.h"
#include "vtk/packed/ActivityTier.h"

#include <algorithm>
#include <map>
#include <vector>

using engine::Value;

namespace practice {

namespace {

using Kind = EMActivity;

struct Contest {
	int em_activity;
	int em_reward;
	bool countsSpending;
	// Counts each purchase on its own and not their sum.
	bool isSingle = false;
	// Begins anew each day.
	bool isDaily = false;
};

// The flags go by position, so a daily row has to spell out isSingle too.
constexpr Contest contests[] = {
    {Kind::BUY_MONEY, EMReward::ACTIVITY_BUY_MONEY, false, true},
    {Kind::BUY_TOTAL_MONEY, EMReward::ACTIVITY_BUY_TOTAL_MONEY, false},
    {Kind::CONSUME_MONEY, EMReward::ACTIVITY_CONSUME_MONEY, true},
    {Kind::EVERY_DAY_BUY_TOTAL_MONEY, EMReward::ACTIVITY_EVERY_DAY_BUY_TOTAL_MONEY, false, false, true},
    {Kind::EVERY_DAY_CONSUME_TOTAL_MONEY, EMReward::ACTIVITY_EVERY_DAY_CONSUME_MONEY, true, false, true},
};

const Contest* contestOf(const Value& em_activity)
{
	const auto* const contest = std::ranges::find(contests, em_activity.integer(), &Contest::em_activity);
	return contest == std::end(contests) ? nullptr : contest;
}

constexpr int tierCount = 4;

// A player's progress in a contest.
struct Progress {
	int em_activity = 0;
	int total = 0;
	std::vector<int> reached = std::vector<int>(tierCount);
};

struct ContestRecord {
	std::map<int, Progress> byActivity;
};

// A fifth of the yuanbao comes back, in things that a lord always needs.
Goods rewardFor(int yuanbao)
{
	// Each of the two goods makes up half of the fifth, hence 5 * 2. For 100 yuanbao that gives
	// 100 * 5 / 10 = 50 stones and 100 * 1500 / 10 = 15000 souls. Dividing last loses less to
	// rounding.
	constexpr int part = 5 * 2;
	constexpr int stones = 5;
	constexpr int souls = 1500;
	return {
	    {.em_properties = EMProperties::PROP, .id = EMProp::EQUIP_BREAK_QIANGHUASHI, .count = yuanbao * stones / part},
	    {.em_properties = EMProperties::HERO_SOUL, .count = yuanbao * souls / part}};
}

void forgetFinished(Player& player)
{
	std::erase_if(player.of<ContestRecord>().byActivity, [&player](const auto& entry) {
		return std::ranges::none_of(player.server.activities(),
		                            [&entry](const Value& activity) { return activity["id"] == entry.first; });
	});
}

void count(Player& player, bool isSpending, int yuanbao)
{
	forgetFinished(player);
	for (const Value& activity : player.server.activities()) {
		const Contest* const contest = contestOf(activity["em_activity"]);
		if (!contest || contest->countsSpending != isSpending) {
			continue;
		}
		Progress& progress = player.of<ContestRecord>().byActivity[activity["id"].toInt()];
		// The daily reset finds the contest by this, without looking at the activity.
		progress.em_activity = contest->em_activity;
		if (contest->isSingle) {
			// Only the total starts over, while the reached tiers stay. With tiers at 100 and 500,
			// a purchase of 600 brings both rewards, and another 600 brings nothing.
			progress.total = 0;
		}
		engine::increase(progress.total, yuanbao);
		// The data begins with the period, and the tiers follow it.
		const std::string tiers = activity["datas"].text().substr(packed::ActivityPeriod::length);
		for (const auto& tier : unpack<packed::ActivityTier>(engine::Bytes{tiers})) {
			int& isReached = progress.reached[tier.number - 1];
			if (!isReached && progress.total >= tier.need) {
				isReached = 1;
				Goods goods(tier.rewards.begin(), tier.rewards.end());
				// Slots of a tier that hold no reward must not get into the mail.
				std::erase_if(goods, [](const packed::Item& item) { return item.em_properties == 0; });
				sendReward(player, contest->em_reward, std::move(goods));
			}
		}
	}
}

Value progressOf(Player& player)
{
	Value records = Value::list();
	for (const auto& [id, progress] : player.of<ContestRecord>().byActivity) {
		// One byte for each tier, with the value 0 or 1 rather than a digit.
		const std::string flags(progress.reached.begin(), progress.reached.end());
		records.append(Value::record({{"publicActivity_id", id},
		                              {"totalMoney", progress.total},
		                              {"values", engine::Bytes{flags}},
		                              {"lastUpdateTime", player.server.now()}}));
	}
	return records;
}

const ProgressSource source(progressOf);

const Feature feature([](Answers& answer) {
	answer.eachDay([](Player& player) {
		forgetFinished(player);
		// Without a record, the next count begins at zero with no tier reached, so the rewards of
		// a daily contest can be won again.
		std::erase_if(player.of<ContestRecord>().byActivity, [](const auto& entry) {
			const Contest* const contest = contestOf(entry.second.em_activity);
			return !contest || contest->isDaily;
		});
	});
});

} // namespace

std::optional<std::string> tiersOf(int em_activity)
{
	if (!contestOf(em_activity)) {
		return std::nullopt;
	}
	std::string tiers;
	int last = 0;
	for (const int need : {100, 500, 1000, 3000}) {
		packed::ActivityTier tier{.need = need};
		// Whoever reaches a tier also gets those below it, so each one pays only for the step from
		// the tier before: 100, 400, 500 and 2000 add up to 3000.
		std::ranges::copy(rewardFor(need - last), tier.rewards.begin());
		tiers += packed::write(tier);
		last = need;
	}
	return tiers;
}

void countPurchase(Player& player, int yuanbao)
{
	count(player, false, yuanbao);
}

void countSpending(Player& player, int yuanbao)
{
	count(player, true, yuanbao);
}

} // namespace practice
