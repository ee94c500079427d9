// What the red dots of a city with all buttons cost after a change of the player's record. Run from the project's
// folder.

#include "kq/model/reddots/RedDots.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/city/CityEntry.h"
#include "kq/model/PubModel.h"
#include "practice/SamplePlayer.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/Slot.h"

#include "engine/Engine.h"
#include "engine/Files.h"

#include <benchmark/benchmark.h>

#include <vector>

namespace {

std::vector<engine::NodePtr> cityButtons()
{
	std::vector<engine::NodePtr> buttons;
	for (const CityEntry& entry : CityEntry::all()) {
		if (entry.dot) {
			buttons.push_back(engine::make<engine::Node>());
			RedDots::mark(*buttons.back(), entry.dot);
		}
	}
	return buttons;
}

void judgingRedDots(benchmark::State& state, bool isPoor)
{
	constexpr int level = 80;
	engine::Engine running{{.application = "app"}};
	engine::files().addSearchPath("res");
	PubModel& design = PubModel::getInstance();
	for (const std::string& table : PubModel::tables()) {
		design.load(table);
	}
	InteractUser& player = InteractUser::getInstance();
	player.updateUser(practice::busyPlayer(level, design, 0).toValue(0));
	if (isPoor) {
		player.user->coin = player.user->heroSoul = 0;
	}
	const auto buttons = cityButtons();
	packed::Hero hero = unpackAt<packed::Hero>(player.user->heroes, 1);
	packed::Slot prop = unpackAt<packed::Slot>(player.user->items, 1);
	for (auto _ : state) {
		++hero.exp;
		++prop.count;
		player.pushUpdateHeroByPackIndex(1, engine::Bytes{packed::write(hero)});
		player.pushUpdateItemByPackIndex(1, engine::Bytes{packed::write(prop)});
		player.dispatchEvent({InteractUser::RECORD_CHANGED});
	}
}
BENCHMARK_CAPTURE(judgingRedDots, of a busy player, false);
// Without coin, most rules have to look at everything that the player has.
BENCHMARK_CAPTURE(judgingRedDots, of a poor player, true);

} // namespace
