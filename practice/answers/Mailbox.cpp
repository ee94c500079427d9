#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/pub/PubDesign.h"

#include <algorithm>
#include <utility>

using engine::Value;

namespace practice {

namespace {

Value toValue(const Mail& mail, const Player& player)
{
	return Value::record({{"id", mail.id},
	                      {"server_id", player.server_id},
	                      {"user_id", player.id},
	                      {"em_reward", mail.em_reward},
	                      {"description", mail.description},
	                      {"time", mail.expires},
	                      {"rewards", pack(mail.goods)}});
}

// Mails are kept for two weeks. These begin when the mailbox first finds them, at the end of the day at the latest.
void removeExpired(Player& player)
{
	const std::int64_t now = player.server.now();
	for (Mail& mail : player.mails) {
		mail.expires = mail.expires == 0 ? now + PubDesign::REWARD_KEEP_TIME : mail.expires;
	}
	std::erase_if(player.mails, [now](const Mail& mail) { return mail.expires <= now; });
}

// Mails for which the player has no room stay. The reply then has the reason besides the other rewards.
Reply acceptAll(Player& player)
{
	removeExpired(player);
	Goods goods;
	int refusal = EMError::SUCCESS;
	for (Mail& mail : std::exchange(player.mails, {})) {
		if (const int code = player.trade({}, mail.goods)) {
			refusal = code;
			player.mails.push_back(std::move(mail));
		} else {
			goods.insert(goods.end(), mail.goods.begin(), mail.goods.end());
		}
	}
	Reply reply{{"rewards", pack(goods)}};
	reply.code = refusal;
	return reply;
}

const Feature mailbox([](Answers& answer) {
	answer("loadRewards", [](Player& player) {
		removeExpired(player);
		Value mails = Value::list();
		for (const Mail& mail : player.mails) {
			mails.append(toValue(mail, player));
		}
		return Reply{{"rewards", mails}};
	});
	answer("acceptReward", [](Player& player, int id) -> Reply {
		removeExpired(player);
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
	answer.eachDay(removeExpired);
	answer.greeting([](Player& player) { player.push("pushUpdateRewardCount", {player.mails.size()}); });
});

} // namespace

} // namespace practice
