// What guilds cost: the longest frame while the list of 500 guilds opens and its pages are turned, and while the page
// of a guild with 100 members opens and the player scrolls through them. Run from the project's folder.

#include "benchmarks/Visitor.h"

#include "engine/Engine.h"
#include "engine/Lists.h"
#include "engine/Window.h"
#include "practice/Guilds.h"

#include <benchmark/benchmark.h>

#include <algorithm>

namespace {

// Keeps the largest value over all rounds: 12, 9 and 15 leave 15. A name that is new to the
// counters starts at 0. The type is given to std::max because a counter and a double would not
// deduce to one type.
void record(benchmark::State& state, const char* name, double longest)
{
	state.counters[name] = std::max<double>(state.counters[name], longest);
}

// Opens the guild in the first of 60 frames.
double openGuild(Visitor& visitor, engine::NodePtr& screen)
{
	// The callback opens a screen only while this is null, so a screen from an earlier call has to
	// be forgotten first.
	screen = nullptr;
	return visitor.longestFrame(60, [&screen] {
		if (!screen) {
			screen = createScreen("GuildLayer");
			GameVisitor::open(screen);
		}
	});
}

void manyGuilds(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({1280, 720});
	Visitor visitor;
	visitor.play("lv60");
	// The guilds are founded in the player's own world.
	const int world = visitor.server.player("lv60").server_id;
	for (int number = 1; number <= 500; ++number) {
		// Each guild gets a newly created player as its founder.
		foundGuild(visitor.server.players.create({}, world, "会长" + std::to_string(number), 1),
		           "公会" + std::to_string(number));
	}
	visitor.wait(5);
	for (auto _ : state) {
		engine::NodePtr screen;
		record(state, "opening", openGuild(visitor, screen));
		// Turns four times, from page 1 to page 5.
		for (int page = 2; page <= 5; ++page) {
			visitor.tap("T_Btn_Next");
			record(state, "turning", visitor.longestFrame(30));
		}
		// The next round has to open a new screen, not one on top of this.
		screen->removeFromParent();
	}
}
BENCHMARK(manyGuilds)->Name("list of 500 guilds")->Unit(benchmark::kMillisecond)->Iterations(3);

void manyMembers(benchmark::State& state)
{
	engine::Engine running({.application = "app"});
	const engine::Studio studio({1280, 720});
	Visitor visitor;
	// With the player who signs in next, these make up the 100 members.
	visitor.server.neighbours = 99;
	visitor.play("lv60");
	practice::Player& president = visitor.server.player("lv60");
	practice::Guild& guild = foundGuild(president, "桃园");
	for (practice::Player* const player : president.world.players()) {
		// The president belongs to the guild since founding it and must not enter again.
		if (player != &president) {
			enterGuild(*player, guild);
			// Ids differ, so no two of these members have the same contribution.
			player->membership.totalContribution = player->id;
		}
	}
	visitor.wait(5);
	for (auto _ : state) {
		engine::NodePtr screen;
		record(state, "opening", openGuild(visitor, screen));
		visitor.wait(1);
		// Looked up in each round, since the list belongs to the screen just opened. The cast
		// throws if the control is not a scroll view.
		auto& list = dynamic_cast<engine::ScrollView&>(visitor.control("T_MemberListContainer"));
		// One percent in each of 100 frames leads from the top to the end.
		record(state, "scrolling",
		       visitor.longestFrame(100, [&list] { list.scrollToPercent(list.scrolledPercent() + 1); }));
		screen->removeFromParent();
	}
}
BENCHMARK(manyMembers)->Name("guild of 100 members")->Unit(benchmark::kMillisecond)->Iterations(3);

} // namespace
