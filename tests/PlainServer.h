/*
 * Listens on the engine's in-memory network, where the listener calls serve() to take in a waiting
 * client and decode its complete frames into `received`.
 */
#pragma once

#include "engine/Amf3.h"
#include "engine/Network.h"
#include "vtk/client/Frames.h"

#include <memory>
#include <string>
#include <vector>

// A server for one client that records all messages and sends what a test wants.
class PlainServer {
public:
	int port() const { return listener->port(); }

	void send(const engine::Value& message) { sendBytes(Frames::of(message)); }
	// Needs a connected client: `client` is null before the first one is accepted and after
	// hangUp().
	void sendBytes(std::string_view bytes) { client->send(bytes); }
	// Closes the connection.
	void hangUp() { client = nullptr; }

	std::vector<engine::Value> received;

private:
	void serve()
	{
		if (auto next = listener->accept()) {
			client = std::move(next);
		}
		if (!client) {
			return;
		}
		arrived.add(client->receive());
		while (const auto message = arrived.next()) {
			received.push_back(*engine::readAmf3(*message));
		}
	}

	// The callback holds `this`, so the object has to stay where it was made.
	std::unique_ptr<engine::Listener> listener =
	    engine::network().listen(std::string(engine::Network::memory), 0, [this] { serve(); });
	std::unique_ptr<engine::Connection> client;
	Frames arrived;
};
