// The longest frame while ten cards fly out in the tavern with their effects, and while the wheel of the hero temple
// turns. Run from the project's folder.

#include "benchmarks/Visitor.h"
#include "kq/util/Screens.h"

#include "engine/Engine.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <string>

namespace {

void draw(benchmark::State& state, const char* screen, const std::string& button)
{
	double longest = 0;
	for (auto _ : state) {
		engine::Engine running({.application = "app"});
		const engine::Studio studio({1280, 720});
		Visitor visitor;
		visitor.play("lv80");
		visitor.server.player("lv80").money = 100000;
		GameVisitor::open(createScreen(screen));
		visitor.wait(2);
		visitor.tap(button);
		// The pictures of what has been won are painted once, with the reply.
		visitor.wait(0.3);
		constexpr int second = 60;
		longest = std::max(longest, visitor.longestFrame(5 * second));
	}
	state.counters["longest frame in ms"] = longest;
}

void tavern(benchmark::State& state)
{
	draw(state, "BarLayer", "Panel_Critical/T_Btn_Recruit_3_0");
}

void wheel(benchmark::State& state)
{
	draw(state, "StyleTurnTableLayer", "T_Btn_One");
}

BENCHMARK(tavern)->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(wheel)->Iterations(3)->Unit(benchmark::kMillisecond);

} // namespace
