#pragma once

#include "engine/Life.h"
#include "engine/Scheduler.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Connection;

// The client's connection to a server. It checks for data ten times a second and reports events to one observer.
//
// A connection attempt times out after three seconds. With `retry`, the next one follows five seconds after a failure
// or loss, until disconnect() is called. The observer may delete the socket.
class Socket : private Living {
public:
	// The loss of a connection is reported as Close and then as Closed.
	enum class Event { Connected, Close, Closed, Failure, Data };
	using Observer = std::function<void(Event event, std::string_view bytes)>;

	Socket(std::string host, int port, bool retry);
	~Socket();

	void observe(Observer told) { observer = std::move(told); }

	void connect();
	// Closes the connection without an event.
	void disconnect();
	bool connected() const { return online; }
	// Does nothing without a connection.
	void send(std::string_view bytes);

private:
	void look();
	void lose(std::initializer_list<Event> events);
	bool tell(Event event, std::string_view bytes = {});

	const std::string host;
	const int port;
	const bool retry;
	Observer observer;
	std::unique_ptr<Connection> connection;
	bool online = false;
	Handle patience;
};

} // namespace engine
