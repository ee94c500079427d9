#include "tests/economy/Life.h"

#include "kq/dm/GuildShopsDM.h"
#include "kq/model/PubModel.h"
#include "practice/Guilds.h"

using engine::Value;

namespace {

// Buys what he has a use for.
void shop(Life& life)
{
	const int shopKey = guildOf(life.lord())->shopKey;
	int number = 0;
	for (const auto& offer : life.design().getAllGuildShops()) {
		++number;
		while (life.wants(itemOf(*offer->Item)) && life.does("Guild.buyShopItem", {shopKey, number})) {
		}
	}
}

// What the guild's buildings offer for nothing, and then skills and the shop in turns.
const DailyHabit habit("guild buildings", [](Life& life) {
	if (life.lord().guild_id == 0) {
		return;
	}
	while (life.does("trainPet", {false})) {
	}
	if (life.does("startGuildPet")) {
		life.does("logGuildPet", {life.fight(Value::list({"GuildBoss"})).damage});
	}
	if (life.isFirstToday("guild skill")) {
		for (int skill = 1; skill <= life.lord().membership.skills.size(); ++skill) {
			life.does("learnGuildSkill", {skill});
		}
		shop(life);
	}
});

} // namespace
