#pragma once

#include "engine/Amf3.h"
#include "engine/Bytes.h"
#include "engine/Network.h"

#include <memory>
#include <string>
#include <vector>

// The other end of the client's connections: it keeps what it gets and sends what a test tells it to.
class PlainServer {
public:
	int port() const { return listener->port(); }

	void send(const engine::Value& message) { sendBytes(frame(message)); }
	void sendBytes(std::string_view bytes) { client->send(bytes); }
	// Ends the line.
	void hangUp() { client = nullptr; }

	static std::string frame(const engine::Value& message)
	{
		const std::string body = engine::writeAmf3(message);
		engine::ByteBuffer frame;
		frame.writeInt32(static_cast<int>(body.size()));
		frame.write(body);
		return frame.content();
	}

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
		arrived.moveToEnd();
		arrived.write(client->receive());
		arrived.moveTo(1);
		while (const auto length = arrived.readInt32()) {
			received.push_back(*engine::readAmf3(*arrived.read(*length)));
		}
		arrived.dropRead();
	}

	std::unique_ptr<engine::Listener> listener =
	    engine::network().listen(std::string(engine::Network::memory), 0, [this] { serve(); });
	std::unique_ptr<engine::Connection> client;
	engine::ByteBuffer arrived;
};
