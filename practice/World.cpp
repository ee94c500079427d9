#include "practice/World.h"

#include "kq/util/Time.h"
#include "practice/Answers.h"
#include "practice/Server.h"

#include <algorithm>

namespace practice {

World::World(Server& server, int server_id)
    : server(server), server_id(server_id), dayEnds(Utils::getGameNextDayTime(server.now()))
{
}

void World::push(std::string_view name, const std::vector<engine::Value>& values) const
{
	for (Player* player : all) {
		player->push(name, values);
	}
}

void World::update(const Answers& answers)
{
	// After a longer pause the days before are lost.
	constexpr std::int64_t longestPause = 30 * 24 * 60 * 60;
	const std::int64_t now = server.now();
	dayEnds = std::max(dayEnds, now - longestPause);
	while (dayEnds <= now) {
		dayEnds = Utils::getGameNextDayTime(dayEnds);
		answers.endDay(*this);
	}
	if (now != updated) {
		updated = now;
		answers.passSecond(*this);
	}
}

} // namespace practice
