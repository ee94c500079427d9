/*
 * Hands chat messages on to a world, a guild or a single player, and lets players without a client
 * take part. The three requests share chatMessage, which builds the record that clients receive. A
 * private message to a player without a client is only noted in the world's SmallTalk. The call
 * each second then sends the answers and, after each pause, a remark from one of the neighbours.
 */
#include "practice/Answers.h"
#include "practice/Guilds.h"
#include "practice/Server.h"
#include "vtk/em/EMChatType.h"

#include "engine/Text.h"

#include <compare>
#include <iterator>
#include <set>
#include <utility>
#include <vector>

using engine::Value;

namespace practice {

namespace {

// Players without a client say one of these to everybody now and then, and answer private messages.
constexpr const char* remarks[] = {"各位主公好，今天也一起加油！", "体力又满了，先打几场再说。",
                                   "强化先升武器还是先升铠甲？",   "今天的日常任务都做完了，收工！",
                                   "竞技场是谁又把我打下来了？",   "求问：这一关总差一口气，该升什么？",
                                   "神将碎片还差十个，快来啊！",   "摇钱树今天还没摇的别忘了。",
                                   "虎牢关前，谁来一战？",         "公会招人，每天上线就行。"};
constexpr const char* answerToPrivate = "军务繁忙，改日再叙！";

struct PrivateMessage {
	int from = 0;
	int to = 0;

	// The set needs this order. Repeated messages between the same two players are one entry, so
	// they bring a single answer.
	auto operator<=>(const PrivateMessage&) const = default;
};

struct SmallTalk {
	std::int64_t nextAt = 0;
	std::set<PrivateMessage> unanswered;
};

Value chatMessage(const Player& by, int em_chatType, const std::string& text, int to = 0)
{
	// The client's input takes so many characters. Other clients may send more.
	constexpr std::size_t longest = 100;
	return Value::record({{"send_user_id", by.id},
	                      {"send_user_name", by.name},
	                      {"em_chatType", em_chatType},
	                      {"receive_user_id", to},
	                      {"msg", engine::firstCharacters(text, longest)},
	                      {"vip", by.vip},
	                      {"toMyself", false}});
}

void answerPrivateMessages(World& world)
{
	// The set is emptied as the loop takes it over, so a note is answered once. The answer swaps
	// the roles: whoever was written to is now the sender.
	for (const auto& [from, to] : std::exchange(world.of<SmallTalk>().unanswered, {})) {
		const Value answer = chatMessage(*world.server.players.withId(to), EMChatType::USER, answerToPrivate, from);
		world.server.players.withId(from)->push("pushChatMessage", {answer});
	}
}

void talk(World& world)
{
	constexpr int pause = 100;
	answerPrivateMessages(world);
	const std::int64_t now = world.server.now();
	std::int64_t& nextAt = world.of<SmallTalk>().nextAt;
	// If the clock has been set back, nextAt would lie far ahead and keep everybody silent. This
	// holds it to one pause from now at most.
	nextAt = std::min(nextAt, now + pause);
	if (now < nextAt) {
		return;
	}
	// The first call in a world only starts the pause, without a remark.
	const bool isFirst = nextAt == 0;
	nextAt = now + pause;
	const std::vector<Player*> speakers = world.neighbours();
	if (!isFirst && !speakers.empty()) {
		// Neighbours are in the order of their levels. With a large step, beginners and veterans take turns.
		constexpr int step = 131;
		// Speaker and remark follow from the time alone, so neither has to be stored. In turn 3
		// with 200 speakers, number 3 * 131 % 200 = 193 says remark 3.
		const std::int64_t turn = now / pause;
		world.push("pushChatMessage", {chatMessage(*speakers[turn * step % speakers.size()], EMChatType::WORLD,
		                                           remarks[turn % std::size(remarks)])});
	}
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
		for (Player* member : membersOf(player.world, player.guild_id)) {
			member->push("pushChatMessage", {chatMessage(player, EMChatType::GUILD, text)});
		}
		return {};
	});
	// Only the receiver gets the message. The sender's client adds it to the chat by itself.
	answer("sayToUser", [](Player& player, int userId, std::string text) -> Reply {
		Player* const other = player.server.players.withId(userId);
		if (!other || &other->world != &player.world) {
			return EMError::CHAT_USER_OFF_LINE;
		}
		// Asked before online(), so that a message to a player without a client is noted and not
		// refused.
		if (!other->hasClient()) {
			player.world.of<SmallTalk>().unanswered.insert({player.id, userId});
			return {};
		}
		if (!other->online()) {
			return EMError::CHAT_USER_OFF_LINE;
		}
		other->push("pushChatMessage", {chatMessage(player, EMChatType::USER, text, userId)});
		return {};
	});
	answer.eachSecond(talk);
});

} // namespace

} // namespace practice
