/*
 * Connects two ends within the process through a pair of packet queues, one for each direction.
 * Nothing runs in the background: packets, openings and closings carry the time at which they take
 * effect, and the ends compare it with the clock when they are asked. A listener owns the queue of
 * its arrivals, and the network only watches it.
 */
#include "engine/MemoryNetwork.h"

#include "engine/Clock.h"

#include <deque>
#include <optional>
#include <utility>

namespace engine {

namespace {

double now()
{
	return deviceClock().milliseconds() / 1000;
}

// The time of arrival for data sent now. Without a delay it is available at once, even if the clock is set back.
double arrival(double delay)
{
	return delay > 0 ? now() + delay : 0;
}

// One direction of a connection.
struct Direction {
	struct Packet {
		double due;
		std::string bytes;
	};

	std::deque<Packet> packets;
	// Set when the sending end is destroyed. The other end counts as closed only after this time
	// and once it has taken all packets.
	std::optional<double> end;

	bool isClosed() const { return end && *end <= now() && packets.empty(); }
};

class End final : public Connection {
public:
	End(std::shared_ptr<Direction> in, std::shared_ptr<Direction> out, double open, std::shared_ptr<const double> delay)
	    : in(std::move(in)), out(std::move(out)), open(open), delay(std::move(delay))
	{
	}
	~End() override { out->end = arrival(*delay); }

	State state() const override
	{
		if (in->isClosed()) {
			return State::Closed;
		}
		return open <= now() ? State::Open : State::Connecting;
	}

	void send(std::string_view bytes) override { out->packets.push_back({arrival(*delay), std::string(bytes)}); }

	std::string receive() override
	{
		std::string bytes;
		// Stops at the first packet that isn't due, so the order is kept even if the delay has
		// been lowered in between.
		while (!in->packets.empty() && in->packets.front().due <= now()) {
			bytes += in->packets.front().bytes;
			in->packets.pop_front();
		}
		return bytes;
	}

private:
	std::shared_ptr<Direction> in;
	std::shared_ptr<Direction> out;
	double open;
	// Shared with the network, so a new delay also applies to open connections.
	std::shared_ptr<const double> delay;
};

class Acceptor final : public Listener {
public:
	using Arrivals = std::deque<std::unique_ptr<Connection>>;

	Acceptor(int number, std::shared_ptr<Arrivals> arrivals) : number(number), arrivals(std::move(arrivals)) {}

	int port() const override { return number; }

	std::unique_ptr<Connection> accept() override
	{
		// The first arrival holds back those behind it until it is open.
		if (arrivals->empty() || arrivals->front()->state() == Connection::State::Connecting) {
			return nullptr;
		}
		auto next = std::move(arrivals->front());
		arrivals->pop_front();
		return next;
	}

private:
	int number;
	std::shared_ptr<Arrivals> arrivals;
};

} // namespace

std::unique_ptr<Connection> MemoryNetwork::connect(int port)
{
	// The two ends get the same pair the other way round: what one sends, the other receives.
	const auto there = std::make_shared<Direction>();
	const auto back = std::make_shared<Direction>();
	const double open = arrival(*delay);
	if (const auto arrivals = acceptors[port].lock()) {
		arrivals->push_back(std::make_unique<End>(there, back, open, delay));
	} else {
		// Nobody listens: with a delay of 0.5 the caller sees Connecting for half a second, then
		// Closed.
		back->end = open;
	}
	return std::make_unique<End>(back, there, open, delay);
}

std::unique_ptr<Listener> MemoryNetwork::listen(int port)
{
	const auto taken = [this](int number) { return !acceptors[number].expired(); };
	// Port 0 asks for the lowest free one: if 1 and 2 are taken, it is 3.
	if (port == 0) {
		do {
			++port;
		} while (taken(port));
	}
	if (taken(port)) {
		return nullptr;
	}
	auto arrivals = std::make_shared<Arrivals>();
	// Held weakly, so destroying the listener frees the port. Arrivals not yet accepted are
	// destroyed with it, which closes them for their callers.
	acceptors[port] = arrivals;
	return std::make_unique<Acceptor>(port, std::move(arrivals));
}

} // namespace engine
