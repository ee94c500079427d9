// Plays a sign-in and writes each of its messages into a file in Amf3/ and, with its length, into one in Link/. The
// fuzzers of these names start from them.

#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Network.h"
#include "kq/Start.h"
#include "practice/Server.h"
#include "practice/ServerList.h"
#include "tour/GameVisitor.h"
#include "vtk/client/Frames.h"

#include <cstdio>
#include <cstdlib>
#include <utility>

namespace {

// Forwards everything between the client and the practice server.
class Recorder {
public:
	explicit Recorder(practice::Server& server) : server(server)
	{
		// The server that the client suggests.
		server.elsewhere[practice::ServerEntry::newest().server_id] = port();
	}

	int port() const { return listener->port(); }

	std::vector<std::string> messages;

private:
	// One way of a connection. Each way needs Frames of its own, since a message may arrive in
	// pieces and the two ways must not be mixed.
	struct Direction {
		std::shared_ptr<engine::Connection> from;
		std::shared_ptr<engine::Connection> to;
		Frames frames;
	};

	// Runs as the callback of the listener. It first pairs each new client with a connection of
	// its own to the server, then passes on what has arrived in both directions, unchanged and
	// before it is split into messages.
	void serve()
	{
		while (std::shared_ptr<engine::Connection> client = listener->accept()) {
			const std::shared_ptr<engine::Connection> target = engine::network().connect(server.address, server.port());
			directions.push_back({client, target, {}});
			directions.push_back({target, client, {}});
		}
		for (auto& [from, to, frames] : directions) {
			const std::string bytes = from->receive();
			to->send(bytes);
			frames.add(bytes);
			// The bytes received at once may complete no message or several.
			while (auto message = frames.next()) {
				messages.push_back(std::move(*message));
			}
		}
	}

	practice::Server& server;
	std::vector<Direction> directions;
	// Declared last, so that it is made after the members that its callback uses and destroyed
	// before them.
	const std::unique_ptr<engine::Listener> listener =
	    engine::network().listen(std::string(engine::Network::memory), 0, [this] { serve(); });
};

class Player : public GameVisitor {
public:
	explicit Player(int loginPort) : loginPort(loginPort) {}

private:
	void start() override { startGame({.loginHost = std::string(engine::Network::memory), .loginPort = loginPort}); }
	void complain(const std::string& what) override
	{
		std::fprintf(stderr, "%s\n", what.c_str());
		std::exit(EXIT_FAILURE);
	}

	const int loginPort;
};

} // namespace

// Expects the folder as the first argument. Files are written only after play() has returned, and
// complain() ends the program at once, so a sign-in that fails there leaves none.
int main(int, char** arguments)
{
	const std::filesystem::path folder = std::filesystem::absolute(arguments[1]);
	engine::Engine running({.application = "app"});
	practice::Server server;
	Recorder recorder(server);
	Player(recorder.port()).play("lv80");
	for (std::size_t number = 0; number < recorder.messages.size(); ++number) {
		const std::string& message = recorder.messages[number];
		engine::ByteBuffer frame;
		// The length counts the message alone: 10 bytes in Amf3/ become 14 in Link/.
		frame.writeInt32(static_cast<int>(message.size()));
		frame.write(message);
		engine::files().write(folder / "Amf3" / std::to_string(number), message);
		engine::files().write(folder / "Link" / std::to_string(number), frame.content());
	}
}
