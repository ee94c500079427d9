#pragma once

#include "practice/States.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace practice {

class Answers;
class Player;
class Server;

// One entry of the server list: its players, online or not, and everything that they share. It is created with its
// first player.
class World : public States<World> {
public:
	World(Server& server, int server_id);

	Server& server;
	const int server_id;

	const std::vector<Player*>& players() const { return all; }
	void add(Player& player) { all.push_back(&player); }
	// Sends a push to all players who are online.
	void push(std::string_view name, const std::vector<engine::Value>& values = {}) const;

	// When the game day ends, at five in the morning. Tests may end it earlier.
	std::int64_t dayEnds;
	// Calls the features at the end of each day and each second.
	void update(const Answers& answers);

private:
	std::vector<Player*> all;
	std::int64_t updated = 0;
};

} // namespace practice
