#pragma once

#include "api/EventProtocol.h"
#include "engine/Life.h"
#include "engine/Socket.h"
#include "vtk/client/Frames.h"

#include <cstdint>
#include <map>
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
	// A server that doesn't reply in time counts as lost, whatever else it sends.
	void send(const engine::Value& message, bool expectsReply);
	// Closes the connection and raises CONN_FAIL.
	void lose(std::string_view why);
	// Closes the connection without raising an event.
	void destroy();

	std::string client;

private:
	void hear(engine::Socket::Event event, std::string_view bytes);
	void dataHandler(std::string_view chunk);
	void receivedData(std::string_view body);

	engine::Socket socket;
	Frames ba;
	// One for each reply that the server owes, by the id of its message. It lives until the reply comes.
	std::multimap<std::int64_t, engine::Living> awaitedReplies;
};
