#pragma once

#include "practice/Player.h"

#include <memory>
#include <string>
#include <vector>

namespace practice {

struct Account;

// The players of all servers in the list, online or not.
class Players {
public:
	explicit Players(Server& server) : server(server) {}

	// nullptr if the account has no player there.
	Player* of(const std::string& account, int server_id) const;
	Player* withId(int id) const;
	bool hasName(const std::string& name) const;

	// Before the first player of a server, some neighbours without a client are created.
	Player& create(const Account& account, int server_id, const std::string& name, int em_roleType);
	// A random name that isn't taken.
	std::string freeName(int em_roleType);

	auto begin() const { return all.begin(); }
	auto end() const { return all.end(); }

private:
	Player& add(const std::string& account, PlayerRecord record, int server_id, const std::string& name,
	            int em_roleType);

	Server& server;
	std::vector<std::unique_ptr<Player>> all;
};

} // namespace practice
