/*
 * Runs the client's connection against a plain server on the in-memory network and checks which
 * callbacks and messages come, and in what order. Both kinds are written to one list, which
 * takeCalls() empties between steps. Time passes in seconds(), which runs engine frames of a tenth
 * of a second, so a test sends something, lets time pass and then compares the list.
 */
#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "kq/interact/InteractInfo.h"
#include "kq/model/ConnectModel.h"
#include "kq/model/SocketConnect.h"
#include "practice/Messages.h"
#include "tests/PlainServer.h"
#include "vtk/constant/SocketType.h"

#include <gtest/gtest.h>

using engine::Value;

namespace {

using Calls = std::vector<std::string>;

// Records the calls for the state of a connection to a game server, and the ranks that the server sends.
class Connections : public testing::Test {
protected:
	Connections()
	{
		InteractInfo::getInstance().addEventListener(
		    InteractInfo::INFO_LOADMYPVPRANKRESPONSE,
		    [this](const Event& event) { calls.push_back("rank " + engine::describe(event["rank"])); });
	}

	void connect(const std::string& name = "", bool retry = false)
	{
		ConnectModel::getInstance().initConnect(
		    SOCKETTYPE_APP, "test", std::string(engine::Network::memory), server.port(), retry,
		    [this, name] { calls.push_back(name + "up"); }, [this, name] { calls.push_back(name + "down"); });
	}

	void seconds(double time)
	{
		// Adding 0.5 rounds to the nearest frame: 0.2 seconds give int(2.5) = 2 frames, and a
		// product just below a whole number loses none.
		for (int frames = static_cast<int>(time * 10 + 0.5); frames > 0; --frames) {
			running.frame(0.1);
		}
	}

	static Value rank(const Value& rank) { return Value::list({1128, Value::list({rank})}); }

	Calls takeCalls() { return std::exchange(calls, {}); }

	// Declared first, so the engine exists before the server and is destroyed after it.
	engine::Engine running;
	PlainServer server;
	Calls calls;
};

} // namespace

TEST_F(Connections, DeliverMessagesInOrderHoweverTheirBytesAreSplit)
{
	connect();
	seconds(0.2);
	// Four zero bytes are a frame of length 0, which must pass without any call.
	const std::string empty(4, '\0');
	const std::string bytes = Frames::of(rank(1)) + empty + Frames::of(rank(2));
	server.sendBytes(bytes + bytes);
	seconds(0.2);
	// One byte at a time also splits the four bytes of the length. The two copies above came in
	// one piece, so three copies give six ranks.
	for (const char byte : bytes) {
		server.sendBytes({&byte, 1});
		seconds(0.1);
	}
	seconds(0.1);
	EXPECT_EQ(takeCalls(), (Calls{"up", "rank 1", "rank 2", "rank 1", "rank 2", "rank 1", "rank 2"}));
}

TEST_F(Connections, SendRequestsOnlyWhileConnected)
{
	auto& info = InteractInfo::getInstance();
	EXPECT_EQ(info.acceptReward(5).send(), Sent::NotConnected);
	connect();
	// No frame has run since connect(), so the connection is not up yet.
	EXPECT_EQ(info.acceptReward(6).send(), Sent::NotConnected);
	seconds(0.2);
	EXPECT_EQ(info.acceptReward(7).send(), Sent::Yes);
	seconds(0.1);
	// The first token shows that the unsent requests have stored nothing.
	ASSERT_EQ(server.received.size(), 1u);
	EXPECT_TRUE(sameContent(server.received[0], Value::list({1104, Value::list({7, 1})}))) << server.received[0];

	server.hangUp();
	seconds(0.2);
	EXPECT_EQ(info.acceptReward(8).send(), Sent::NotConnected);
	// When the server hangs up, "down" is expected twice; when the client closes after an invalid
	// length, once.
	EXPECT_EQ(takeCalls(), (Calls{"up", "down", "down"}));
}

TEST_F(Connections, AreLostWithoutTheAwaitedReply)
{
	auto& info = InteractInfo::getInstance();
	const Value reply = Value::list({practice::messageNamed("buyLife").id, Value::list({0})});
	connect();
	seconds(0.2);
	EXPECT_EQ(info.buyLife().send(), Sent::Yes);
	seconds(20);
	EXPECT_EQ(info.buyLife().send(), Sent::Yes);
	server.send(reply);
	// The wait counts from the second request: 15 + 14 = 29 seconds later the connection is still
	// up, and at 31 it is lost. Neither another message nor the first 7 bytes of a reply extends
	// it.
	seconds(15);
	server.send(rank(1));
	server.sendBytes(Frames::of(reply).substr(0, 7));
	seconds(14);
	EXPECT_EQ(takeCalls(), (Calls{"up", "rank 1"}));
	seconds(2);
	EXPECT_EQ(takeCalls(), Calls{"down"});
	seconds(60);
	EXPECT_EQ(takeCalls(), Calls{});
}

TEST_F(Connections, DropAnIncompleteMessageWhenLost)
{
	connect("", true);
	seconds(0.2);
	// The length and three bytes of the content. If they stayed in the buffer, the next connection
	// would read the start of rank 2 as their rest.
	server.sendBytes(Frames::of(rank(1)).substr(0, 7));
	seconds(0.2);
	server.hangUp();
	seconds(6);
	server.send(rank(2));
	seconds(0.2);
	EXPECT_EQ(takeCalls(), (Calls{"up", "down", "down", "up", "rank 2"}));
}

TEST_F(Connections, AreReusedWhileOpen)
{
	connect("first ");
	const auto connection = ConnectModel::getInstance().getConnect(SOCKETTYPE_APP);
	connect("second ");
	EXPECT_EQ(ConnectModel::getInstance().getConnect(SOCKETTYPE_APP), connection);
	// The second connect() leads to "first up" at once, before any frame. After 0.2 seconds both
	// callbacks are called.
	EXPECT_EQ(takeCalls(), Calls{"first up"});
	seconds(0.2);
	EXPECT_EQ(takeCalls(), (Calls{"first up", "second up"}));

	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP);
	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP);
	EXPECT_EQ(ConnectModel::getInstance().getConnect(SOCKETTYPE_APP), nullptr);
	seconds(6);
	EXPECT_EQ(takeCalls(), Calls{});
}

TEST_F(Connections, MayBeDestroyedByAMessageHandler)
{
	connect();
	seconds(0.2);
	InteractInfo::getInstance().addEventListener(InteractInfo::INFO_LOADMYPVPRANKRESPONSE,
	                                             [] { ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP); });
	server.sendBytes(Frames::of(rank(1)) + Frames::of(rank(2)));
	seconds(1);
	// The handler destroys the connection at rank 1, but rank 2 came in the same bytes and is
	// still delivered. No "down" follows.
	EXPECT_EQ(takeCalls(), (Calls{"up", "rank 1", "rank 2"}));
}

TEST_F(Connections, CloseAfterAnInvalidLengthButSkipUnreadableMessages)
{
	// The length says 2 and two bytes follow, so the client can skip them and find the next
	// message. After an invalid length it cannot tell where a message begins.
	const std::string broken = std::string("\0\0\0\2", 4) + "\xFF\xFF";
	// A negative length, one of three megabytes, and a text.
	for (const std::string& nonsense :
	     {std::string("\xFF\xFF\xFF\xFE"), std::string("\0\x30\0\0", 4), std::string("HTTP/1.1 400")}) {
		connect();
		seconds(0.2);
		server.sendBytes(broken + Frames::of(rank(1)) + nonsense + Frames::of(rank(2)));
		seconds(0.2);
		EXPECT_EQ(takeCalls(), (Calls{"up", "rank 1", "down"}));
		EXPECT_EQ(InteractInfo::getInstance().buyLife().send(), Sent::NotConnected);
		// An open connection would be reused, so the next round needs this one gone.
		ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP);
	}
	EXPECT_EQ(engine::existing<engine::Log>()->lines.front(), "skipped an unreadable message of 2 bytes");
}
