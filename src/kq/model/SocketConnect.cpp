#include "kq/model/SocketConnect.h"

#include "engine/Amf3.h"
#include "engine/Log.h"
#include "vtk/client/Client.h"

#include <vector>

namespace {

void receivedData(std::string_view body)
{
	if (body.empty()) {
		return;
	}
	if (const auto message = engine::readAmf3(body)) {
		Client::receivedData(*message);
	} else {
		engine::log("skipped an unreadable message of " + std::to_string(body.size()) + " bytes");
	}
}

} // namespace

SocketConnect::SocketConnect(std::string host, int port, bool retry) : socket(std::move(host), port, retry)
{
	socket.observe([this](engine::Socket::Event event, std::string_view bytes) { hear(event, bytes); });
	socket.connect();
}

bool SocketConnect::send(const engine::Value& message)
{
	if (!socket.connected()) {
		return false;
	}
	socket.send(Frames::of(message));
	return true;
}

void SocketConnect::destroy()
{
	removeAllEventListeners();
	socket.disconnect();
}

void SocketConnect::hear(engine::Socket::Event event, std::string_view bytes)
{
	switch (event) {
	case engine::Socket::Event::Data: return dataHandler(bytes);
	case engine::Socket::Event::Connected:
		// What the last line left unfinished never gets finished.
		ba = {};
		return dispatchEvent(CONN_SUCCESS);
	default: return dispatchEvent(CONN_FAIL);
	}
}

void SocketConnect::dataHandler(std::string_view chunk)
{
	ba.add(chunk);
	// A handler may end this connection or change its buffer, so all frames are taken out before the first is read.
	std::vector<std::string> bodies;
	while (auto body = ba.next()) {
		bodies.push_back(std::move(*body));
	}
	const bool broken = ba.broken();
	for (const std::string& body : bodies) {
		receivedData(body);
	}
	if (broken) {
		engine::log("a server sent what is no message; its line is closed");
		socket.disconnect();
		dispatchEvent(CONN_FAIL);
	}
}
