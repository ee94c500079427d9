#include "practice/World.h"

#include "kq/rules/GameDay.h"
#include "practice/Answers.h"
#include "practice/Server.h"

#include <algorithm>
#include <utility>

namespace practice {

void GameDay::begin(const World& world)
{
	ends = Utils::getGameNextDayTime(world.server.now());
}

std::vector<Player*> World::neighbours() const
{
	std::vector<Player*> neighbours = all;
	std::erase_if(neighbours, [](const Player* player) { return player->hasClient(); });
	return neighbours;
}

void World::add(Player& player)
{
	all.push_back(&player);
	// The first day begins with the first player.
	dayEnds();
}

void World::push(std::string_view name, const std::vector<engine::Value>& values) const
{
	for (Player* player : all) {
		player->push(name, values);
	}
}

bool World::update(const Answers& answers)
{
	const std::int64_t now = server.now();
	std::int64_t& dayEnds = this->dayEnds();
	if (now == updated && now < dayEnds) {
		return false;
	}
	// After a longer pause the days before are lost. A day that ends later than the next one began with a wrong clock,
	// but a clock that is put back by some minutes must not end the same day again.
	constexpr std::int64_t hour = 60 * 60;
	constexpr std::int64_t longestPause = 30 * 24 * hour;
	dayEnds = std::clamp(dayEnds, now - longestPause, Utils::getGameNextDayTime(now + hour));
	while (dayEnds <= now) {
		dayEnds = Utils::getGameNextDayTime(dayEnds);
		answers.endDay(*this);
	}
	if (std::exchange(updated, now) != now) {
		answers.passSecond(*this);
	}
	return true;
}

} // namespace practice
