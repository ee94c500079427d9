/*
 * Sends three teams out by requests instead of taps, then pictures them on the map and in the
 * list.
 */
#include "kq/dm/LevelBeautyDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/interact/InteractSearch.h"
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"

#include "engine/Value.h"

#include <vector>

using engine::Value;

namespace {

const TourStop tours([](Tour& tour) {
	tour.play("lv60-busy");
	const InteractUser& player = InteractUser::getInstance();
	InteractSearch& search = InteractSearch::getInstance();
	std::vector<BeautyPtr> beauties = player.getAllLevelBeautyDMs();
	std::erase_if(beauties, [](const BeautyPtr& beauty) { return !beauty->isCalled; });
	for (int team = 1; team <= 3; ++team) {
		// Index 0 is skipped, and at() throws if the player has fewer than four called beauties.
		const int beauty = beauties.at(team)->id;
		const int hero = player.getHeroesByorder().owned.at(team)->id;
		search.saveSearchTeam(team, Value::list({beauty, 0, 0}), Value::list({hero, 0, 0}), Value::list()).send();
		tour.wait(0.2);
		// Team 1 starts with false, 1, 0, 0, team 2 with true, 2, 0, 0 and team 3 with false, 3,
		// 2, 0.
		search.userStartToSearch(team == 2, team, team == 3 ? 2 : 0, 0).send();
		tour.wait(0.2);
	}
	tour.open("NewExploreLayer2");
	tour.wait(20);
	tour.picture("NewExploreLayer2");
	tour.tap("T_Btn_2");
	tour.wait(1);
	tour.picture("ExploreSearchListLayer");
});

} // namespace
