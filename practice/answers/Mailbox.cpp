#include "practice/Answers.h"
#include "practice/Server.h"

#include <algorithm>

using engine::Value;

namespace practice {

namespace {

Value toValue(const Mail& mail, const Player& player)
{
	constexpr int week = 7 * 24 * 60 * 60;
	return Value::record({{"id", mail.id},
	                      {"server_id", player.server_id},
	                      {"user_id", player.id},
	                      {"em_reward", mail.em_reward},
	                      {"description", mail.description},
	                      {"time", player.server.now() + week},
	                      {"rewards", pack(mail.goods)}});
}

Reply acceptAll(Player& player)
{
	Goods goods;
	for (const Mail& mail : player.mails) {
		goods.insert(goods.end(), mail.goods.begin(), mail.goods.end());
	}
	Reply reply = player.give(goods);
	if (!reply.code) {
		player.mails.clear();
	}
	return reply;
}

const Feature mailbox([](Answers& answer) {
	answer("loadRewards", [](Player& player) {
		Value mails = Value::list();
		for (const Mail& mail : player.mails) {
			mails.append(toValue(mail, player));
		}
		return Reply{{"rewards", mails}};
	});
	answer("acceptReward", [](Player& player, int id) -> Reply {
		const auto mail = std::ranges::find(player.mails, id, &Mail::id);
		if (mail == player.mails.end()) {
			return EMError::REWARD_ALREADY_ACCEPT;
		}
		const int refusal = player.trade({}, mail->goods);
		if (!refusal) {
			std::erase_if(player.mails, [id](const Mail& each) { return each.id == id; });
		}
		return refusal;
	});
	answer("acceptRewardAll", acceptAll);
	answer.greeting([](Player& player) { player.push("pushUpdateRewardCount", {player.mails.size()}); });
});

} // namespace

} // namespace practice
