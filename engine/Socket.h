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

// The client's line to a server. It looks for news ten times a second and tells one observer.
//
// An attempt that has not succeeded within three seconds has failed. With `retry` the next one follows five seconds
// after a failure or a loss, until somebody disconnects. The observer may drop the socket while it is being told.
class Socket : private Living {
public:
	// A loss is told as Close, then as Closed.
	enum class Event { Connected, Close, Closed, Failure, Data };
	using Observer = std::function<void(Event event, std::string_view bytes)>;

	Socket(std::string host, int port, bool retry);
	~Socket();

	void observe(Observer told) { observer = std::move(told); }

	void connect();
	// Without a further event.
	void disconnect();
	bool connected() const { return online; }
	// Nothing leaves while there is no connection.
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
