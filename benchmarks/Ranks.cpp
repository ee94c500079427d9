// What a ranking of 100 players costs on a server with 300: the longest frame while the screen opens and its table
// appears, and while the player scrolls through it. Run from the project's folder.

#include "benchmarks/Visitor.h"

#include "engine/Engine.h"
#include "engine/Lists.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

#include <algorithm>

namespace {

void longRanking(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({1280, 720});
	Visitor visitor;
	visitor.server.neighbours = 300;
	visitor.play("lv60");
	visitor.wait(5);
	const auto record = [&state](const char* name, double longest) {
		state.counters[name] = std::max<double>(state.counters[name], longest);
	};
	for (auto _ : state) {
		engine::NodePtr screen;
		record("opening", visitor.longestFrame(60, [&screen] {
			if (!screen) {
				screen = createScreen("RankMainLayer");
				GameVisitor::open(screen);
			}
		}));
		auto& table = dynamic_cast<engine::ScrollView&>(*visitor.control("Panel_Entry").children().front());
		record("scrolling",
		       visitor.longestFrame(100, [&table] { table.scrollToPercent(table.scrolledPercent() + 1); }));
		screen->removeFromParent();
	}
}
BENCHMARK(longRanking)->Name("ranking of 100 players")->Unit(benchmark::kMillisecond)->Iterations(3);

} // namespace
