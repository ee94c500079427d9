#pragma once

#include "engine/Network.h"

namespace engine {

// Lines of the system, to this machine and to all others.
class SystemNetwork {
public:
	SystemNetwork();

	std::unique_ptr<Connection> connect(const std::string& host, int port);
	std::unique_ptr<Listener> listen(const std::string& address, int port);

	// Takes in what has come and sends what has waited.
	void move();
	// Is an attempt to connect open, or has one end in this process not yet got what another one sent?
	bool busy() const;

private:
	struct Lines;
	class End;
	class Door;

	std::shared_ptr<Lines> lines;
};

} // namespace engine
