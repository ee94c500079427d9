/*
 * Pictures a talk with the same person twice, once to take a mission and once to finish it. Both
 * talks start through meetPerson, which sets the state of the mission first.
 */
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/packed/Mission.h"

namespace {

// Goes to the person with the first mission.
void meetPerson(Tour& tour, int em_missionStatus)
{
	const packed::Mission mission{1, em_missionStatus};
	// The push sets the state of mission 1 whatever the account has reached, and the guide button
	// is tapped only after it.
	InteractUser::getInstance().pushUpdateMissions(engine::Bytes{packed::write(mission)});
	tour.tap("btnMissionGuide");
	tour.waitFor("DialogueUI");
	tour.wait(0.5);
}

const TourStop talks([](Tour& tour) {
	tour.play("lv30");
	meetPerson(tour, EMMissionStatus::ACCEPTABLE);
	tour.picture("TaskGuideLayer");
	tour.tap("DialogueUI");
	tour.picture("TaskGuideLayer with a new mission");
	tour.tap("DialogueUI");
	tour.wait(3);
	meetPerson(tour, EMMissionStatus::FINISHED_UNREWARD);
	tour.tap("DialogueUI");
	tour.tap("DialogueUI");
	tour.wait(1);
	tour.picture("TaskGuideLayer with a finished mission");
});

} // namespace
