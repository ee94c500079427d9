// What the hubs of activities and rewards cost while all kinds run: the longest frame while a hub opens, and while the
// player goes through its tabs. Run from the project's folder.

#include "practice/answers/Activities.h"
#include "benchmarks/Visitor.h"
#include "practice/answers/Merchants.h"
#include "vtk/em/EMActivity.h"

#include "engine/Clock.h"
#include "engine/Controls.h"
#include "engine/Engine.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

#include <algorithm>

namespace {

void hub(benchmark::State& state, const char* name)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({1280, 720});
	Visitor visitor;
	// At noon there is a meal.
	engine::Clock& clock = engine::deviceClock();
	clock.set(static_cast<double>(clock.seconds({.year = 2024, .month = 5, .day = 31, .hour = 12})));
	visitor.play("lv60-busy");
	for (const int kind : EMActivity::ems()) {
		// Trials and meals always run, and the merchant comes to a single player.
		if (kind != EMActivity::COPY && kind != EMActivity::DAILY_LIFE && kind != EMActivity::SUPER_MYSTERY_SHOP) {
			visitor.server.of<practice::Calendar>().begin(visitor.server, kind);
		}
	}
	practice::sendMerchant(visitor.server.player("lv60-busy"));
	visitor.wait(5);
	double opening = 0;
	double switching = 0;
	for (auto _ : state) {
		engine::NodePtr screen;
		constexpr int frames = 30;
		opening = std::max(opening, visitor.longestFrame(frames, [&screen, name] {
			if (!screen) {
				screen = createScreen(name);
				GameVisitor::open(screen);
			}
		}));
		for (const engine::NodePtr& cell : visitor.control("T_ActivityContainer").children()) {
			bool isChosen = false;
			switching = std::max(switching, visitor.longestFrame(frames, [&] {
				if (!std::exchange(isChosen, true)) {
					engine::Widget& button = engine::control(*cell, "T_Btn_Choose");
					const engine::Point middle = button.worldBounds().centre();
					button.touch(engine::TouchPhase::Began, middle);
					button.touch(engine::TouchPhase::Ended, middle);
				}
			}));
		}
		screen->removeFromParent();
	}
	state.counters["opening"] = opening;
	state.counters["switching"] = switching;
}
BENCHMARK_CAPTURE(hub, activities, "ActicityMainLayer")->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(hub, rewards, "FuliMainLayer")->Unit(benchmark::kMillisecond)->Iterations(3);

} // namespace
