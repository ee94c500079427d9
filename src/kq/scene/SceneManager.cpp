/*
 * Replaces scenes in stages: an empty scene goes up, its first drawn frame starts a short timer,
 * and the timer builds the wanted scene. The handles drawn and timer1 mark the stage in progress;
 * at most one of them is set, and either makes replace() ignore a further request. Pushing and
 * jumping act at once, and a jump also cancels a waiting stage.
 */
#include "kq/scene/SceneManager.h"

#include "kq/model/BattleChange.h"
#include "kq/util/Caches.h"
#include "kq/util/Trace.h"

#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/Timeline.h"

using engine::director;
using engine::events;
using engine::scheduler;

namespace {

std::shared_ptr<engine::Scene> createScene(std::string_view name, const screens::Arguments& arguments)
{
	// The cast gives null if the name belongs to a screen that is not a scene.
	return std::dynamic_pointer_cast<engine::Scene>(screens::create(name, arguments));
}

} // namespace

SceneManager& SceneManager::getInstance()
{
	return engine::single<SceneManager>();
}

bool SceneManager::isChanging()
{
	const SceneManager& manager = getInstance();
	return manager.drawn || manager.timer1 || director().changesScene();
}

void SceneManager::replace(const std::string& scene, const screens::Arguments& arguments)
{
	if (drawn || timer1) {
		engine::log("ignored while another scene is loading: " + scene);
		return;
	}
	BattleChange::getInstance().EndWork();
	director().replaceScene(engine::make<engine::Scene>());
	const auto onEmptyDrawn = [this, scene, arguments](const engine::Value&) {
		constexpr double delay = 0.02;
		// Drawing repeats with each frame, so the listener goes at the first one; otherwise every
		// frame would start another timer.
		events().remove(std::exchange(drawn, {}));
		timer1 = scheduler().once(delay, [this, scene, arguments] { build(scene, arguments); });
	};
	drawn = events().listen(engine::afterDraw, onEmptyDrawn);
}

void SceneManager::build(const std::string& scene, const screens::Arguments& arguments)
{
	// Cleared before the scene is created, so that a replacement requested by its constructor is
	// not ignored.
	timer1 = {};
	engine::timelines().clear();
	releaseCaches();
	snapshot();
	director().replaceScene(createScene(scene, arguments));
}

void SceneManager::push(std::string_view scene, const screens::Arguments& arguments)
{
	BattleChange::getInstance().EndWork();
	director().pushScene(createScene(scene, arguments));
}

void SceneManager::popScene()
{
	director().popScene();
}

void SceneManager::jumpTo(std::shared_ptr<engine::Scene> scene)
{
	getInstance().forgetPending();
	BattleChange::getInstance().EndWork();
	// At the start of the client no scene is running yet, and there is nothing to replace.
	if (director().runningScene()) {
		director().replaceScene(std::move(scene));
	} else {
		director().runScene(std::move(scene));
	}
}

void SceneManager::jumpTo(std::string_view scene)
{
	jumpTo(createScene(scene, {}));
}

void SceneManager::forgetPending()
{
	events().remove(std::exchange(drawn, {}));
	scheduler().cancel(std::exchange(timer1, {}));
}
