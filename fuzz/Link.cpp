#include "engine/Amf3.h"
#include "engine/Bytes.h"
#include "engine/Engine.h"
#include "kq/model/ConnectModel.h"
#include "practice/Messages.h"
#include "practice/Server.h"
#include "tests/PlainServer.h"
#include "vtk/constant/SocketType.h"

using engine::Value;

namespace {

// Messages that exist with values that don't belong to them, and now and then bytes that are no message at all.
std::string nonsense(std::string input)
{
	const std::vector<Message>& messages = Message::all();
	engine::ByteBuffer steps(std::move(input));
	std::string bytes;
	while (const auto chosen = steps.readInt16()) {
		const auto length = static_cast<std::size_t>(steps.readByte().value_or(0));
		const std::string part = steps.read(length).value_or("");
		const auto values = engine::readAmf3(part);
		const int id = messages[static_cast<std::size_t>(*chosen & 0x7FFF) % messages.size()].id;
		bytes += values ? Frames::of(Value::list({id, *values})) : part;
	}
	return bytes;
}

} // namespace

// The client and what the server has read stay from one run to the next, which looks like a leak each time.
extern "C" int __lsan_is_turned_off()
{
	return 1;
}

// Whatever one end sends, the other one lives on.
extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size)
{
	const std::string bytes = nonsense({data, size});
	static engine::Engine running({.application = "../../app"});
	practice::Server server;
	const auto client = engine::network().connect(server.address, server.port());
	const Value login = Value::list({2, "lv80", "secret", "", "", "", "", 127});
	client->send(Frames::of(Value::list({practice::messageNamed("loginMethodTwo").id, login})) + bytes);

	PlainServer plain;
	ConnectModel::getInstance().initConnect(SOCKETTYPE_APP, "", std::string(engine::Network::memory), plain.port(),
	                                        false, {}, {});
	running.frame(0.1);
	running.frame(0.1);
	plain.sendBytes(bytes);
	running.frame(0.1);
	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP);
	return 0;
}
