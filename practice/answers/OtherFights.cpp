#include "practice/Answers.h"

using engine::Value;

namespace practice {

namespace {

const Feature others([](Answers& answer) {
	// The wars between guilds
	answer("hurtCityDamage", [](Player&) {});
	answer("leaveBattleFightScene", [](Player&) {});
	answer("striveOneSideMatchEnd", [](Player&) {});
	answer("enterPreStriveBattleScene", [](Player&) { return Reply{{"strivePreSceneInfo", Value::record()}}; });
});

} // namespace

} // namespace practice
