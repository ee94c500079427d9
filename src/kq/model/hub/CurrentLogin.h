#pragma once

#include "engine/Value.h"

#include <string>

class Event;
class SceneLogin;

// Who is signed in during this run and where, in memory only.
class CurrentLogin {
public:
	CurrentLogin();
	// This part of DataWarehouse, for files that DataWarehouse itself needs.
	static CurrentLogin& getInstance();

	int em_account;
	engine::Value eMPlatformChannel;
	int account_type = 1;
	// The game servers that the login server has listed.
	engine::Value ServiceInfos = engine::Value::list();
	// The game server that the player has chosen.
	std::string serverName;
	engine::Value serverCreateTime;
	std::string guildName;

	// What the latest game login has sent.
	std::string MyAccount;
	std::string MyPasswords;
	std::string version;
	std::string deviceId;
	std::string os;
	std::string screenResolution;

	// The running login scene; null in the game.
	SceneLogin* sceneLogin = nullptr;

	// Stores the game servers and the kind of account from the reply to a successful sign-in.
	void takeServers(const Event& reply);
};
