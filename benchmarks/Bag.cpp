// What the bag costs with 100 accessories: the longest frame while the lord's screen opens and the accessories appear,
// and while the player scrolls through them. Run from the project's folder.

#include "benchmarks/Visitor.h"
#include "vtk/pub/PubDesign.h"

#include "engine/Engine.h"
#include "engine/Lists.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

namespace {

// Signs in a player whose bag is full.
void fillBag(Visitor& visitor)
{
	visitor.play("lv60");
	practice::Player& player = visitor.server.player("lv60");
	while (player.wears.size() < PubDesign::MAX_WEAR_PACKAGE_NUM) {
		player.wears.add(*player.wears[player.wears.size() % 20 + 1]);
	}
	visitor.wait(5);
}

void fullBag(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({1280, 720});
	Visitor visitor;
	fillBag(visitor);
	for (auto _ : state) {
		constexpr int cells = 100;
		engine::NodePtr screen;
		const double opening = visitor.longestFrame(cells + 20, [&screen] {
			if (!screen) {
				screen = createScreen("RoleLayer");
				GameVisitor::open(screen);
			}
		});
		auto& list = dynamic_cast<engine::ScrollView&>(visitor.control("EquipContainer"));
		const double scrolling =
		    visitor.longestFrame(100, [&list] { list.scrollToPercent(list.scrolledPercent() + 1); });
		screen->removeFromParent();
		state.counters["opening"] = opening;
		state.counters["scrolling"] = scrolling;
	}
}
BENCHMARK(fullBag)->Name("bag with 100 accessories")->Unit(benchmark::kMillisecond)->Iterations(3);

} // namespace
