/*
 * Connects sockets to an echo server within the same process and records what they report. Events
 * become words in a story and bytes are gathered apart, so a test runs frames for some time and
 * then compares both with what it expects. Most tests run twice, with connections in memory and
 * over TCP, and have to behave the same way.
 */
#include "engine/Network.h"

#include "engine/Engine.h"
#include "engine/Http.h"
#include "engine/Socket.h"

#include <gtest/gtest.h>

#include <limits>

using namespace engine;

namespace {

// An echo server, and a client that records its events.
class SocketTest : public testing::Test {
protected:
	explicit SocketTest(std::string host = std::string(Network::memory)) : host(std::move(host)) { open(0); }

	// Port 0 asks for any free port, which connect() then reads from the listener. A fixed port
	// brings the server back at its old place.
	void open(int port)
	{
		listener = network().listen(host, port, [this] {
			while (auto connection = listener->accept()) {
				clients.push_back(std::move(connection));
			}
			// The call doesn't tell which client has news, so each of them is asked and gets its
			// own bytes back.
			for (const auto& client : clients) {
				client->send(client->receive());
			}
		});
	}

	std::unique_ptr<Socket> connect(bool retry = false)
	{
		auto socket = std::make_unique<Socket>(host, listener->port(), retry);
		// Observing comes before connecting, so that no event is missed.
		socket->observe([this](Socket::Event event, std::string_view bytes) { tell(event, bytes); });
		socket->connect();
		return socket;
	}

	void tell(Socket::Event event, std::string_view bytes)
	{
		// Indexed by the event's value, so the order must match that of Socket::Event. Data has no
		// name here and is handled first.
		static const char* const names[] = {"connected", "close", "closed", "failure"};
		if (event == Socket::Event::Data) {
			received += bytes;
		} else {
			story.emplace_back(names[static_cast<int>(event)]);
		}
	}

	void seconds(double time)
	{
		// Adding 0.5 rounds to the nearest frame; a product slightly below a whole number would
		// lose one.
		for (int frames = static_cast<int>(time * 10 + 0.5); frames > 0; --frames) {
			running.frame(0.1);
		}
	}

	std::vector<std::string> told() { return std::exchange(story, {}); }

	// Declared first and so destroyed last: listener and connections end while the engine still
	// runs.
	Engine running;
	const std::string host;
	std::unique_ptr<Listener> listener;
	std::vector<std::unique_ptr<Connection>> clients;
	std::vector<std::string> story;
	std::string received;
};

// The same with connections in memory and over TCP.
class AnySocket : public SocketTest, public testing::WithParamInterface<const char*> {
protected:
	AnySocket() : SocketTest(GetParam()) {}
};

using Story = std::vector<std::string>;

} // namespace

INSTANTIATE_TEST_SUITE_P(Hosts, AnySocket, testing::Values("memory", "127.0.0.1"));

TEST_P(AnySocket, DeliversAllBytesInALaterFrame)
{
	const auto socket = connect();
	// Dropped, not queued: these bytes don't turn up in what is received below.
	socket->send("too early");
	EXPECT_FALSE(socket->connected());
	EXPECT_EQ(told(), Story{});
	seconds(0.2);
	EXPECT_EQ(told(), Story{"connected"});

	// Nearly six million digits that count upwards, so a lost or swapped piece would show.
	std::string long_;
	for (int i = 0; i < 1000000; ++i) {
		long_ += std::to_string(i);
	}
	socket->send("first ");
	socket->send(long_);
	EXPECT_EQ(received, "");
	// A frame reads only a part of so much.
	seconds(1);
	// Compared as a truth value, so a failure prints the size and not millions of digits.
	EXPECT_TRUE(received == "first " + long_) << received.size();
}

TEST_P(AnySocket, SendsWhatWasQueuedWhileConnecting)
{
	const auto connection = network().connect(host, listener->port());
	// Unlike a Socket, a bare connection keeps what is sent before it is open.
	connection->send("early");
	seconds(0.3);
	EXPECT_EQ(connection->receive(), "early");
}

TEST_P(AnySocket, ReportsALossAfterTheLastBytesAndReconnects)
{
	const auto socket = connect(true);
	seconds(0.2);
	clients.front()->send("farewell");
	// Closes the connection in the same frame as the farewell, which must still arrive before the
	// loss is reported.
	clients.clear();
	told();
	seconds(0.2);
	EXPECT_EQ(received, "farewell");
	EXPECT_EQ(told(), (Story{"close", "closed"}));
	EXPECT_FALSE(socket->connected());

	const int port = listener->port();
	listener = nullptr;
	// Long enough for exactly one new attempt, which fails as nobody listens.
	seconds(5.2);
	EXPECT_EQ(told(), Story{"failure"});
	open(port);
	seconds(5.2);
	EXPECT_EQ(told(), Story{"connected"});

	clients.clear();
	seconds(0.2);
	// Also cancels the attempt that is due after the loss, so ten seconds pass without an event.
	socket->disconnect();
	told();
	seconds(10);
	EXPECT_EQ(told(), Story{});
}

TEST_P(AnySocket, CanBeDeletedInsideItsEvents)
{
	for (const auto last : {Socket::Event::Connected, Socket::Event::Data, Socket::Event::Close}) {
		auto socket = connect(true);
		socket->observe([&, last](Socket::Event event, std::string_view bytes) {
			tell(event, bytes);
			if (event == last) {
				// Deletes the socket while it calls this function. The next line still uses what
				// the function captured, so the socket must keep its observer alive until the call
				// returns.
				socket = nullptr;
				story.emplace_back("gone");
			}
		});
		seconds(0.2);
		clients.back()->send("news");
		clients.clear();
		seconds(10);
		EXPECT_EQ(story.back(), "gone");
		EXPECT_EQ(socket, nullptr);
	}
	// Data adds no word of its own. After "gone" neither "closed" nor a new attempt follows,
	// though the socket was to retry.
	EXPECT_EQ(told(), (Story{"connected", "gone", "connected", "gone", "connected", "close", "gone"}));
}

TEST_F(SocketTest, ConnectionsInMemoryCanBeSlowOrDead)
{
	const auto socket = connect();
	seconds(0.2);
	network().setDelay(1);
	socket->send("slow");
	// The echo needs one second each way, so it arrives after two.
	seconds(1.5);
	EXPECT_EQ(received, "");
	seconds(1);
	EXPECT_EQ(received, "slow");

	network().setDelay(std::numeric_limits<double>::infinity());
	// With an endless delay, the news of the closed connection never arrives, and the first socket
	// still counts as connected at the end.
	clients.clear();
	told();
	const auto second = connect();
	// An attempt without an answer is given up after about three seconds.
	seconds(2.9);
	EXPECT_EQ(told(), Story{});
	seconds(0.3);
	EXPECT_EQ(told(), Story{"failure"});
	EXPECT_TRUE(socket->connected());
}
