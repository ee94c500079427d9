#pragma once

#include "practice/Player.h"

#include <memory>
#include <string>
#include <vector>

namespace practice {

// Everybody who lives on the many servers, whether they play right now or not.
class Players {
public:
	explicit Players(Server& server) : server(server) {}

	std::vector<Player*> on(int server_id) const;
	// None when the account has no player there.
	Player* of(const std::string& account, int server_id) const;
	Player* withId(int id) const;
	bool hasName(const std::string& name) const;

	// A server that was empty until now gets some neighbours, too.
	Player& create(const std::string& account, int server_id, int level, const std::string& name, int em_roleType);
	// One that fits the era and that nobody has.
	std::string freeName(int em_roleType);

	auto begin() const { return all.begin(); }
	auto end() const { return all.end(); }

private:
	Player& add(const std::string& account, int server_id, int level, const std::string& name, int em_roleType);

	Server& server;
	std::vector<std::unique_ptr<Player>> all;
};

} // namespace practice
