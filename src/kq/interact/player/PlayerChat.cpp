#include "kq/interact/player/PlayerChat.h"

#include "kq/model/SoundManager.h"
#include "vtk/em/EMChatType.h"

namespace {

void append(PlayerChat::ChatLog& log, const ChatVO& message)
{
	constexpr std::size_t longest = 50;
	log.push_back(message);
	if (log.size() > longest) {
		log.pop_front();
	}
}

} // namespace

void PlayerChat::addToLogs(const ChatVO& message)
{
	if (message.em_chatType == EMChatType::GUILD) {
		append(guildChatLog, message);
	} else if (message.em_chatType == EMChatType::USER) {
		append(privateChatLog, message);
		SoundManager::getInstance().playEffect("tishi_xinxi");
	} else if (message.em_chatType != EMChatType::WORLD && message.em_chatType != EMChatType::SYSTEM) {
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
}
