/*
 * Sorts chat messages into three logs and counts the unread ones by kind. Each log, through
 * append, and each count stops at 50. Guild and private messages also go into the world log, so
 * they have to be removed from there too when another player takes over.
 */
#include "kq/interact/player/PlayerChat.h"

#include "kq/model/SoundManager.h"
#include "vtk/em/EMChatType.h"
#include "vtk/vo/ChatVO.h"

#include <algorithm>

namespace {

void append(PlayerChat::ChatLog& log, const ChatVO& message)
{
	// Trimming comes after adding, so the 51st message pushes out the oldest one at the front.
	constexpr std::size_t longest = 50;
	log.push_back(message);
	if (log.size() > longest) {
		log.erase(log.begin());
	}
}

// Reading and counting both go through here, so that they use the same key.
int channelOf(int em_chatType)
{
	return em_chatType == EMChatType::SYSTEM ? EMChatType::WORLD : em_chatType;
}

} // namespace

PlayerChat::PlayerChat() = default;
PlayerChat::~PlayerChat() = default;

int PlayerChat::getUnread(int em_chatType) const
{
	const auto count = msgCount.find(channelOf(em_chatType));
	return count == msgCount.end() ? 0 : count->second;
}

void PlayerChat::countUnread(int em_chatType)
{
	constexpr int most = 50;
	int& count = msgCount[channelOf(em_chatType)];
	count = std::min(count + 1, most);
}

void PlayerChat::addToLogs(const ChatVO& message)
{
	if (message.em_chatType == EMChatType::GUILD) {
		append(guildChatLog, message);
	} else if (message.em_chatType == EMChatType::USER) {
		append(privateChatLog, message);
		SoundManager::getInstance().playEffect("tishi_xinxi");
	} else if (message.em_chatType != EMChatType::WORLD && message.em_chatType != EMChatType::SYSTEM) {
		// Kinds other than the four tested here reach no log at all.
		return;
	}
	append(worldChatLog, message);
}

void PlayerChat::forgetPersonalChat()
{
	guildChatLog.clear();
	privateChatLog.clear();
	std::erase_if(worldChatLog, [](const ChatVO& message) {
		return message.em_chatType == EMChatType::GUILD || message.em_chatType == EMChatType::USER;
	});
	congratulateId.clear();
	msgCount.clear();
}
