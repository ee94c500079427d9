#pragma once

#include "engine/Value.h"

namespace practice {

class Server;
struct Account;

// One of the servers that the login offers. All of them are this one, each with players of its own.
struct ServerEntry {
	// As its serverStatus tells.
	static constexpr int open = 1;
	static constexpr int closed = 2;
	static constexpr int underMaintenance = 3;

	int server_id;
	const char* name;
	int serverStatus;
	int usercount;

	bool isOpenTo(const Account& account) const;

	// None when there is no such one.
	static const ServerEntry* find(int server_id);
	static const ServerEntry& newest();
};

// What the client gets to choose from.
engine::Value serverList(const Server& server);

} // namespace practice
