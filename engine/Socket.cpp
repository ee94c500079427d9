/*
 * Turns the polling of a connection into events. connect() starts two timers that belong to the
 * socket's life: one gives up, the other calls look(). Failures and losses go through lose(),
 * which may plan a retry. Since the observer may delete the socket during an event, the code goes
 * on only if tell() returns true.
 */
#include "engine/Socket.h"

#include "engine/Network.h"

#include <algorithm>
#include <utility>

namespace engine {

Socket::Socket(std::string host, int port, bool retry) : host(std::move(host)), port(port), retry(retry) {}

// Not in the header, where Connection is incomplete and unique_ptr couldn't delete it.
Socket::~Socket() = default;

void Socket::connect()
{
	disconnect();
	connection = network().connect(host, port);
	patience = scheduler().once(
	    3, [this] { lose({Event::Failure}); }, life());
	scheduler().every(
	    0.1, [this] { look(); }, life());
}

void Socket::disconnect()
{
	endLife(); // ends the timers
	connection = nullptr;
	online = false;
}

void Socket::send(std::string_view bytes)
{
	if (online) {
		connection->send(bytes);
	}
}

void Socket::look()
{
	using State = Connection::State;
	if (!online) {
		const State state = connection->state();
		if (state == State::Closed) {
			// The socket may be gone after this. The local state leads to the return below without
			// touching a member.
			lose({Event::Failure});
		}
		if (state != State::Open) {
			return;
		}
		online = true;
		scheduler().cancel(patience);
		if (!tell(Event::Connected)) {
			return;
		}
	}
	// Received before the state is checked, so that the last bytes are reported before the loss.
	const std::string bytes = connection->receive();
	if (!bytes.empty() && !tell(Event::Data, bytes)) {
		return;
	}
	if (connection->state() == State::Closed) {
		lose({Event::Close, Event::Closed});
	}
}

void Socket::lose(std::initializer_list<Event> events)
{
	disconnect();
	// Planned before the observer is told, so that its call of disconnect() also ends the retry.
	if (retry) {
		scheduler().once(
		    5, [this] { connect(); }, life());
	}
	std::ranges::all_of(events, [this](Event event) { return tell(event); });
}

// Returns false if the observer has deleted, disconnected or reconnected the socket.
bool Socket::tell(Event event, std::string_view bytes)
{
	const Life there = life();
	// A copy, because the observer may delete the socket.
	const Observer told = observer;
	if (told) {
		told(event, bytes);
	}
	return static_cast<bool>(there);
}

} // namespace engine
