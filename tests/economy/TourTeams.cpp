#include "practice/answers/TourTeams.h"
#include "tests/economy/Life.h"

#include "vtk/pub/PubDesignGlobal.h"

namespace {

// He rides along when a neighbour asks for company on a tour.
const DailyHabit habit("company", [](Life& life) {
	const practice::Player& lord = life.lord();
	for (const auto& [neighbour, since] : std::map(lord.world.of<practice::Invitations>().open)) {
		if (life.isOpen(EMFunction::research_tour) && lord.helpSearchNum < PubDesignGlobal::SEARCH_TOUR_HELP_MAX_NUM) {
			life.does("friendAskHelpUserToSearch", {neighbour});
		}
	}
});

} // namespace
