#pragma once

#include "vtk/vo/ChatVO.h"

#include <deque>
#include <set>

// The latest chat messages, the newest last.
class PlayerChat {
public:
	using ChatLog = std::deque<ChatVO>;

	// Messages to everybody, and those of the other two logs.
	ChatLog worldChatLog;
	ChatLog guildChatLog;
	ChatLog privateChatLog;

	// The alerts (LevelAlertDM::is_important) on which the player has sent congratulations.
	std::set<int> congratulateId;

protected:
	void addToLogs(const ChatVO& message);
	// Keeps only the messages to everybody, for another player.
	void forgetPersonalChat();
};
