// What the map of the tours costs with 50 caravans: its longest frame while the carts move. Run from the project's
// folder.

#include "benchmarks/Visitor.h"
#include "kq/interact/InteractSearch.h"

#include "engine/Engine.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

#include <algorithm>

using engine::Value;

namespace {

Value caravans(int count)
{
	Value all = Value::list();
	for (int number = 1; number <= count; ++number) {
		all.append(Value::record({{"tourId", number},
		                          {"teamQuality", 2 + number % 4},
		                          {"high", number % 3 == 0},
		                          {"currentLine", 1 + number % 4},
		                          {"leftTime", 100 + 3 * number}}));
	}
	return all;
}

void busyRoads(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({1280, 720});
	Visitor visitor;
	visitor.play("lv60");
	visitor.open("NewExploreLayer2");
	visitor.wait(1);
	// Handed straight to the response handler, so that the number of caravans doesn't depend on
	// the server. The wait afterwards keeps the first frames with them out of the measurement.
	InteractSearch::getInstance().querySearchTeamSimpleInfosResponse(0, Value::list(), caravans(50));
	visitor.wait(1);
	for (auto _ : state) {
		// A new counter starts at zero, and the maximum carries over from round to round.
		state.counters["frame"] = std::max<double>(state.counters["frame"], visitor.longestFrame(120));
	}
}
BENCHMARK(busyRoads)->Name("50 caravans")->Unit(benchmark::kMillisecond)->Iterations(3);

} // namespace
