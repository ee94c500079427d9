// What a frame of a fight costs with ten fighters on each side. The counter is the share of a sixtieth of a second. Run
// from the project's folder.

#include "host/FightSetup.h"
#include "host/MissingArt.h"
#include "host/ZKGameScene.h"

#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>

namespace {

// They never fall.
ZKGameScene::Role lordWithHeroes(const std::string& skeleton)
{
	constexpr int heroes = 9;
	FighterRecord hero{.skillName = "火烧赤壁", .fightValue = 10000};
	hero.levelCreature.name = "周瑜";
	hero.levelCreature.skeleton = "zhouyu";
	ZKGameScene::Role role{untrainedLord("刘备", skeleton), std::vector(heroes, hero)};
	role.record.levelCreature.hp = 1e9;
	return role;
}

void crowdedFight(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	engine::files().addSearchPath("res");
	paintMissingArt();
	const engine::Studio studio({static_cast<double>(state.range(0)), static_cast<double>(state.range(1))});
	const auto scene = ZKGameScene::create();
	scene->setLevelByName("pvp");
	scene->setAutoAttackChecked(true);
	scene->setZK_PARTNER_HURTRATE(1e6);
	scene->gcld(lordWithHeroes("man"), lordWithHeroes("woman"));
	engine::director().runScene(scene);
	constexpr double frame = 1.0 / 60;
	for (double time = 0; time < 10; time += frame) {
		running.frame(frame);
	}
	for (auto _ : state) {
		running.frame(frame);
	}
	state.counters["share"] = benchmark::Counter(static_cast<double>(state.iterations()) / 60,
	                                             benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK(crowdedFight)->Args({1280, 720})->Args({1920, 1080});

} // namespace
