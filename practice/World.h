#pragma once

#include "practice/States.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace practice {

class Answers;
class Player;
class Server;
class World;

struct GameDay {
	std::int64_t ends = 0;
	void begin(const World& world);
};

// One entry of the server list: its players, online or not, and everything that they share. It is created with its
// first player.
class World : public States<World> {
public:
	World(Server& server, int server_id) : server(server), server_id(server_id) {}

	Server& server;
	const int server_id;

	const std::vector<Player*>& players() const { return all; }
	// The players without a client.
	std::vector<Player*> neighbours() const;
	void add(Player& player);
	// Sends a push to all players who are online.
	void push(std::string_view name, const std::vector<engine::Value>& values = {}) const;

	// When the game day ends, at five in the morning. Tests may end it earlier.
	std::int64_t& dayEnds() { return of<GameDay>().ends; }
	// Calls the features for each day that has ended, and once for each new second. Returns whether it has called any.
	bool update(const Answers& answers);

private:
	std::vector<Player*> all;
	std::int64_t updated = 0;
};

} // namespace practice
