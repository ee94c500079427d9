#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"

#include <algorithm>

using engine::Value;

namespace practice {

namespace {

Value calledBeauties(const PlayerRecord& player)
{
	std::vector<packed::RankBeauty> called;
	for (const packed::Beauty& beauty : player.beauty) {
		if (beauty.called) {
			called.push_back({beauty.id, beauty.lingerTimes, beauty.em_heroQuality});
		}
	}
	return pack(called);
}

// A player with all that others may see of him.
Reply detailsOf(Player& player, int user_id)
{
	const Player* const other = player.server.players.withId(user_id);
	if (!other || &other->world != &player.world) {
		return EMError::PARAM_ERROR;
	}
	Value details = snapshotOf(*other);
	details.set("user_beautyData", calledBeauties(*other));
	details.set("user_heroRingHeroId", other->usedheroFashion);
	details.set("user_fightValue", other->fightValue());
	details.set("gcldCityCount", other->gcldCityCount);
	details.set("guildName", "");
	return {{"rankUserVO", details}};
}

const Feature rankings([](Answers& answer) { answer("getUserDetailedMessage", detailsOf); });

} // namespace

} // namespace practice
