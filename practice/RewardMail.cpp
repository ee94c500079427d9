#include "practice/RewardMail.h"

#include "practice/Player.h"

#include <utility>

namespace practice {

void sendReward(Player& player, int em_reward, Goods goods, std::string description)
{
	// The oldest ones make room. The client receives all of them in one message.
	constexpr std::size_t most = 1000;
	player.touch();
	if (player.mails.size() >= most) {
		player.mails.erase(player.mails.begin());
	}
	player.mails.push_back({.id = player.mails.empty() ? 1 : player.mails.back().id + 1,
	                        .em_reward = em_reward,
	                        .goods = std::move(goods),
	                        .description = std::move(description)});
}

} // namespace practice
