#pragma once

#include "api/EventProtocol.h"
#include "engine/Life.h"
#include "engine/Socket.h"
#include "vtk/client/Frames.h"

#include <string>
#include <string_view>

// A connection to a server, which sends and receives whole messages.
class SocketConnect : public EventProtocol {
public:
	static constexpr std::string_view CONN_SUCCESS = "connect success";
	// One lost connection may raise this event more than once.
	static constexpr std::string_view CONN_FAIL = "connect fail";

	SocketConnect(std::string host, int port, bool retry);

	bool isConnected() const { return socket.connected(); }
	// A server that takes a request and then stays silent for too long counts as lost.
	void send(const engine::Value& message, bool expectsReply);
	// Closes the connection and raises CONN_FAIL.
	void lose(std::string_view why);
	// Closes the connection without raising an event.
	void destroy();

	std::string client;

private:
	void hear(engine::Socket::Event event, std::string_view bytes);
	void dataHandler(std::string_view chunk);
	void stopAwaitingReply();

	engine::Socket socket;
	Frames ba;
	// Lives while the server owes a reply.
	engine::Living awaitedReply;
	bool isAwaitingReply = false;
};
