#include "practice/Judge.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Item.h"

using engine::Value;

namespace practice {

namespace {

// The melee

struct Melee {
	// Those who will still come in the current one.
	int opponents = 0;
};

Value strangers(Player& player, int count)
{
	Value all = Value::list();
	for (int i = 0; i < count; ++i) {
		all.append(strangerFor(player, player.level * 7 / 10));
	}
	return all;
}

Reply startMelee(Player& player)
{
	constexpr int first = 3;
	constexpr int later = 5;
	player.of<Melee>().opponents = later;
	return {{"additionTimes", 0}, {"targetUsers", strangers(player, first)}, {"copyUnId", player.server.now()}};
}

Reply sendNext(Player& player)
{
	const int count = std::exchange(player.of<Melee>().opponents, 0);
	return {{"lastRound", true}, {"targetUsers", strangers(player, count)}};
}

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
	answer("startFight", startMelee);
	answer("receiveNextFiveTargets", sendNext);
	answer("finishOnceMeleeRound", [](Player&) {});
	answer("finishMeleeAllRounds", [](Player&, bool won) { return Reply{{"passAll", won}}; });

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
