/*
 * Non-blocking TCP on one asio context, which runs its handlers only inside move(). The caller
 * holds an End, which keeps a TcpConnection with buffers for both directions alive, while the
 * common Loop has just weak references to them. connect() returns an End at once: a thread looks
 * up the name and posts the attempt to the context, whose handler opens or closes the connection
 * later. For open connections, move() then sends what waits and receives what has come. busy()
 * finds data under way by comparing the byte counts of two ends in this process.
 */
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

// What has arrived is read in the next frame. Until then the sender has to wait with more, so that many connections
// together can't fill the memory.
constexpr std::size_t mostUnread = 1 << 20;
constexpr std::size_t mostUnsent = 16 << 20;

struct TcpConnection {
	explicit TcpConnection(tcp::socket socket) : socket(std::move(socket)) {}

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

void TcpConnection::open()
{
	asio::error_code failure;
	socket.non_blocking(true, failure);
	// Send small messages at once.
	socket.set_option(tcp::no_delay(true), failure);
	here = socket.local_endpoint(failure);
	there = socket.remote_endpoint(failure);
	state = Connection::State::Open;
}

void TcpConnection::close()
{
	asio::error_code failure;
	socket.close(failure);
	state = Connection::State::Closed;
}

void TcpConnection::move()
{
	if (state == Connection::State::Open) {
		send();
		receive();
	}
}

void TcpConnection::receive()
{
	asio::error_code stopped;
	char piece[65536];
	// The limit is checked before each read, so arrived can exceed it by almost one piece: from
	// 1048575 bytes, one more read may add 65536.
	while (!stopped && arrived.size() < mostUnread) {
		const std::size_t length = socket.read_some(asio::buffer(piece), stopped);
		arrived.append(piece, length);
		received += length;
	}
	// would_block only means that there is nothing more for now. Anything else, including the
	// regular end of the stream, closes the connection, but arrived keeps what was read before.
	if (stopped && stopped != asio::error::would_block) {
		close();
	}
}

void TcpConnection::send()
{
	asio::error_code stopped;
	std::string_view rest = waiting;
	while (!stopped && !rest.empty()) {
		rest.remove_prefix(socket.write_some(asio::buffer(rest), stopped));
	}
	// Errors are handled by receive(), which first reads everything that has still arrived.
	waiting.erase(0, waiting.size() - rest.size());
}

void attempt(const std::shared_ptr<TcpConnection>& connection, const tcp::resolver::results_type& places)
{
	asio::async_connect(connection->socket, places,
	                    [connection](const asio::error_code& failure, const tcp::endpoint&) {
		                    // The End may have closed the connection during the attempt. A late
		                    // success must not open it again.
		                    if (connection->state == Connection::State::Connecting) {
			                    failure ? connection->close() : connection->open();
		                    }
	                    });
}

} // namespace

struct SystemNetwork::Loop {
	asio::io_context context;
	std::vector<std::weak_ptr<TcpConnection>> connections;

	// Tells whether this process waits for data or for a connection.
	bool waits(const TcpConnection& connection) const
	{
		if (connection.state != Connection::State::Open) {
			return connection.state == Connection::State::Connecting && connection.patience.lasts();
		}
		// The other end is the one with the two addresses swapped. If it has sent 500 bytes and
		// 300 were received here, 200 are still on their way. They don't count while arrived is
		// full, because then the owner has to call receive() first.
		return std::ranges::any_of(connections, [&connection](const auto& each) {
			const auto other = each.lock();
			return other && other->here == connection.there && other->there == connection.here &&
			       other->sent > connection.received && connection.arrived.size() < mostUnread;
		});
	}
};

class SystemNetwork::End final : public Connection {
public:
	End(std::shared_ptr<Loop> loop, std::shared_ptr<TcpConnection> connection)
	    : loop(std::move(loop)), connection(std::move(connection))
	{
		this->loop->connections.push_back(this->connection);
	}
	// The handler of a running attempt may still share the connection, so dropping the reference
	// alone wouldn't close the socket.
	~End() override { connection->close(); }

	// Unread bytes keep the state Open, so that an owner who stops at Closed doesn't miss the end
	// of the data.
	State state() const override { return connection->arrived.empty() ? connection->state : State::Open; }

	void send(std::string_view bytes) override
	{
		// One message of more than 16 MiB closes the connection even if nothing else is waiting.
		// Its bytes are then dropped.
		if (connection->waiting.size() + bytes.size() > mostUnsent) {
			log("closed a connection because it accepts no data");
			connection->close();
		}
		// While the state is Connecting, the bytes only gather in waiting. The first move() after
		// open() sends them.
		if (connection->state != State::Closed) {
			connection->waiting += bytes;
			// Counted when queued rather than when written, so that waits() also notices bytes
			// that are still in waiting.
			connection->sent += bytes.size();
		}
		if (connection->state == State::Open) {
			connection->send();
		}
	}

	std::string receive() override { return std::exchange(connection->arrived, {}); }

private:
	// Must outlive the connection, because its io_context owns the socket.
	std::shared_ptr<Loop> loop;
	std::shared_ptr<TcpConnection> connection;
};

class SystemNetwork::Acceptor final : public Listener {
public:
	Acceptor(std::shared_ptr<Loop> loop, tcp::acceptor acceptor) : loop(std::move(loop)), acceptor(std::move(acceptor))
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
		// The acceptor doesn't block, so this is also the normal result when nobody is trying to
		// connect.
		if (none) {
			return nullptr;
		}
		auto connection = std::make_shared<TcpConnection>(std::move(socket));
		connection->open();
		return std::make_unique<End>(loop, std::move(connection));
	}

private:
	std::shared_ptr<Loop> loop;
	tcp::acceptor acceptor;
};

SystemNetwork::SystemNetwork() : loop(std::make_shared<Loop>()) {}

std::unique_ptr<Connection> SystemNetwork::connect(const std::string& host, int port)
{
	auto connection = std::make_shared<TcpConnection>(tcp::socket(loop->context));
	// A name lookup can take many seconds. The thread is detached, so that the client doesn't wait for it at its end.
	std::thread([host, port, loop = std::weak_ptr(loop), connection = std::weak_ptr(connection)] {
		asio::io_context own;
		asio::error_code unknown;
		// A failed lookup gives no places. The attempt then fails as well, and its handler closes
		// the connection.
		const auto places = tcp::resolver(own).resolve(host, std::to_string(port), unknown);
		if (const auto running = loop.lock()) {
			// Posted, so that the socket is used only by the thread that calls move(). The weak
			// references let a slow lookup outlast both the loop and the End.
			asio::post(running->context, [places, connection] {
				if (const auto there = connection.lock()) {
					attempt(there, places);
				}
			});
		}
	}).detach();
	return std::make_unique<End>(loop, std::move(connection));
}

std::unique_ptr<Listener> SystemNetwork::listen(const std::string& address, int port)
{
	try {
		const tcp::endpoint here(asio::ip::make_address(address), static_cast<asio::ip::port_type>(port));
		tcp::acceptor acceptor(loop->context, here);
		acceptor.non_blocking(true);
		return std::make_unique<Acceptor>(loop, std::move(acceptor));
	} catch (const std::system_error&) {
		return nullptr;
	}
}

void SystemNetwork::move()
{
	// poll() leaves the context stopped when it runs out of work, and without a restart the next
	// poll() would run nothing.
	loop->context.restart();
	loop->context.poll();
	// This comes after poll(), since a handler that has just finished may have held the last
	// reference. The loop below relies on lock() not returning null.
	std::erase_if(loop->connections, [](const auto& connection) { return connection.expired(); });
	for (const auto& connection : loop->connections) {
		connection.lock()->move();
	}
}

bool SystemNetwork::busy() const
{
	return std::ranges::any_of(loop->connections, [this](const auto& each) {
		const auto connection = each.lock();
		return connection && loop->waits(*connection);
	});
}

} // namespace engine
