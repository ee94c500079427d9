// The longest frame in milliseconds while ten cards fly out in the tavern with their effects, while new heroes among
// them make their entrance, and while the wheel of the hero temple turns. Run from the project's folder.

#include "benchmarks/Visitor.h"
#include "kq/layer/Screens.h"

#include "engine/Engine.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <string>
#include <vector>

namespace {

void draw(benchmark::State& state, const char* screen, const std::string& button)
{
	// All rounds show the same, so the fastest one tells how long a frame takes without other programs.
	struct Frame {
		double milliseconds = 1000;
		bool isCelebration = false;
	};
	std::vector<Frame> frames(900);
	for (auto _ : state) {
		engine::Engine running({.application = "app"});
		const engine::Studio studio({1280, 720});
		Visitor visitor;
		visitor.play("lv80");
		visitor.server.player("lv80").money = 100000;
		visitor.server.dice.seed(1);
		GameVisitor::open(createScreen(screen));
		visitor.wait(2);
		visitor.tap(button);
		// The pictures of what has been won are painted once, with the reply.
		visitor.wait(0.3);
		for (Frame& frame : frames) {
			frame.isCelebration = visitor.exists("TipsRecruit_Hero");
			frame.milliseconds = std::min(frame.milliseconds, visitor.longestFrame(1));
			if (frame.isCelebration && visitor.shown("T_Text_Congratuation")) {
				visitor.tap("TipsRecruit_Hero/Panel_Shade");
			}
		}
	}
	for (const Frame& frame : frames) {
		auto& longest = state.counters[frame.isCelebration ? "new hero" : "flying"].value;
		longest = std::max(longest, frame.milliseconds);
	}
}

void tavern(benchmark::State& state)
{
	draw(state, "BarLayer", "Panel_Critical/T_Btn_Recruit_3_0");
}

void wheel(benchmark::State& state)
{
	draw(state, "StyleTurnTableLayer", "T_Btn_One");
}

BENCHMARK(tavern)->Iterations(4)->Unit(benchmark::kMillisecond);
BENCHMARK(wheel)->Iterations(4)->Unit(benchmark::kMillisecond);

} // namespace
