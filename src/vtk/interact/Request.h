#pragma once

#include "engine/Value.h"

#include <string_view>
#include <vector>

class EventProtocol;

// What became of a request. Unless it was sent, no reply comes.
enum class Sent {
	Yes,
	NotConnected,
	Unsupported, // This server doesn't know the request.
};

// A request to a server, as the message families build it. It leaves when it is sent, each time with the same values;
// screens pass it to `ask`, which also waits for the reply.
struct [[nodiscard]] Request {
	// The family that raises the reply's event. The name is empty if the server doesn't reply.
	EventProtocol* family;
	std::string_view reply;

	std::string_view connection;
	int id;
	std::vector<engine::Value> arguments;
	// Values that stay in the client. The reply brings the numbers of their places in the Cache.
	std::vector<engine::Value> kept;

	Sent send() const;
};
