/*
 * Sends a Request as a list of its id and, if there are any, the list of its arguments.
 */
#include "vtk/interact/Request.h"

#include "kq/model/Cache.h"
#include "kq/model/ConnectModel.h"
#include "kq/model/SocketConnect.h"

#include <algorithm>

using engine::Value;

Sent Request::send() const
{
	if (id == 0) {
		return Sent::Unsupported;
	}
	const auto connected = ConnectModel::getInstance().getConnect(connection);
	if (!connected || !connected->isConnected()) {
		return Sent::NotConnected;
	}
	std::vector<Value> sent = arguments;
	std::ranges::replace_if(sent, &Value::isNone, Value("#NULL"));
	// Comes after the checks above, so that a request that isn't sent leaves nothing in the Cache.
	for (const Value& value : stored) {
		sent.emplace_back(Cache::getInstance().push(value));
	}
	Value message = Value::list({id});
	if (!sent.empty()) {
		message.append(Value::list(std::move(sent)));
	}
	connected->send(message, !reply.empty());
	return Sent::Yes;
}
