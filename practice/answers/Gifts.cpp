#include "kq/dm/RewardPacksDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"

namespace practice {

namespace {

Reply takeLevelPack(Player& player, int level)
{
	const auto& packs = player.design().levelpacks;
	for (int position = 1; position <= packs.size(); ++position) {
		const packed::LevelPack* const record = player.levelPacks_reward[position];
		if (record && record->level == level && record->state == 1) {
			const Reply reply = player.give(goodsOf(packs[position]->rewards));
			player.levelPacks_reward[position]->state = reply.code ? 1 : 2;
			return reply;
		}
	}
	return EMError::REWARD_ALREADY_ACCEPT;
}

const Feature gifts([](Answers& answer) { answer("acceptLevelPackReward", takeLevelPack); });

} // namespace

} // namespace practice
