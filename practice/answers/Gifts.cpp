#include "kq/dm/RewardPacksDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/packed/FundDay.h"
#include "vtk/packed/LevelPack.h"

#include <algorithm>

namespace practice {

namespace {

// The states of a pack.
constexpr int due = 1;
constexpr int taken = 2;

Reply takeLevelPack(Player& player, int level)
{
	const auto& packs = player.design().levelpacks;
	for (int position = 1; position <= packs.size(); ++position) {
		packed::LevelPack* const record = player.levelPacks_reward[position];
		if (record && record->level == level) {
			return player.claim(record->state, record->state == due, goodsOf(packs[position]->rewards), taken);
		}
	}
	return EMError::REWARD_ALREADY_ACCEPT;
}

Reply takeLoginPack(Player& player, int day)
{
	const auto pack = player.design().SevendaysPacks[day];
	packed::State* const record = player.sevenDayPacks_reward[day];
	if (!pack || !record) {
		return EMError::PARAM_ERROR;
	}
	return player.claim(record->state, record->state == due, goodsOf(pack->rewards), taken);
}

Reply takeFundDay(Player& player, int day)
{
	const auto pack = player.design().SevendaysFund[day];
	packed::FundDay* const record = player.sevenFoundRecords[day];
	if (!pack || !record) {
		return EMError::PARAM_ERROR;
	}
	return player.claim(record->taken, record->reached, goodsOf(pack->rewards));
}

struct TimeOnline {
	std::int64_t countedUntil = 0;
};

int secondsFor(const RewardPacksDM& pack)
{
	constexpr int minute = 60;
	return pack.minutes * minute;
}

// The pack for which the player is collecting time. Null if he has taken all of today.
Found<RewardPacksDM> nextOnlinePack(const Player& player)
{
	const auto& packs = player.design().OnlinePacks;
	const auto next =
	    std::ranges::find_if(packs, [&](const auto& pack) { return secondsFor(*pack) >= player.onlineTime_reward; });
	return next == packs.end() ? nullptr : *next;
}

// The client counts by itself in the same way: the time stops at each pack until it has been taken.
void countTimeOnline(Player& player)
{
	const std::int64_t now = player.server.now();
	const auto passed = now - std::exchange(player.of<TimeOnline>().countedUntil, now);
	if (const auto next = nextOnlinePack(player); next && passed > 0) {
		player.onlineTime_reward =
		    static_cast<int>(std::min<std::int64_t>(player.onlineTime_reward + passed, secondsFor(*next)));
	}
}

Reply takeOnlinePack(Player& player)
{
	// The client's clock may be ahead by so many seconds.
	constexpr int margin = 5;
	countTimeOnline(player);
	const auto next = nextOnlinePack(player);
	if (!next) {
		return EMError::REWARD_ALREADY_ACCEPT;
	}
	if (player.onlineTime_reward < secondsFor(*next) - margin) {
		return EMError::PARAM_ERROR;
	}
	Reply reply = player.give(goodsOf(next->rewards));
	if (!reply.code) {
		player.onlineTime_reward = secondsFor(*next) + 1;
	}
	return reply;
}

const Feature gifts([](Answers& answer) {
	answer("acceptLevelPackReward", takeLevelPack);
	answer("acceptSevenDayPackReward", takeLoginPack);
	answer("drawSevenFoundRewards", takeFundDay);
	answer("acceptOnlineReward", takeOnlinePack);
	answer.greeting([](Player& player) { player.of<TimeOnline>().countedUntil = player.server.now(); });
	answer.eachSecond([](Player& player) {
		// Each change is stored, so the time is not counted every second.
		constexpr int interval = 10;
		if (player.server.now() - player.of<TimeOnline>().countedUntil >= interval) {
			countTimeOnline(player);
		}
	});
});

} // namespace

} // namespace practice
