/*
 * Gives a player stamina once for each meal of the day, if he asks during the hours of that meal.
 * The hour of the server's time selects an entry of Utils::meals, and the place of that entry
 * selects the slot in his Meals which keeps him from eating twice. The progress record is built
 * from the same slots, and each new day clears them.
 */
#include "kq/rules/Meals.h"

#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/Activities.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Clock.h"

#include <array>

using engine::Value;

namespace practice {

namespace {

constexpr int activityId = 9100;

struct Meals {
	// When the player has had the meals of today, or 0.
	std::array<std::int64_t, std::size(Utils::meals)> eaten{};
};

Reply eat(Player& player)
{
	const std::int64_t now = player.server.now();
	const Utils::Meal* const meal = Utils::getMealAt(engine::deviceClock().calendar(now).hour);
	if (!meal) {
		return EMError::PARAM_ERROR;
	}
	// The distance from the start of Utils::meals is the index into eaten, so both must keep the
	// same order.
	std::int64_t& eaten = player.of<Meals>().eaten.at(meal - Utils::meals);
	if (eaten) {
		return EMError::ACTIVITY_DAILY_LIFE_ALREADY_EAT;
	}
	const int stamina = PubDesignGlobal::ACTIVITY_DAILY_LIFE_COUNT *
	                    (isRunning(player.server, EMActivity::GET_DAILY_LIFE_DOUBLE) ? 2 : 1);
	Reply reply = player.give({{.em_properties = EMProperties::LIFE, .count = stamina}});
	// Set only after give has answered: if it refuses, the slot stays at 0 and the player can try
	// again.
	eaten = reply.code ? 0 : now;
	return reply;
}

Value progressOf(Player& player)
{
	const Meals& meals = player.of<Meals>();
	Value record = Value::record({{"publicActivity_id", activityId}, {"lastUpdateTime", player.server.now()}});
	for (std::size_t place = 0; place < meals.eaten.size(); ++place) {
		record.set(Utils::meals[place].eaten, meals.eaten.at(place) != 0);
	}
	return Value::list({record});
}

const ProgressSource source(progressOf);

const Feature feature([](Answers& answer) {
	answer.opening([](Server& server) {
		server.startActivity(Value::record({{"id", activityId}, {"em_activity", EMActivity::DAILY_LIFE}}));
	});
	answer("getDailyLife", eat);
	answer.eachDay([](Player& player) { player.of<Meals>() = {}; });
});

} // namespace

} // namespace practice
