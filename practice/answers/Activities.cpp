#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivitystage.h"

namespace practice {

namespace {

// The timed battles never take place on the practice server.
template <int em_activity>
void pushBattleEnded(Player& player)
{
	player.push("pushSynActivityStatus", {em_activity, EMActivitystage::ENDING, 0});
}

const Feature activities([](Answers& answer) {
	answer("loadPublicActivities", [](Player& player) {
		return Reply{{"activities", engine::Value::list(player.server.activities())}};
	});
	answer("queryMeleeStatus", [](Player& player) {
		player.push("pushUpdateMeleeStatus", {EMActivitystage::ENDING, 0});
	});
	answer("queryBattleChanganStatus", pushBattleEnded<EMActivity::ACTIVITY_BATTLE_CHANGAN>);
	answer("queryStriveBattleStatus", pushBattleEnded<EMActivity::ACTIVITY_BATTLE_STRIVE>);
	answer("enterBattleChanganPreScene", [](Player&) -> Reply { return EMError::GUILD_BATTLE_ACTIVITE_END; });
	answer.greeting([](Player& player) {
		for (const engine::Value& activity : player.server.activities()) {
			player.push("pushStartActivity", {activity});
		}
	});
});

} // namespace

} // namespace practice
