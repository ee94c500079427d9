#pragma once

#include "engine/Value.h"

namespace practice {

class Server;
struct Account;

// An entry of the server list. All entries lead to the same practice server, which keeps separate players for each.
struct ServerEntry {
	// Values of serverStatus.
	static constexpr int open = 1;
	static constexpr int closed = 2;
	static constexpr int underMaintenance = 3;

	int server_id;
	const char* name;
	int serverStatus;
	int usercount;

	bool isOpenTo(const Account& account) const;

	// nullptr if there is no such server.
	static const ServerEntry* find(int server_id);
	static const ServerEntry& newest();
};

// The list as the client receives it.
engine::Value serverList(const Server& server);

} // namespace practice
