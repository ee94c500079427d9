#include "kq/dm/RewardPacksDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"

namespace practice {

namespace {

Reply takeLevelPack(Player& player, int level)
{
	constexpr int reached = 1;
	constexpr int taken = 2;
	const auto& packs = player.design().levelpacks;
	for (int position = 1; position <= packs.size(); ++position) {
		packed::LevelPack* const record = player.levelPacks_reward[position];
		if (record && record->level == level) {
			return player.claim(record->state, record->state == reached, goodsOf(packs[position]->rewards), taken);
		}
	}
	return EMError::REWARD_ALREADY_ACCEPT;
}

const Feature gifts([](Answers& answer) { answer("acceptLevelPackReward", takeLevelPack); });

} // namespace

} // namespace practice
