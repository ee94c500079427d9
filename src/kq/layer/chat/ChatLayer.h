#pragma once

#include "kq/component/dialog/CongratulatingLayer.h"
#include "vtk/vo/ChatVO.h"

#include <deque>
#include <map>
#include <string>

namespace engine {
class EditBox;
class ListView;
} // namespace engine

// The chat with all players, with the player's guild, and with a single player. Each channel has a list of its latest
// messages.
class ChatLayer : public CongratulatingLayer {
public:
	// Shows the guild's channel (EMChatType) or else the one of all players first. A window that stays only hides when
	// the player closes it.
	ChatLayer(int em_chatType, bool stays);

	// Shows the private channel for writing to this player, also if the window was hidden.
	void talkTo(const engine::Value& userId, const engine::Value& name);

private:
	void setChatType(int em_chatType);
	void appendMsg(const ChatVO& message);
	void appendMsgBytype(int em_chatType, const ChatVO& message);
	void showNewRows();
	std::shared_ptr<engine::Widget> rowOf(const ChatVO& message);
	std::shared_ptr<engine::Widget> actionOf(const ChatVO& message);
	void joinTour(const engine::Value& userId);

	void send();
	// Why the player can't write in this channel now, or "".
	std::string refusal(const std::string& text) const;
	Request requestFor(const std::string& text) const;
	void close(bool stays);

	engine::ListView& list();
	engine::EditBox& input();

	int em_chatType = 0;
	// The player's own lines in the private channel, without text. Their sender is the player to whom he writes.
	ChatVO partner;
	// By channel: the messages that came while its list was hidden. They become rows when it is shown.
	std::map<int, std::deque<ChatVO>> waiting;
};
