#include "kq/model/SocketConnect.h"

#include "vtk/client/Client.h"

#include "engine/Amf3.h"
#include "engine/Log.h"
#include "engine/Scheduler.h"

#include <utility>
#include <vector>

SocketConnect::SocketConnect(std::string host, int port, bool retry) : socket(std::move(host), port, retry)
{
	socket.observe([this](engine::Socket::Event event, std::string_view bytes) { hear(event, bytes); });
	socket.connect();
}

void SocketConnect::send(const engine::Value& message, bool expectsReply)
{
	constexpr double replyTimeout = 30;
	socket.send(Frames::of(message));
	if (expectsReply) {
		const auto awaited = awaitedReplies.emplace(message[1].integer(), engine::Living());
		engine::scheduler().once(
		    replyTimeout, [this] { lose("a server did not reply in time"); }, awaited->second.life());
	}
}

void SocketConnect::lose(std::string_view why)
{
	engine::log(why);
	awaitedReplies.clear();
	socket.disconnect();
	dispatchEvent(CONN_FAIL);
}

void SocketConnect::destroy()
{
	removeAllEventListeners();
	awaitedReplies.clear();
	socket.disconnect();
}

void SocketConnect::hear(engine::Socket::Event event, std::string_view bytes)
{
	switch (event) {
	case engine::Socket::Event::Data: return dataHandler(bytes);
	case engine::Socket::Event::Connected:
		// Part of a message may be left over from a connection that was lost.
		ba = {};
		return dispatchEvent(CONN_SUCCESS);
	default: awaitedReplies.clear(); return dispatchEvent(CONN_FAIL);
	}
}

void SocketConnect::dataHandler(std::string_view chunk)
{
	ba.add(chunk);
	// A handler may end this connection, so all frames are taken out of the buffer before the first one is delivered.
	std::vector<std::string> bodies;
	while (auto body = ba.next()) {
		bodies.push_back(std::move(*body));
	}
	const bool broken = ba.broken();
	for (const std::string& body : bodies) {
		receivedData(body);
	}
	if (broken) {
		lose("a server sent invalid data");
	}
}

void SocketConnect::receivedData(std::string_view body)
{
	if (body.empty()) {
		return;
	}
	const auto message = engine::readAmf3(body);
	if (!message) {
		engine::log("skipped an unreadable message of " + std::to_string(body.size()) + " bytes");
		return;
	}
	// Replies to equal requests come in the order of these.
	const std::int64_t id = (*message)[1].integer();
	if (const auto awaited = awaitedReplies.lower_bound(id); awaited != awaitedReplies.end() && awaited->first == id) {
		awaitedReplies.erase(awaited);
	}
	Client::receivedData(*message);
}
