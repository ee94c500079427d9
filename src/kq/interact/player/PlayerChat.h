#pragma once

#include <map>
#include <set>
#include <vector>

class ChatVO;

// The latest chat messages, the newest last.
class PlayerChat {
public:
	PlayerChat();
	~PlayerChat();

	using ChatLog = std::vector<ChatVO>;

	// Messages to everybody, and those of the other two logs.
	ChatLog worldChatLog;
	ChatLog guildChatLog;
	ChatLog privateChatLog;

	// The alerts (LevelAlertDM::is_important) on which the player has sent congratulations.
	std::set<int> congratulateId;

	// How many messages of a kind (EMChatType) the player has not read. Notices of the system count as messages to
	// everybody.
	int getUnread(int em_chatType) const;

protected:
	void countUnread(int em_chatType);
	void addToLogs(const ChatVO& message);
	// Keeps only the messages to everybody, for another player.
	void forgetPersonalChat();

	std::map<int, int> msgCount;
};
