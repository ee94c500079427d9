#pragma once

#include "engine/Life.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class MemoryNetwork;
class SystemNetwork;

// One end of a connection that delivers all bytes in order.
class Connection {
public:
	enum class State { Connecting, Open, Closed };

	// Closes the connection. Bytes that were sent before still arrive.
	virtual ~Connection() = default;

	// Closed after a failed attempt, or when the other end has closed and everything from it has been received.
	virtual State state() const = 0;
	// Never blocks. Bytes that can't be sent at once are queued. If the queue grows too long, the connection is closed.
	virtual void send(std::string_view bytes) = 0;
	// Everything that has arrived since the last call.
	virtual std::string receive() = 0;
};

// Accepts connections until it is deleted.
class Listener : public Living {
public:
	virtual ~Listener() = default;

	virtual int port() const = 0;
	// The next new connection, or null.
	virtual std::unique_ptr<Connection> accept() = 0;
};

// Opens connections and listeners. Connecting and sending take effect in a later frame, never inside the call.
class Network {
public:
	// The host name for connections within this process, which don't use the system's network. Tests can delay them.
	static constexpr std::string_view memory = "memory";

	Network();
	~Network();

	std::unique_ptr<Connection> connect(const std::string& host, int port);
	// Listens on an address of this machine; port 0 chooses a free port. Returns null if the port is in use. `serve` is
	// called in every frame, after data has been received.
	std::unique_ptr<Listener> listen(const std::string& address, int port, std::function<void()> serve);

	// Delays all data and new connections within this process from now on. With an infinite delay, connections are
	// dead without either end noticing.
	void setDelay(double seconds);

private:
	struct Server {
		Life listener;
		std::function<void()> serve;
	};

	bool move();

	std::unique_ptr<MemoryNetwork> inside;
	std::unique_ptr<SystemNetwork> outside;
	std::vector<Server> servers;
};

Network& network();

} // namespace engine
