#include "practice/Answers.h"
#include "practice/Server.h"

namespace practice {

namespace {

const Feature activities([](Answers& answer) {
	answer("loadPublicActivities", [](Player& player) {
		return Reply{{"activities", engine::Value::list(player.server.activities())}};
	});
	answer.greeting([](Player& player) {
		for (const engine::Value& activity : player.server.activities()) {
			player.push("pushStartActivity", {activity});
		}
	});
});

} // namespace

} // namespace practice
