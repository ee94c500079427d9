// What the treasures cost with a full bag, full pools and 200 treasures in the exchange: the longest frame while the
// screen opens, while the player changes its tabs, scrolls through the exchange and melts ten at once. Run from the
// project's folder.

#include "benchmarks/Visitor.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Engine.h"
#include "engine/Lists.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

namespace {

// Counts the rows that are sold already and appends copies of row 1 only for the difference; with
// enough of them, nothing changes. Each copy gets the number after the last, so that no id occurs
// twice.
void fillExchange(int offers)
{
	auto& rows = PubModel::getInstance().cimelias;
	const auto isSold = [](const auto& row) { return row->quality >= EMQuality::PURPLE; };
	for (auto sold = std::ranges::count_if(rows, isSold); sold < offers; ++sold) {
		const auto copy = std::make_shared<CimeliaDM>(*rows[1]);
		copy->id = rows.lastNumber() + 1;
		copy->quality = EMQuality::ORANGE;
		rows.append(copy);
	}
}

// Emptied first, so that every place gets the given id and none keeps its old content.
void fill(practice::Numbered<packed::Cimelia>& places, int count, int id)
{
	places = {};
	places.resize(count, {.id = id});
}

void treasures(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({1280, 720});
	Visitor visitor;
	visitor.play("lv80");
	fillExchange(200);
	practice::Player& player = visitor.server.player("lv80");
	player.cimeliaPackNum = PubDesignGlobal::MAX_CIMELIA_PACK_NUM;
	player.money = 1'000'000;
	fill(player.cimelias, player.cimeliaPackNum, 1);
	fill(player.cimeliaCoinPool, PubDesignGlobal::MAX_CIMELIA_COIN_POOL_PACK_NUM, 1);
	visitor.wait(5);
	// The tap happens inside the first measured frame, so its own work counts too. The flag lives
	// in the lambda and is true just once; the other 239 frames show what follows the tap.
	const auto tap = [&visitor](const std::string& control) {
		constexpr int second = 60;
		return visitor.longestFrame(4 * second, [&visitor, &control, isFirst = true]() mutable {
			if (std::exchange(isFirst, false)) {
				visitor.tap(control);
			}
		});
	};
	// The first time is the slowest.
	const auto count = [&state](const char* what, double frame) {
		auto& counter = state.counters[what];
		counter = std::max<double>(counter, frame);
	};
	for (auto _ : state) {
		// The end of each round leaves this pool changed, so it is filled again before the screen
		// opens. The server looks for changes each second, hence the wait.
		fill(player.cimeliaMoneyPool, PubDesignGlobal::MAX_CIMELIA_MONEY_POOL_PACK_NUM, 1);
		visitor.wait(1);
		engine::NodePtr screen;
		count("opening", visitor.longestFrame(60, [&screen] {
			if (!screen) {
				screen = createScreen("CimeliaLayer");
				GameVisitor::open(screen);
			}
		}));
		for (const char* const tab : {"T_Btn_Make_RMB", "T_Btn_Make_Treasury", "T_Btn_Make_Exchange"}) {
			count("changing tabs", tap(tab));
		}
		auto& offers = dynamic_cast<engine::ScrollView&>(visitor.control("CimeliaSuipianLayer/ScrollView_Items"));
		count("scrolling",
		      visitor.longestFrame(100, [&offers] { offers.scrollToPercent(offers.scrolledPercent() + 1); }));
		// Melting needs free places, which have id 0. The tab has to be chosen again because the
		// exchange was opened last.
		fill(player.cimeliaMoneyPool, PubDesignGlobal::MAX_CIMELIA_MONEY_POOL_PACK_NUM, 0);
		visitor.tap("T_Btn_Make_RMB");
		visitor.wait(1);
		count("melting ten", tap("T_Btn_Make_RMB_Ten"));
		// Ten melted treasures must leave exactly five places free; otherwise the last counter
		// would have measured a tap without effect.
		if (std::ranges::count(player.cimeliaMoneyPool, 0, &packed::Cimelia::id) != 5) {
			state.SkipWithError("nothing was melted");
		}
		screen->removeFromParent();
	}
}
// The counters hold the results; the reported time of a round also includes the waits.
BENCHMARK(treasures)->Unit(benchmark::kMillisecond)->Iterations(3);

} // namespace
