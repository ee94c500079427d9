#include "engine/Actions.h"
#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Scheduler.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

#include <optional>

using namespace engine;

namespace {

enum class Shown { Nothing, Everything };

// A screen full of buttons, bars, pictures and texts, of which fifty move all over it, and fifty timers that tick in
// every frame.
std::shared_ptr<Scene> busyScene(int controls)
{
	constexpr int columns = 25;
	constexpr int moving = 50;
	constexpr Size cell{38, 16};
	auto scene = make<Scene>();
	scene->addChild(make<ColorLayer>(Color{52, 62, 60}, 255));
	for (int i = 0; i < controls; ++i) {
		std::shared_ptr<Widget> control;
		switch (i % 4) {
		case 0: control = make<Button>("培养" + std::to_string(i), cell); break;
		case 1: control = make<Text>("等级" + std::to_string(i), 12); break;
		case 2: control = make<ProgressBar>(); break;
		default: control = make<Image>("icon" + std::to_string(i) + ".png", cell); break;
		}
		control->setPercent(i % 100);
		control->setContentSize(cell);
		control->setPosition({20.0 + i % columns * cell.width, 8.0 + i / columns % 40 * cell.height});
		if (i % (controls / moving) == 0) {
			control->run(forever(sequence(moveBy(0.5, {0, 6}), moveBy(0.5, {0, -6}))));
		}
		scene->addChild(control);
	}
	for (int i = 0; i < moving; ++i) {
		scheduler().every(1.0 / 60, [] {});
	}
	return scene;
}

void frames(benchmark::State& state, Shown shown)
{
	Engine running;
	std::optional<Studio> studio;
	if (shown == Shown::Everything) {
		studio.emplace();
	}
	director().runScene(busyScene(static_cast<int>(state.range(0))));
	running.frame(0);
	for (auto _ : state) {
		running.frame(1.0 / 60);
	}
	const double frame = 1.0 / 60;
	state.counters["share of a frame"] = benchmark::Counter(frame * static_cast<double>(state.iterations()),
	                                                        benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}

} // namespace

BENCHMARK_CAPTURE(frames, without drawing, Shown::Nothing)->Arg(250)->Arg(500)->Arg(1000)->Arg(2000)->Arg(4000);
BENCHMARK_CAPTURE(frames, drawn, Shown::Everything)->Arg(250)->Arg(500)->Arg(1000)->Arg(2000)->Arg(4000);
