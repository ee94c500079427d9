#pragma once

#include "engine/Network.h"

namespace engine {

// TCP connections.
class SystemNetwork {
public:
	SystemNetwork();

	std::unique_ptr<Connection> connect(const std::string& host, int port);
	std::unique_ptr<Listener> listen(const std::string& address, int port);

	// Receives new data and sends queued data.
	void move();
	// Tells whether a connection is being established or data is on its way between two ends in this process.
	bool busy() const;

private:
	struct Loop;
	class End;
	class Acceptor;

	std::shared_ptr<Loop> loop;
};

} // namespace engine
