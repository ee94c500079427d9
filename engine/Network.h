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

// One end of a line to somebody. What is sent comes out at the other end whole and in order.
class Connection {
public:
	enum class State { Connecting, Open, Closed };

	// Closes the connection. What has left already still arrives.
	virtual ~Connection() = default;

	// Closed when nobody answered there, or when the other end has gone and all that came from it has been received.
	virtual State state() const = 0;
	// Never blocks. What can't leave at once follows in order; whoever takes nothing for too long is cut off.
	virtual void send(std::string_view bytes) = 0;
	// What has arrived since the last call.
	virtual std::string receive() = 0;
};

// Lets others connect until it is dropped.
class Listener : public Living {
public:
	virtual ~Listener() = default;

	virtual int port() const = 0;
	// The next one who has connected, or none.
	virtual std::unique_ptr<Connection> accept() = 0;
};

// Where connections come from. Nothing happens inside a call: whoever connects or sends hears of it in a later frame.
class Network {
public:
	// The host that is this very process. Its lines need no system, and a test can make them as slow as it likes.
	static constexpr std::string_view memory = "memory";

	Network();
	~Network();

	std::unique_ptr<Connection> connect(const std::string& host, int port);
	// On an address of this machine. Port 0 is any free one; where the port is taken, none comes back.
	// In every frame, after the bytes have come in, `serve` accepts, receives and answers.
	std::unique_ptr<Listener> listen(const std::string& address, int port, std::function<void()> serve);

	// How many seconds everything takes that is sent in memory from now on, a new connection too. Where that is for
	// ever, the line is dead and neither end hears of it.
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
