#include "practice/RewardMail.h"

#include "practice/Player.h"

#include <utility>

namespace practice {

void sendReward(Player& player, int em_reward, Goods goods, std::string description)
{
	player.mails.push_back({.id = player.mails.empty() ? 1 : player.mails.back().id + 1,
	                        .em_reward = em_reward,
	                        .goods = std::move(goods),
	                        .description = std::move(description)});
}

} // namespace practice
