#pragma once

#include "engine/Single.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

class SocketConnect;

// The connections in use, by their names: SOCKETTYPE_LOGIN and SOCKETTYPE_APP.
class ConnectModel {
public:
	using Connection = std::shared_ptr<SocketConnect>;
	using Callback = std::function<void()>;

	static ConnectModel& getInstance() { return engine::single<ConnectModel>(); }

	// Opens a connection, which is in use from now on, and calls back each time it comes up or fails. One that is in
	// use already stays, whatever its address, and only says to earlier callers that it is up.
	Connection initConnect(std::string_view name, std::string client, std::string host, int port, bool retry,
	                       Callback onSuccess, Callback onFail);
	// None when it is not in use.
	Connection getConnect(std::string_view name) const;
	// Its callbacks hear no more.
	void destroyConnect(std::string_view name);

private:
	std::map<std::string, Connection, std::less<>> connects;
};
