// Fights without a display, each about a minute long. Run from the project's folder.

#include "host/Fight.h"
#include "host/FightSetup.h"

#include "engine/Engine.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/PubModel.h"
#include "practice/SamplePlayer.h"

#include <benchmark/benchmark.h>

namespace {

// One round is all hundred fights, so the reported time is for the hundred, while the counter
// tells the length of one.
void hundredFights(benchmark::State& state)
{
	const engine::Engine running{{.application = "app"}};
	PubModel& design = PubModel::getInstance();
	for (const std::string& table : PubModel::tables()) {
		design.load(table);
	}
	// The design tables must be loaded by now, as the sample player is built from them.
	InteractUser::getInstance().updateUser(practice::samplePlayer(34, design).toValue(0));
	FightPlan plan = planOf({"copy_6_1_1", "copy_6_1_2", "copy_6_1_3"});
	plan.own = troopOf(RoleProp::getRoleProperties(), RoleProp::getPartners());

	constexpr int fights = 100;
	double seconds = 0;
	for (auto _ : state) {
		// Starts again in each round, so the average covers the last round alone: 6000 seconds in
		// all give 60.
		seconds = 0;
		// The same seeds in each round keep the work comparable.
		for (int seed = 1; seed <= fights; ++seed) {
			Fight fight(plan, seed);
			fight.setAutomatic(true);
			fight.advance(600);
			seconds += fight.time();
		}
	}
	state.counters["seconds of a fight"] = seconds / fights;
}

BENCHMARK(hundredFights)->Unit(benchmark::kMillisecond);

} // namespace
