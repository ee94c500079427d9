#include "practice/Judge.h"
#include "practice/Server.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Item.h"

using engine::Value;

namespace practice {

namespace {

// The beast of the guild

Reply rewardDamage(Player& player, double damage)
{
	constexpr double perCoin = 100;
	const Goods coin{{.em_properties = EMProperties::COIN, .count = static_cast<int>(damage / perCoin)}};
	return endFight(player, {"logGuildPet", {}}, {}, [&]() -> Reply {
		player.deliver(coin);
		return {{"rewards", pack(coin)}};
	});
}

const Feature others([](Answers& answer) {
	answer("startGuildPet", [](Player& player) { return Reply(beginFight(player, {"logGuildPet", {}}, {}, {}).code); });
	answer("logGuildPet", rewardDamage);

	// The wars between guilds
	answer("hurtCityDamage", [](Player&) {});
	answer("leaveBattleFightScene", [](Player&) {});
	answer("striveOneSideMatchEnd", [](Player&) {});
	answer("enterPreStriveBattleScene", [](Player&) { return Reply{{"strivePreSceneInfo", Value::record()}}; });
});

} // namespace

} // namespace practice
