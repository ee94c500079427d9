#include "practice/Answers.h"

using engine::Value;

namespace practice {

namespace {

const Feature others([](Answers& answer) {
	// The wars between guilds
	answer("hurtCityDamage", [](Player&) {});
	answer("leaveBattleFightScene", [](Player&) {});
});

} // namespace

} // namespace practice
