#include "practice/answers/Tours.h"
#include "practice/answers/TourTeams.h"
#include "tests/economy/Life.h"

#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

using engine::Value;

namespace {

// A beauty leads each team, and the heroes share the guard.
void setUpTeams(practice::Player& lord)
{
	auto beauty = lord.beauty.begin();
	auto hero = lord.heroes.begin();
	for (practice::TourTeam& team : lord.of<practice::TourTeams>().all) {
		while (beauty != lord.beauty.end() && !beauty->called) {
			++beauty;
		}
		if (beauty != lord.beauty.end() && hero != lord.heroes.end()) {
			team.beauties[0] = (beauty++)->id;
			team.mainHeroes[0] = (hero++)->id;
		}
	}
}

// He sends out all teams and takes what they have brought.
const DailyHabit habit("tours", [](Life& life) {
	practice::Player& lord = life.lord();
	if (!life.isOpen(EMFunction::research_tour)) {
		return;
	}
	if (life.isFirstToday("tour teams")) {
		setUpTeams(lord);
	}
	const auto map = life.ask("querySearchTeamSimpleInfos", {}, 5);
	for (const Value& tour : map ? (*map)["myTeams"].items() : Value().items()) {
		if (tour["leftTime"] == 0) {
			life.does("finishSearchTour", {tour["tourId"]}, 5);
		}
	}
	int number = 0;
	for (const practice::TourTeam& team : lord.of<practice::TourTeams>().all) {
		++number;
		if (team.mainHeroes[0] && !practice::isOnTour(lord, number) &&
		    lord.searchTourNum < PubDesign::SEARCH_TOUR_MAX_NUM &&
		    lord.coin >= PubDesignGlobal::SEARCH_COMMEN_COST_COIN) {
			life.does("userStartToSearch", {0, number, 0, 0}, 5);
		}
	}
});

} // namespace
