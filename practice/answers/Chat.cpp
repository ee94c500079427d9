#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/em/EMChatType.h"
#include "vtk/em/EMProperties.h"

using engine::Value;

namespace practice {

namespace {

Value chatMessage(const Player& by, int em_chatType, const std::string& text, int to = 0)
{
	return Value::record({{"send_user_id", by.id},
	                      {"send_user_name", by.name},
	                      {"em_chatType", em_chatType},
	                      {"receive_user_id", to},
	                      {"msg", text},
	                      {"vip", by.vip},
	                      {"toMyself", false}});
}

const Feature chat([](Answers& answer) {
	answer("sayToWorld", [](Player& player, std::string text) -> Reply {
		player.world.push("pushChatMessage", {chatMessage(player, EMChatType::WORLD, text)});
		return {};
	});
	answer("sayToGuild", [](Player& player, std::string text) -> Reply {
		if (player.guild_id == 0) {
			return EMError::GUILD_NOT_MEMBER;
		}
		for (Player* other : player.world.players()) {
			if (other->guild_id == player.guild_id) {
				other->push("pushChatMessage", {chatMessage(player, EMChatType::GUILD, text)});
			}
		}
		return {};
	});
	// Only the receiver gets the message. The sender's client adds it to the chat by itself.
	answer("sayToUser", [](Player& player, int userId, std::string text) -> Reply {
		Player* const other = player.server.players.withId(userId);
		if (!other || !other->online()) {
			return EMError::CHAT_USER_OFF_LINE;
		}
		other->push("pushChatMessage", {chatMessage(player, EMChatType::USER, text, userId)});
		return {};
	});
	answer.eachDay([](Player& player) { player.congratulateNum = 0; });
	// Thanks for the congratulation on news of this id.
	answer("congratulateNotice", [](Player& player, int) -> Reply {
		constexpr int mostADay = 20;
		if (player.congratulateNum > mostADay) {
			return EMError::CONGRATULATE_TODAY_MAX_TIMES;
		}
		++player.congratulateNum;
		return player.give({{.em_properties = EMProperties::COIN, .count = 1000}});
	});
});

} // namespace

} // namespace practice
