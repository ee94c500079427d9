/*
 * Runs the research tours: once a day it fills the teams, then it collects the tours that are over
 * and sends out teams that are at home. Collecting comes before sending, so that a team just back
 * can leave again in the same run.
 */
#include "practice/answers/Tours.h"
#include "practice/answers/TourTeams.h"
#include "tests/economy/Life.h"

#include "vtk/packed/Beauty.h"
#include "vtk/packed/Hero.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using engine::Value;

namespace {

// A beauty leads each team, and the heroes share the guard.
void setUpTeams(Life& life)
{
	const practice::Player& lord = life.lord();
	auto beauty = lord.beauty.begin();
	auto hero = lord.heroes.begin();
	for (int team = 1; team <= PubDesign::SEARCH_TOUR_MAX_NUM; ++team) {
		// The search starts where the last one ended and the iterators move on after use, so
		// nobody is put into two teams. When either runs out, the remaining teams stay as they
		// are.
		beauty = std::find_if(beauty, lord.beauty.end(), [](const packed::Beauty& each) { return each.called; });
		hero = std::find_if(hero, lord.heroes.end(), [](const packed::Hero& each) { return each.owned; });
		if (beauty == lord.beauty.end() || hero == lord.heroes.end()) {
			return;
		}
		life.does("saveSearchTeam", {team, Value::list({(beauty++)->id}), Value::list({(hero++)->id}), Value::list()});
	}
}

// He sends out all teams and takes what they have brought.
const DailyHabit habit("tours", [](Life& life) {
	const practice::Player& lord = life.lord();
	if (!life.isOpen(EMFunction::research_tour)) {
		return;
	}
	if (life.isFirstToday("tour teams")) {
		setUpTeams(life);
	}
	const auto map = life.ask("querySearchTeamSimpleInfos", {}, 0);
	for (const Value& tour : map ? (*map)["myTeams"].items() : Value().items()) {
		if (tour["leftTime"] == 0) {
			life.does("finishSearchTour", {tour["tourId"]}, 5);
		}
	}
	int number = 0;
	for (const practice::TourTeam& team : life.lord().of<practice::TourTeams>().all) {
		// Counted before the checks, so that skipped teams keep their numbers, which start at 1.
		++number;
		if (team.mainHeroes[0] && !practice::isOnTour(lord, number) &&
		    lord.searchTourNum < PubDesign::SEARCH_TOUR_MAX_NUM &&
		    lord.coin >= PubDesignGlobal::SEARCH_COMMEN_COST_COIN) {
			life.does("userStartToSearch", {0, number, 0, 0}, 5);
		}
	}
});

} // namespace
