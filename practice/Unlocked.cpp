/*
 * Searches the design's missions for one that is done and lists the function.
 */
#include "practice/Unlocked.h"

#include "kq/dm/MissionsDM.h"
#include "kq/model/PubModel.h"
#include "practice/Player.h"

#include <algorithm>

namespace practice {

bool isUnlocked(const Player& player, int em_function)
{
	return std::ranges::any_of(player.design().Missions, [&](const auto& mission) {
		// If the current mission is 5, those below 5 are done; 0 counts all as done.
		const bool isDone = player.mission.id == 0 || mission->id < player.mission.id;
		return isDone && std::ranges::count(mission->em_function.items(), engine::Value(em_function)) > 0;
	});
}

} // namespace practice
