/*
 * Carries the messages of one client in both directions. Requests are cut out of the incoming
 * bytes one by one, while outgoing messages gather in a buffer until flush() hands them to the
 * connection and starts a new count of requests. Closing takes two steps: close() marks the
 * session and lets the player leave, and the next flush() still sends the buffer before it
 * releases the connection.
 */
#include "practice/Session.h"

#include "engine/Amf3.h"
#include "engine/Log.h"
#include "practice/Messages.h"
#include "practice/Player.h"
#include "practice/Server.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace practice {

namespace {

// Decoded, a message needs up to sixty times as much memory.
constexpr std::size_t longestRequest = 1 << 16;
// Far more than the game needs.
constexpr int mostInFrame = 30;

} // namespace

Session::Session(Server& server, std::unique_ptr<engine::Connection> client)
    : server(server), heardAt(server.now()), client(std::move(client))
{
}

Session::~Session()
{
	close();
}

std::optional<engine::Value> Session::next()
{
	if (answered == mostInFrame) {
		return std::nullopt;
	}
	auto message = frames.next();
	if (!message) {
		frames.add(client->receive());
		message = frames.next();
	}
	if (!message) {
		// Having no complete message is normal while the connection lives, so this alone doesn't
		// end the session.
		over = frames.broken() || client->state() == engine::Connection::State::Closed;
		return std::nullopt;
	}
	auto read = message->size() <= longestRequest ? engine::readAmf3(*message) : std::nullopt;
	if (!read) {
		engine::log("the practice server closes a connection after an unreadable message");
		over = true;
	}
	heardAt = server.now();
	++answered;
	return read;
}

void Session::push(std::string_view name, std::vector<engine::Value> values)
{
	const Message& push = messageNamed(name);
	if (!push.isPush() || values.size() > push.values.size()) {
		throw std::invalid_argument(std::string(name) + " is not a push with " + std::to_string(values.size()) +
		                            " values");
	}
	if (!server.missingPushes.contains(name)) {
		send(engine::Value::list({push.id, engine::Value::list(std::move(values))}));
	}
}

void Session::send(engine::Value message)
{
	if (server.onSend) {
		server.onSend(*this, message);
	}
	written += Frames::of(message);
}

void Session::flush()
{
	answered = 0;
	if (!client) {
		return;
	}
	// After closeAfter(10) with 200 bytes waiting, bytesLeft is 210. If 250 bytes are waiting by
	// now, 210 leave and the session closes.
	const std::size_t length = std::min(written.size(), bytesLeft);
	if (length > 0) {
		client->send(std::string_view(written).substr(0, length));
	}
	written.clear();
	bytesLeft -= length;
	if (bytesLeft == 0) {
		close();
	}
	if (over) {
		client = nullptr;
	}
}

void Session::closeAfter(std::size_t bytes)
{
	bytesLeft = written.size() + bytes;
	if (bytes == 0) {
		close();
	}
}

void Session::drop()
{
	written.clear();
	close();
}

void Session::close()
{
	over = true;
	if (player) {
		// The member is cleared before leave() runs, so another close(), such as the destructor's,
		// can't make the player leave twice.
		std::exchange(player, nullptr)->leave();
	}
}

} // namespace practice
