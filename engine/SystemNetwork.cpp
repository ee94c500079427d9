#include "engine/SystemNetwork.h"

#include "engine/Log.h"
#include "engine/Patience.h"

#include <asio.hpp>

#include <algorithm>
#include <thread>
#include <utility>

namespace engine {

using asio::ip::tcp;

namespace {

// Nobody makes us keep more than this: who sends more waits until it is read, who takes too little is cut off.
constexpr std::size_t mostKept = 16 << 20;

struct Wire {
	explicit Wire(tcp::socket socket) : socket(std::move(socket)) {}

	void open();
	void close();
	void move();
	void receive();
	void send();

	tcp::socket socket;
	tcp::endpoint here;
	tcp::endpoint there;
	Connection::State state = Connection::State::Connecting;
	Patience patience;
	std::string arrived;
	std::string waiting;
	std::uint64_t received = 0;
	std::uint64_t sent = 0;
};

void Wire::open()
{
	asio::error_code failure;
	socket.non_blocking(true, failure);
	// Messages are small and somebody waits for each.
	socket.set_option(tcp::no_delay(true), failure);
	here = socket.local_endpoint(failure);
	there = socket.remote_endpoint(failure);
	state = Connection::State::Open;
}

void Wire::close()
{
	asio::error_code failure;
	socket.close(failure);
	state = Connection::State::Closed;
}

void Wire::move()
{
	if (state == Connection::State::Open) {
		send();
		receive();
	}
}

void Wire::receive()
{
	asio::error_code stopped;
	char piece[65536];
	while (!stopped && arrived.size() < mostKept) {
		const std::size_t length = socket.read_some(asio::buffer(piece), stopped);
		arrived.append(piece, length);
		received += length;
	}
	if (stopped && stopped != asio::error::would_block) {
		close();
	}
}

void Wire::send()
{
	asio::error_code stopped;
	std::string_view rest = waiting;
	while (!stopped && !rest.empty()) {
		rest.remove_prefix(socket.write_some(asio::buffer(rest), stopped));
	}
	// A line that is broken shows when it is read, after everything that still came.
	waiting.erase(0, waiting.size() - rest.size());
}

void attempt(const std::shared_ptr<Wire>& wire, const tcp::resolver::results_type& places)
{
	asio::async_connect(wire->socket, places, [wire](const asio::error_code& failure, const tcp::endpoint&) {
		if (wire->state == Connection::State::Connecting) {
			failure ? wire->close() : wire->open();
		}
	});
}

} // namespace

struct SystemNetwork::Lines {
	asio::io_context loop;
	std::vector<std::weak_ptr<Wire>> wires;

	// Does somebody wait here for what is still on its way?
	bool waits(const Wire& wire) const
	{
		if (wire.state != Connection::State::Open) {
			return wire.state == Connection::State::Connecting && wire.patience.lasts();
		}
		return std::ranges::any_of(wires, [&wire](const auto& each) {
			const auto other = each.lock();
			return other && other->here == wire.there && other->there == wire.here && other->sent > wire.received &&
			       wire.arrived.size() < mostKept;
		});
	}
};

class SystemNetwork::End final : public Connection {
public:
	End(std::shared_ptr<Lines> lines, std::shared_ptr<Wire> wire) : lines(std::move(lines)), wire(std::move(wire))
	{
		this->lines->wires.push_back(this->wire);
	}
	~End() override { wire->close(); }

	State state() const override { return wire->arrived.empty() ? wire->state : State::Open; }

	void send(std::string_view bytes) override
	{
		if (wire->waiting.size() + bytes.size() > mostKept) {
			log("a connection was cut off because it takes nothing any more");
			wire->close();
		}
		if (wire->state == State::Open) {
			wire->waiting += bytes;
			wire->sent += bytes.size();
			wire->send();
		}
	}

	std::string receive() override { return std::exchange(wire->arrived, {}); }

private:
	// Outlives the wire, whose socket belongs to it.
	std::shared_ptr<Lines> lines;
	std::shared_ptr<Wire> wire;
};

class SystemNetwork::Door final : public Listener {
public:
	Door(std::shared_ptr<Lines> lines, tcp::acceptor acceptor) : lines(std::move(lines)), acceptor(std::move(acceptor))
	{
	}

	int port() const override
	{
		asio::error_code failure;
		return acceptor.local_endpoint(failure).port();
	}

	std::unique_ptr<Connection> accept() override
	{
		asio::error_code none;
		tcp::socket socket = acceptor.accept(none);
		if (none) {
			return nullptr;
		}
		auto wire = std::make_shared<Wire>(std::move(socket));
		wire->open();
		return std::make_unique<End>(lines, std::move(wire));
	}

private:
	std::shared_ptr<Lines> lines;
	tcp::acceptor acceptor;
};

SystemNetwork::SystemNetwork() : lines(std::make_shared<Lines>()) {}

std::unique_ptr<Connection> SystemNetwork::connect(const std::string& host, int port)
{
	auto wire = std::make_shared<Wire>(tcp::socket(lines->loop));
	// Looking a name up can take many seconds, so nobody waits for this thread, not even the end of the client.
	std::thread([host, port, asked = std::weak_ptr(lines), wire = std::weak_ptr(wire)] {
		asio::io_context own;
		asio::error_code unknown;
		const auto places = tcp::resolver(own).resolve(host, std::to_string(port), unknown);
		if (const auto waiting = asked.lock()) {
			asio::post(waiting->loop, [places, wire] {
				if (const auto there = wire.lock()) {
					attempt(there, places);
				}
			});
		}
	}).detach();
	return std::make_unique<End>(lines, std::move(wire));
}

std::unique_ptr<Listener> SystemNetwork::listen(const std::string& address, int port)
{
	try {
		const tcp::endpoint here(asio::ip::make_address(address), static_cast<asio::ip::port_type>(port));
		tcp::acceptor acceptor(lines->loop, here);
		acceptor.non_blocking(true);
		return std::make_unique<Door>(lines, std::move(acceptor));
	} catch (const std::system_error&) {
		return nullptr;
	}
}

void SystemNetwork::move()
{
	lines->loop.restart();
	lines->loop.poll();
	std::erase_if(lines->wires, [](const auto& wire) { return wire.expired(); });
	for (const auto& wire : lines->wires) {
		wire.lock()->move();
	}
}

bool SystemNetwork::busy() const
{
	return std::ranges::any_of(lines->wires, [this](const auto& each) {
		const auto wire = each.lock();
		return wire && lines->waits(*wire);
	});
}

} // namespace engine
