/*
 * Turns the bytes of one connection into messages, and messages into bytes. Incoming data gathers
 * in the frames until a message is whole. Outgoing messages pass through send(), which counts them
 * against the bytes that are left, and cut() ends the line and releases its player.
 */
#include "practice/Line.h"

#include "engine/Amf3.h"
#include "engine/Log.h"
#include "practice/Messages.h"
#include "practice/Player.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace practice {

Line::Line(Server& server, std::unique_ptr<engine::Connection> client) : server(server), client(std::move(client)) {}

Line::~Line()
{
	cut();
}

std::vector<engine::Value> Line::receive()
{
	std::vector<engine::Value> messages;
	frames.add(client->receive());
	while (const auto message = frames.next()) {
		auto read = engine::readAmf3(*message);
		if (!read) {
			engine::log("a practice client was cut off for a message that can't be read");
			// The messages before the broken one are still returned.
			isOver = true;
			return messages;
		}
		messages.push_back(std::move(*read));
	}
	isOver = frames.broken() || client->state() == engine::Connection::State::Closed;
	return messages;
}

void Line::push(std::string_view name, std::vector<engine::Value> values)
{
	const Message& push = messageNamed(name);
	if (!push.isPush() || values.size() > push.values.size()) {
		throw std::invalid_argument(std::string(name) + " is no push with so many values");
	}
	send(engine::Value::list({push.id, engine::Value::list(std::move(values))}));
}

void Line::send(const engine::Value& message)
{
	if (!client) {
		return;
	}
	const std::string frame = Frames::of(message);
	// With 10 bytes left, a frame of 25 sends its first 10, and then the line is cut.
	const std::size_t length = std::min(frame.size(), left);
	client->send(std::string_view(frame).substr(0, length));
	left -= length;
	if (left == 0) {
		cut();
	}
}

void Line::cutAfter(std::size_t bytes)
{
	left = bytes;
	if (left == 0) {
		cut();
	}
}

void Line::cut()
{
	client = nullptr;
	isOver = true;
	if (player) {
		// The player is forgotten before he leaves, so a second cut, such as the destructor's,
		// doesn't make him leave again.
		std::exchange(player, nullptr)->leave();
	}
}

} // namespace practice
