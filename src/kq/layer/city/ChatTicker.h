#pragma once

namespace engine {
class Node;
}
class ChatVO;

// The number of unread messages at the chat button, and a line in which one new message at a time passes by.
namespace chatTicker {

// Counts the message and shows it, unless another one is passing by.
void show(engine::Node& panel, const ChatVO& message);
void hide(engine::Node& panel);

} // namespace chatTicker
