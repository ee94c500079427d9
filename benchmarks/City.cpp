// What a frame of the city costs with 50 other players, while the lord runs up and down the street. The counter is the
// share of a sixtieth of a second. Run from the project's folder.

#include "benchmarks/Visitor.h"
#include "kq/interact/InteractUser.h"

#include "engine/Engine.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

namespace {

void crowdedCity(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({static_cast<double>(state.range(0)), static_cast<double>(state.range(1))});
	Visitor visitor;
	visitor.play("lv80-busy");
	InteractUser::getInstance().loadMainSceneUserVOsResponse(crowd(50));
	visitor.wait(5);
	int frame = 0;
	for (auto _ : state) {
		visitor.keepRunning(frame++);
		visitor.frames();
	}
	state.counters["share"] = benchmark::Counter(static_cast<double>(state.iterations()) / 60,
	                                             benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK(crowdedCity)->Args({1280, 720})->Args({1920, 1080});

} // namespace
