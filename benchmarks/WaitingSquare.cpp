// What a frame of the square of a guild war costs with 20 other players and the lobby above it, while the siege goes on
// and the lord runs up and down. The counter is the share of a sixtieth of a second. Run from the project's folder.

#include "benchmarks/Visitor.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/scene/SceneManager.h"
#include "vtk/em/EMActivitystage.h"

#include "engine/Engine.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

using engine::Value;

namespace {

Value siege(int second)
{
	return Value::record({{"guildMemberNum", 30},
	                      {"inpreSceneNum", 20},
	                      {"battleStatus", EMActivitystage::RUNNING},
	                      {"leftTime", 600 - second % 600},
	                      {"cityHP", 1000000 - second},
	                      {"maxHP", 1000000}});
}

void waitingSquare(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({static_cast<double>(state.range(0)), static_cast<double>(state.range(1))});
	Visitor visitor;
	visitor.play("lv80");
	SceneManager::relpaceScene("SceneGuildPrepare", siege(0));
	visitor.waitForScene("SceneGuildPrepare");
	InteractGuildBattle& battle = InteractGuildBattle::getInstance();
	battle.loadPreSceneUsersResponse(crowd(20));
	visitor.wait(5);
	int frame = 0;
	for (auto _ : state) {
		visitor.keepRunning(frame);
		// The server tells the news each second.
		if (++frame % 60 == 0) {
			battle.pushSynPreSceneBattleInfo(siege(frame / 60));
		}
		visitor.frames();
	}
	state.counters["share"] = benchmark::Counter(static_cast<double>(state.iterations()) / 60,
	                                             benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK(waitingSquare)->Args({1280, 720})->Args({1920, 1080});

} // namespace
