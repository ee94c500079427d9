// What it costs to follow the player: the lord's properties, and a burst of pushes from their bytes to the listeners.
// Run from the project's folder.

#include "engine/Engine.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/BattleChange.h"
#include "kq/model/ConnectModel.h"
#include "kq/model/PubModel.h"
#include "practice/Messages.h"
#include "practice/SamplePlayer.h"
#include "tests/PlainServer.h"
#include "vtk/constant/SocketType.h"

#include <benchmark/benchmark.h>

using engine::Value;

namespace {

// A player of the highest level with a hundred accessories.
class RichPlayer {
public:
	RichPlayer()
	{
		for (const std::string& table : PubModel::tables()) {
			PubModel::getInstance().load(table);
		}
		record = practice::samplePlayer(PubModel::getInstance().ROLE_MAX_LEVEL, PubModel::getInstance());
		record.wears.resize(100, *record.usedWears[1]);
		player.updateUser(record.toValue(0));
	}

	engine::Engine running{{.application = "app"}};
	InteractUser& player = InteractUser::getInstance();
	practice::PlayerRecord record;
};

// Each round changes one source, so that everything is added up again.
void roleProperties(benchmark::State& state)
{
	RichPlayer rich;
	int level = 0;
	for (auto _ : state) {
		rich.player.user->level = ++level % 100 + 1;
		benchmark::DoNotOptimize(RoleProp::getRoleProperties().fightValue);
	}
}
BENCHMARK(roleProperties)->Unit(benchmark::kMicrosecond);

void unchangedRoleProperties(benchmark::State& state)
{
	const RichPlayer rich;
	for (auto _ : state) {
		benchmark::DoNotOptimize(RoleProp::getRoleProperties().fightValue);
	}
}
BENCHMARK(unchangedRoleProperties);

// All that the server can push about a player, again and again.
std::string mixedPushes(const practice::PlayerRecord& record, int count)
{
	const auto pushes = record.changesSince({}, 0);
	std::string bytes;
	for (int i = 0; i < count; ++i) {
		const auto& [name, values] = pushes[i % pushes.size()];
		bytes += Frames::of(Value::list({practice::messageNamed(name).id, Value::list(values)}));
	}
	return bytes;
}

void tenThousandPushes(benchmark::State& state)
{
	RichPlayer rich;
	BattleChange::getInstance();
	PlainServer server;
	ConnectModel::getInstance().initConnect(SOCKETTYPE_APP, "", std::string(engine::Network::memory), server.port(),
	                                        false, {}, {});
	rich.running.frame(0.1);
	rich.running.frame(0.1);
	int heard = 0;
	rich.player.addEventListener(InteractUser::USER_PUSHUPDATECOIN, [&heard] { ++heard; });
	const std::string bytes = mixedPushes(rich.record, 10'000);
	for (auto _ : state) {
		server.sendBytes(bytes);
		rich.running.frame(0.1);
	}
	if (heard < state.iterations()) {
		state.SkipWithError("the pushes were not heard");
	}
	state.SetBytesProcessed(state.iterations() * std::ssize(bytes));
}
BENCHMARK(tenThousandPushes)->Unit(benchmark::kMillisecond);

} // namespace
