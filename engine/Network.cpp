/*
 * Routes each connection and listener by host name, either to the network within this process or
 * to the system's, and calls the servers once per frame, after the system's network has moved its
 * data.
 */
#include "engine/Network.h"

#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/MemoryNetwork.h"
#include "engine/Single.h"
#include "engine/SystemNetwork.h"
#include "engine/TakeOut.h"

#include <utility>

namespace engine {

Network::Network() : inside(std::make_unique<MemoryNetwork>()), outside(std::make_unique<SystemNetwork>())
{
	Engine::current()->pollInEveryFrame([this] { return move(); });
}

Network::~Network() = default;

std::unique_ptr<Connection> Network::connect(const std::string& host, int port)
{
	return host == memory ? inside->connect(port) : outside->connect(host, port);
}

std::unique_ptr<Listener> Network::listen(const std::string& address, int port, std::function<void()> serve)
{
	auto listener = address == memory ? inside->listen(port) : outside->listen(address, port);
	if (listener) {
		servers.push_back({listener->life(), std::move(serve)});
	} else {
		log("could not listen on " + address + ", port " + std::to_string(port));
	}
	return listener;
}

void Network::setDelay(double seconds)
{
	inside->setDelay(seconds);
}

bool Network::move()
{
	outside->move();
	takeOut(servers, [](const Server& server) { return !server.listener; });
	// A copy is walked because `serve` may call `listen`, which adds to `servers`. It may also
	// delete another listener, so each one is checked again just before its turn.
	for (const Server& server : std::vector(servers)) {
		if (server.listener) {
			server.serve();
		}
	}
	return outside->busy();
}

Network& network()
{
	return single<Network>();
}

} // namespace engine
