/*
 * Keeps one shared connection for each name and passes its success and failure events to the
 * callers' callbacks.
 */
#include "kq/model/ConnectModel.h"

#include "kq/model/SocketConnect.h"

#include "engine/Engine.h"

ConnectModel::Connection ConnectModel::initConnect(std::string_view name, std::string client, std::string host,
                                                   int port, bool retry, Callback onSuccess, Callback onFail)
{
	Connection connection = getConnect(name);
	if (connection) {
		// This comes before the new callbacks are added below, which is why they miss this event.
		// The host, port and retry of the call are ignored in this case, but the client is still
		// replaced.
		connection->dispatchEvent(SocketConnect::CONN_SUCCESS);
	} else {
		connection = std::make_shared<SocketConnect>(std::move(host), port, retry);
	}
	if (onSuccess) {
		connection->addEventListener(SocketConnect::CONN_SUCCESS, std::move(onSuccess));
	}
	if (onFail) {
		connection->addEventListener(SocketConnect::CONN_FAIL, std::move(onFail));
	}
	connection->client = std::move(client);
	connects.insert_or_assign(std::string(name), connection);
	return connection;
}

ConnectModel::Connection ConnectModel::getConnect(std::string_view name) const
{
	const auto found = connects.find(name);
	return found == connects.end() ? nullptr : found->second;
}

void ConnectModel::destroyConnect(std::string_view name)
{
	const auto found = connects.find(name);
	if (found == connects.end()) {
		return;
	}
	// The order matters: the connection is closed, then the engine takes over the pointer so that
	// the object outlives a callback that is still running, and only then is the emptied entry
	// erased.
	found->second->destroy();
	// The caller may be one of its callbacks.
	engine::Engine::current()->keepThroughFrame(std::move(found->second));
	connects.erase(found);
}
