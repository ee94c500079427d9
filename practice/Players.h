#pragma once

#include "practice/Player.h"

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace practice {

struct Account;
class World;

// Whether a lord or a guild can have this name: neither empty nor too long, and without blanks at its ends.
bool isValidName(std::string_view name, std::size_t longest);

// The players of all servers in the list, online or not.
class Players {
public:
	explicit Players(Server& server) : server(server) {}

	// nullptr if the account has no player there.
	Player* of(const std::string& account, int server_id) const;
	Player* withId(int id) const;
	bool hasName(const std::string& name) const;

	// Whether the world takes another player with a client.
	bool hasRoom(int server_id) const;
	// Before the first player of a world, its neighbours are created: players without a client, of all levels.
	Player& create(const Account& account, int server_id, const std::string& name, int em_roleType);
	// Takes over the players of an earlier run.
	void restore(Storage& storage);
	// A random name that isn't taken.
	std::string freeName(int em_roleType);

	auto begin() const { return all.begin(); }
	auto end() const { return all.end(); }

private:
	void createNeighbours(World& world, const std::string& firstPlayer);
	Player& add(const std::string& account, PlayerRecord record, int server_id, const std::string& name,
	            int em_roleType);
	Player& add(const std::string& account, PlayerRecord record);

	Server& server;
	std::vector<std::unique_ptr<Player>> all;
};

} // namespace practice
