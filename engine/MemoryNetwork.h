#pragma once

#include "engine/Network.h"

#include <deque>
#include <map>

namespace engine {

// Connections within this process.
class MemoryNetwork {
public:
	std::unique_ptr<Connection> connect(int port);
	std::unique_ptr<Listener> listen(int port);

	// Applies to everything that is sent from now on.
	void setDelay(double seconds) { *delay = seconds; }

private:
	using Arrivals = std::deque<std::unique_ptr<Connection>>;

	std::shared_ptr<double> delay = std::make_shared<double>(0);
	std::map<int, std::weak_ptr<Arrivals>> acceptors;
};

} // namespace engine
