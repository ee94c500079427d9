#include "engine/Amf3.h"
#include "engine/Bytes.h"
#include "engine/Engine.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/ConnectModel.h"
#include "practice/Messages.h"
#include "practice/SamplePlayer.h"
#include "practice/Server.h"
#include "tests/PlainServer.h"
#include "vtk/constant/SocketType.h"

using engine::Value;

namespace {

int existingId(std::int64_t id)
{
	const std::vector<Message>& messages = Message::all();
	return practice::messageWithId(id) ? static_cast<int>(id) : messages[std::abs(id) % messages.size()].id;
}

// Corrects the lengths and ids of the messages in the input, so that most of them are handled. Parts that are not a
// message stay as they are.
std::string repaired(std::string input)
{
	engine::ByteBuffer frames(std::move(input));
	std::string bytes;
	while (const auto length = frames.readInt32()) {
		const std::string part = *frames.read(std::min<std::size_t>(std::abs(*length % 65536), frames.bytesLeft()));
		auto message = engine::readAmf3(part);
		if (message && message->size() > 0) {
			message->set(1, existingId((*message)[1].integer()));
		}
		bytes += message ? Frames::of(*message) : part;
	}
	return bytes;
}

} // namespace

// The client stays alive between the runs, which looks like a leak.
extern "C" int __lsan_is_turned_off()
{
	return 1;
}

// Neither the client nor the practice server may crash, whatever the other end sends.
extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size)
{
	const std::string bytes = repaired({data, size});
	static engine::Engine running({.application = "app"});
	practice::Server server;
	const auto client = engine::network().connect(server.address, server.port());
	const Value login = Value::list({2, "lv80", "secret", "", "", "", "", 127});
	client->send(Frames::of(Value::list({practice::messageNamed("loginMethodTwo").id, login})) + bytes);

	// Pushes change the player's record, from which the client computes what its screens show.
	static const Value player = practice::busyPlayer(60, server.design(), 0).toValue(0);
	InteractUser::getInstance().updateUser(player);
	PlainServer plain;
	ConnectModel::getInstance().initConnect(SOCKETTYPE_APP, "", std::string(engine::Network::memory), plain.port(),
	                                        false, {}, {});
	running.frame(0.1);
	running.frame(0.1);
	plain.sendBytes(bytes);
	running.frame(0.1);
	RoleProp::getRoleProperties();
	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP);
	return 0;
}
