#pragma once

#include "engine/Network.h"

#include <deque>
#include <map>

namespace engine {

// Lines between two parts of this process.
class MemoryNetwork {
public:
	std::unique_ptr<Connection> connect(int port);
	std::unique_ptr<Listener> listen(int port);

	// Of what is sent from now on.
	void setDelay(double seconds) { *delay = seconds; }

private:
	using Arrivals = std::deque<std::unique_ptr<Connection>>;

	std::shared_ptr<double> delay = std::make_shared<double>(0);
	std::map<int, std::weak_ptr<Arrivals>> doors;
};

} // namespace engine
