// What sounds cost: the longest frame when each of them is played for the first time, with a device that nobody hears,
// and how long the device's thread needs to mix a second of a loud fight.

#include "engine/Audio.h"
#include "engine/Engine.h"
#include "engine/Files.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <thread>

using namespace engine;

namespace {

void firstUse(benchmark::State& state)
{
	setenv("SDL_AUDIODRIVER", "dummy", 1);
	for (auto _ : state) {
		Engine running({.application = "app", .realTime = true});
		files().addSearchPath("res");
		const auto descriptions = Sounds().descriptions();
		audio().open();
		double longest = 0;
		const auto frame = [&](const std::string& name) {
			const auto start = std::chrono::steady_clock::now();
			if (!name.empty()) {
				audio().playEffect(name);
			}
			running.frame(1 / 60.0);
			const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
			longest = std::max(longest, passed.count());
			std::this_thread::sleep_for(std::chrono::milliseconds(4));
		};
		for (const auto& [name, description] : descriptions) {
			frame(name);
			frame("");
		}
		state.counters["longest"] = longest;
	}
}
BENCHMARK(firstUse)->Name("first use of every sound")->Unit(benchmark::kMillisecond)->Iterations(3);

void loudFight(benchmark::State& state)
{
	constexpr int rate = 44100;
	const Engine running({.application = "app"});
	files().addSearchPath("res");
	const auto descriptions = Sounds().descriptions();
	std::vector<SoundPtr> sounds;
	for (const auto& [name, description] : descriptions) {
		if (name.starts_with("fight_") || name.starts_with("skill_")) {
			sounds.push_back(std::make_shared<Sound>(Score(description).play()));
		}
	}
	std::vector<Frame<std::int16_t>> frames(rate);
	for (auto _ : state) {
		Mixer mixer(rate);
		for (const SoundPtr& sound : sounds) {
			mixer.play(sound, {.loops = true, .speed = 1.01});
		}
		mixer.mix(frames);
	}
}
BENCHMARK(loudFight)->Name("mixing a second of a loud fight")->Unit(benchmark::kMillisecond);

} // namespace
