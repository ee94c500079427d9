#pragma once

#include "engine/Network.h"
#include "vtk/client/Frames.h"

#include <cstddef>
#include <limits>
#include <memory>
#include <string_view>
#include <vector>

namespace practice {

class Player;
class Server;
struct Account;

// The connection of one client.
class Line {
public:
	Line(Server& server, std::unique_ptr<engine::Connection> client);
	~Line();

	// The messages that have come in. What follows a broken one, or the client's end, is never read.
	std::vector<engine::Value> receive();
	void push(std::string_view name, std::vector<engine::Value> values = {});
	void send(const engine::Value& message);
	// Is there nothing more to come?
	bool over() const { return isOver; }

	void cut();
	// Once that many bytes more have left, be it in the middle of a message.
	void cutAfter(std::size_t bytes);

	Server& server;
	// Who has come in here, and on which server; none before the login.
	const Account* account = nullptr;
	int server_id = 0;
	// None while the account has no player.
	Player* player = nullptr;
	bool hasJustEntered = false;

private:
	std::unique_ptr<engine::Connection> client;
	Frames frames;
	std::size_t left = std::numeric_limits<std::size_t>::max();
	bool isOver = false;
};

} // namespace practice
