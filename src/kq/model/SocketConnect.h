#pragma once

#include "api/EventProtocol.h"
#include "engine/Socket.h"
#include "vtk/client/Frames.h"

#include <string>
#include <string_view>

// A connection to a server.
class SocketConnect : public EventProtocol {
public:
	static constexpr std::string_view CONN_SUCCESS = "connect success";
	// One loss may be told more than once.
	static constexpr std::string_view CONN_FAIL = "connect fail";

	SocketConnect(std::string host, int port, bool retry);

	// Nothing leaves while the line is down, and nothing waits for it.
	bool send(const engine::Value& message);
	// Closes the line, without a further event.
	void destroy();

	std::string client;

private:
	void hear(engine::Socket::Event event, std::string_view bytes);
	void dataHandler(std::string_view chunk);

	engine::Socket socket;
	Frames ba;
};
