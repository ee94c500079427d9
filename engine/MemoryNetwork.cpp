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

// When it arrives what leaves now. Without a delay it is there at once, whatever the clock says.
double arrival(double delay)
{
	return delay > 0 ? now() + delay : 0;
}

// One direction of a line.
struct Way {
	struct Parcel {
		double due;
		std::string bytes;
	};

	std::deque<Parcel> parcels;
	std::optional<double> end;

	bool over() const { return end && *end <= now() && parcels.empty(); }
};

class End final : public Connection {
public:
	End(std::shared_ptr<Way> in, std::shared_ptr<Way> out, double open, std::shared_ptr<const double> delay)
	    : in(std::move(in)), out(std::move(out)), open(open), delay(std::move(delay))
	{
	}
	~End() override { out->end = arrival(*delay); }

	State state() const override
	{
		if (in->over()) {
			return State::Closed;
		}
		return open <= now() ? State::Open : State::Connecting;
	}

	void send(std::string_view bytes) override { out->parcels.push_back({arrival(*delay), std::string(bytes)}); }

	std::string receive() override
	{
		std::string bytes;
		while (!in->parcels.empty() && in->parcels.front().due <= now()) {
			bytes += in->parcels.front().bytes;
			in->parcels.pop_front();
		}
		return bytes;
	}

private:
	std::shared_ptr<Way> in;
	std::shared_ptr<Way> out;
	double open;
	std::shared_ptr<const double> delay;
};

class Door final : public Listener {
public:
	using Arrivals = std::deque<std::unique_ptr<Connection>>;

	Door(int number, std::shared_ptr<Arrivals> arrivals) : number(number), arrivals(std::move(arrivals)) {}

	int port() const override { return number; }

	std::unique_ptr<Connection> accept() override
	{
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
	const auto there = std::make_shared<Way>();
	const auto back = std::make_shared<Way>();
	const double open = arrival(*delay);
	if (const auto door = doors[port].lock()) {
		door->push_back(std::make_unique<End>(there, back, open, delay));
	} else {
		back->end = open;
	}
	return std::make_unique<End>(back, there, open, delay);
}

std::unique_ptr<Listener> MemoryNetwork::listen(int port)
{
	const auto taken = [this](int number) { return !doors[number].expired(); };
	if (port == 0) {
		do {
			++port;
		} while (taken(port));
	}
	if (taken(port)) {
		return nullptr;
	}
	auto arrivals = std::make_shared<Arrivals>();
	doors[port] = arrivals;
	return std::make_unique<Door>(port, std::move(arrivals));
}

} // namespace engine
