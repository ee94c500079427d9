#pragma once

#include "engine/Network.h"
#include "vtk/client/Frames.h"

#include <cstddef>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace practice {

class Player;
class Server;
struct Account;

// A connected client, which plays once it has logged in.
class Session {
public:
	Session(Server& server, std::unique_ptr<engine::Connection> client);
	~Session();

	// The next message that has arrived. The session ends at the first one that can't be read. A burst takes several
	// frames, so that it disturbs neither the game in which the server runs nor those who hear of it.
	std::optional<engine::Value> next();
	// Throws if there is no such push or if it has fewer values.
	void push(std::string_view name, std::vector<engine::Value> values = {});
	void send(engine::Value message);
	// The client gets the messages only now, after everything that they tell has been stored.
	void flush();

	void close();
	// Closes the connection without the messages that haven't left yet.
	void drop();
	// Closes the connection after so many more bytes, even in the middle of a message.
	void closeAfter(std::size_t bytes);
	bool isOver() const { return over; }

	Server& server;
	// Whether the client has given the correct password, on the login server or on this one.
	bool hasSignedIn = false;
	// Set by Server::enter. nullptr before the login.
	const Account* account = nullptr;
	int server_id = 0;
	// nullptr while the account has no player on this server.
	Player* player = nullptr;
	bool hasJustEntered = false;
	// Whether the client has sent requests that the server doesn't know.
	bool isStrange = false;
	// When the latest request arrived.
	std::int64_t heardAt;

private:
	std::unique_ptr<engine::Connection> client;
	Frames frames;
	std::string written;
	// The requests of the current frame.
	int answered = 0;
	std::size_t bytesLeft = std::numeric_limits<std::size_t>::max();
	bool over = false;
};

} // namespace practice
