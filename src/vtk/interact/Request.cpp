#include "vtk/interact/Request.h"

#include "kq/model/Cache.h"
#include "kq/model/ConnectModel.h"
#include "kq/model/SocketConnect.h"

#include <algorithm>

using engine::Value;

Sent sendRequest(std::string_view connection, int id, std::vector<Value> arguments, const std::vector<Value>& kept)
{
	if (id == 0) {
		return Sent::Unknown;
	}
	const auto line = ConnectModel::getInstance().getConnect(connection);
	if (!line) {
		return Sent::LinkDown;
	}
	std::ranges::replace_if(arguments, &Value::isNone, Value("#NULL"));
	for (const Value& value : kept) {
		arguments.emplace_back(Cache::getInstance().push(value));
	}
	Value message = Value::list({id});
	if (!arguments.empty()) {
		message.append(Value::list(std::move(arguments)));
	}
	return line->send(message) ? Sent::Yes : Sent::LinkDown;
}
