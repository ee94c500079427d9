#pragma once

#include "engine/Single.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

class SocketConnect;

// The connections to the login server and to the game server, named SOCKETTYPE_LOGIN and SOCKETTYPE_APP.
class ConnectModel {
public:
	using Connection = std::shared_ptr<SocketConnect>;
	using Callback = std::function<void()>;

	static ConnectModel& getInstance() { return engine::single<ConnectModel>(); }

	// Opens a connection and calls back each time it succeeds or fails. If there is one with this name already, it
	// stays, whatever its address, and only its earlier callers are called back.
	Connection initConnect(std::string_view name, std::string client, std::string host, int port, bool retry,
	                       Callback onSuccess, Callback onFail);
	// Null if there is none with this name.
	Connection getConnect(std::string_view name) const;
	// Closes it. Its callbacks are not called any more.
	void destroyConnect(std::string_view name);

private:
	std::map<std::string, Connection, std::less<>> connects;
};
