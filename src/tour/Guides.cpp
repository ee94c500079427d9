/*
 * Plays the guides that follow a mission, one mission after the other in a single session. For
 * each one it reports the mission as finished, loads the city again and then takes a picture
 * before each step that it follows.
 */
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/PubModel.h"
#include "kq/scene/SceneManager.h"
#include "tour/Tour.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/packed/Mission.h"

#include <algorithm>

namespace {

// Every step of the guides that introduce a feature.
const TourStop introductions([](Tour& tour) {
	tour.play("lv30");
	InteractUser& player = InteractUser::getInstance();
	for (const auto& mission : PubModel::getInstance().getAllMission()) {
		const auto& guides = mission->guides.items();
		// One guide with an id below firstAnnouncing is enough. A mission without guides gives
		// false and is skipped.
		const bool introduces = std::ranges::any_of(
		    guides, [](const engine::Value& id) { return id.integer() < GuideHandler::firstAnnouncing; });
		if (!introduces) {
			continue;
		}
		const int id = mission->id;
		const std::string name = "Guide after mission " + std::to_string(id) + ", ";
		player.pushUpdateGuide(engine::Bytes{});
		player.pushUpdateMissions(
		    engine::Bytes{packed::write(packed::Mission{id, EMMissionStatus::FINISHED_UNREWARD})});
		// The city is entered anew after the updates, so that it starts out with the finished
		// mission.
		SceneManager::relpaceScene("SceneMain");
		tour.wait(0.5);
		tour.waitForScene("SceneMain");
		tour.wait(1);
		// Takes at most nine steps, 1 to 9, so a guide that doesn't move on can't hold up the
		// other missions.
		for (int step = 1; GuideHandler::getInstance().isInGuide() && step < 10; ++step) {
			tour.picture(name + "step " + std::to_string(step));
			tour.followGuideOnce();
			tour.wait(1.5);
		}
		tour.picture(name + "end");
	}
});

} // namespace
