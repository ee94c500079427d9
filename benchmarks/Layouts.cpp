/*
 * Compares building a layout from JSON with loading one that was built before under the same name.
 * Both benchmarks use the same tree of controls and run one frame in each round, so their
 * difference lies in parsing and building.
 */
#include "engine/Engine.h"
#include "engine/Json.h"
#include "engine/Layout.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// A screen with a hundred controls in ten boxes, without any places.
Value hundredControls()
{
	Value boxes = Value::list();
	for (int box = 1; box <= 10; ++box) {
		Value children = Value::list();
		// Nine controls and the panel around them make ten for each box, thus 100 without the
		// outer screen.
		for (const char* kind : {"text", "text", "image", "image", "bar", "check", "button", "button", "text"}) {
			children.append(Value::record({{"name", "T_Control_" + std::to_string(box)}, {"kind", kind}}));
		}
		boxes.append(
		    Value::record({{"name", "Panel_" + std::to_string(box)}, {"kind", "panel"}, {"children", children}}));
	}
	return Value::record({{"name", "Screen"}, {"kind", "panel"}, {"children", boxes}});
}

void firstTime(benchmark::State& state)
{
	Engine running;
	// Written once outside the loop; only reading it back is timed.
	const std::string file = writeJson(hundredControls());
	for (auto _ : state) {
		layouts().build("Screen", *readJson(file));
		running.frame(0);
	}
}
BENCHMARK(firstTime)->Name("layout of 100 controls, first time")->Unit(benchmark::kMicrosecond);

void secondTime(benchmark::State& state)
{
	Engine running;
	// Has to come before the loop, which loads the layout by this name.
	layouts().build("Screen", hundredControls());
	for (auto _ : state) {
		layouts().load("Screen");
		running.frame(0);
	}
}
BENCHMARK(secondTime)->Name("layout of 100 controls, second time")->Unit(benchmark::kMicrosecond);

} // namespace
