// What a frame of the city costs with 50 other players, while the lord runs up and down the street. The counter is the
// share of a sixtieth of a second. Run from the project's folder.

#include "benchmarks/Visitor.h"
#include "kq/interact/InteractUser.h"

#include "engine/Engine.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

using engine::Value;

namespace {

Value otherPlayers()
{
	constexpr int count = 50;
	constexpr int beauties = 8;
	Value players = Value::list();
	for (int id = 1; id <= count; ++id) {
		players.append(Value::record({{"user_id", id},
		                              {"user_name", "诸葛" + std::to_string(id)},
		                              {"user_em_roleType", 1 + id % 2},
		                              {"user_beautyFollowerId", 1 + id % beauties},
		                              {"user_starSpiritId", id % 2}}));
	}
	return players;
}

void crowdedCity(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({static_cast<double>(state.range(0)), static_cast<double>(state.range(1))});
	Visitor visitor;
	visitor.play("lv80-busy");
	InteractUser::getInstance().loadMainSceneUserVOsResponse(otherPlayers());
	visitor.wait(5);
	int frame = 0;
	for (auto _ : state) {
		constexpr int change = 180;
		constexpr double ends[] = {300, 800};
		if (frame++ % change == 0) {
			visitor.tapAt({ends[frame / change % 2], 150});
		}
		visitor.frames();
	}
	state.counters["share"] = benchmark::Counter(static_cast<double>(state.iterations()) / 60,
	                                             benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK(crowdedCity)->Args({1280, 720})->Args({1920, 1080});

} // namespace
