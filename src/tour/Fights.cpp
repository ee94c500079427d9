#include "kq/dm/LevelDM.h"
#include "kq/model/PubModel.h"
#include "kq/util/SceneManager.h"
#include "tour/Tour.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"
#include "engine/Events.h"

namespace {

const TourStop campaign([](Tour& tour) {
	tour.play("lv30");
	SceneManager::relpaceScene("SceneFight", PubModel::getInstance().getLevel(8)->stage_levels, "", 8, 1);
	tour.waitForScene("SceneFight");
	tour.wait(12);
	tour.picture("SceneFight in the middle");
	engine::events().dispatch(GAME_OVER_LOSE);
	tour.wait(1.5);
	tour.picture("Relive");
});

} // namespace
