#pragma once

#include "engine/Widget.h"

#include <memory>
#include <string>

class ChatVO;

namespace chat {

// What a player has written, and not news of the server, which consist of coloured parts.
bool isFromPlayer(const ChatVO& message);

// What the message says, without colours and line breaks.
std::string textOf(const ChatVO& message);

// A message in a list of the chat: its channel, the sender and the text, in as many lines as it needs. The button
// stands behind the text; it may be null.
std::shared_ptr<engine::Widget> rowOf(const ChatVO& message, double width,
                                      const std::shared_ptr<engine::Widget>& button);

} // namespace chat
