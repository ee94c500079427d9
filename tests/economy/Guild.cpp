#include "tests/economy/Life.h"

using engine::Value;

namespace {

// He asks the best guilds that would take him.
void apply(Life& life)
{
	const auto best = life.ask("loadGuildInfoList", {1}, 5);
	for (const Value& guild : best ? (*best)["guildInfoVOs"].items() : Value().items()) {
		life.does("applyGuild", {guild["id"]});
	}
}

// He gives what he can spare.
void donate(Life& life)
{
	constexpr int share = 2;
	for (const int coin : {200000, 10000}) {
		if (life.lord().coin >= share * coin && life.does("donateCoin", {coin})) {
			return;
		}
	}
}

const DailyHabit habit("guild", [](Life& life) {
	if (life.isOpen(EMFunction::guild) && life.isFirstToday("guild")) {
		life.lord().guild_id > 0 ? donate(life) : apply(life);
	}
});

} // namespace
