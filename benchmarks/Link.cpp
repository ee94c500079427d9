/*
 * Feeds prepared bytes through a connection in memory to the client and counts the events that
 * come out. One load is a burst of small messages, the other a single message of more than a
 * megabyte. Both are also merely copied, which gives a speed to compare with. The bytes are made
 * before timing starts, and a run counts only if every expected event was heard.
 */
#include "engine/Engine.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/ConnectModel.h"
#include "practice/Messages.h"
#include "tests/PlainServer.h"
#include "vtk/constant/SocketType.h"

#include <benchmark/benchmark.h>

using engine::Value;

// Measures how long the client takes to handle messages, from the received bytes to the event listeners.
namespace {

// Many changes of coin and bag, as after selling all items.
std::string burstOfPushes()
{
	const int coin = practice::messageNamed("pushUpdateCoin").id;
	const int item = practice::messageNamed("pushUpdateItemByPackIndex").id;
	std::string bytes;
	// Each pass adds two messages, so 10,000 in all, half of them for coins. The coins run from
	// 100000 to 104999, a new amount each time.
	for (int i = 0; i < 5000; ++i) {
		bytes += Frames::of(Value::list({coin, Value::list({100000 + i})}));
		bytes += Frames::of(Value::list({item, Value::list({i % 100, engine::Bytes{std::string(11, '\x09')}})}));
	}
	return bytes;
}

// All players in a very crowded city.
std::string longReply()
{
	Value players = Value::list();
	std::string bytes;
	// The encoded size is known only after writing, so the list grows by 1000 players and is
	// written again until it exceeds 1 MiB.
	while (bytes.size() < 1 << 20) {
		for (int i = 0; i < 1000; ++i) {
			// The size is taken before the player is appended, so the ids run from 10001 without
			// gaps.
			const int id = static_cast<int>(players.size()) + 10001;
			players.append(Value::record({{"user_id", id},
			                              {"user_name", "诸葛" + std::to_string(id)},
			                              {"user_level", id % 100},
			                              {"user_em_roleType", 1 + id % 2},
			                              {"user_vip", id % 15},
			                              {"user_beautyFollowerId", id % 20},
			                              {"user_heroRingHeroId", 0},
			                              {"user_starSpiritId", 1}}));
		}
		// Assigned, not appended: the result is one message with all players so far, and so causes
		// one event.
		bytes = Frames::of(Value::list({practice::messageNamed("loadMainSceneUserVOs").id, Value::list({players})}));
	}
	return bytes;
}

void copying(benchmark::State& state, std::string (*write)())
{
	const std::string from = write();
	for (auto _ : state) {
		std::string to = from;
		benchmark::DoNotOptimize(to.data());
	}
	state.SetBytesProcessed(state.iterations() * std::ssize(from));
}
BENCHMARK_CAPTURE(copying, burst, burstOfPushes);
BENCHMARK_CAPTURE(copying, reply, longReply);

// The number of events that one round must cause is passed as times.
void receiving(benchmark::State& state, std::string (*write)(), std::string_view event, int times)
{
	engine::Engine running;
	PlainServer server;
	ConnectModel::getInstance().initConnect(SOCKETTYPE_APP, "", std::string(engine::Network::memory), server.port(),
	                                        false, {}, {});
	int heard = 0;
	InteractUser::getInstance().addEventListener(event, [&heard] { ++heard; });
	// These frames run before the loop, so that connecting is not part of the measurement.
	running.frame(0.1);
	running.frame(0.1);
	const std::string bytes = write();
	for (auto _ : state) {
		server.sendBytes(bytes);
		// This one frame has to handle all that was sent, or the count below falls short.
		running.frame(0.1);
	}
	// Three rounds of the burst, for example, must have caused 15,000 coin events. Without this
	// check, lost messages would look like speed.
	if (heard != state.iterations() * times) {
		state.SkipWithError("some events are missing");
	}
	state.SetBytesProcessed(state.iterations() * std::ssize(bytes));
}
// Only the coin messages are counted, though the item messages are sent and timed as well.
BENCHMARK_CAPTURE(receiving, burst, burstOfPushes, InteractUser::USER_PUSHUPDATECOIN, 5000);
BENCHMARK_CAPTURE(receiving, reply, longReply, InteractUser::USER_LOADMAINSCENEUSERVOSRESPONSE, 1);

} // namespace
