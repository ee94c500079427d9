#pragma once

#include "engine/Value.h"

#include <string_view>
#include <vector>

class EventProtocol;

// The result of sending a request. There is a reply only if it was sent.
enum class Sent {
	Yes,
	NotConnected,
	Unsupported, // The server doesn't support the request.
};

// A request to a server, created by a message family. It can be sent any number of times. Screens pass it to `ask`,
// which also waits for the reply.
struct [[nodiscard]] Request {
	// The family that raises the reply's event, and the event's name; empty if the server doesn't reply.
	EventProtocol* family;
	std::string_view reply;

	std::string_view connection;
	int id;
	std::vector<engine::Value> arguments;
	// Values that the client stores until the reply comes. Only their places in the Cache are sent, and come back.
	std::vector<engine::Value> stored;

	Sent send() const;
};
