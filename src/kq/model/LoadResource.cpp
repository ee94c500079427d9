/*
 * Runs a list of steps in step with a progress bar that advances by one percent per tick.
 * `CreateLoadResource` appends the removal of the overlay as the last step, so the end of the list
 * leads through `removeNotificationNode` to `finish` after a short delay. One shared timer drives
 * both phases.
 */
#include "kq/model/LoadResource.h"

#include "kq/scene/SceneLoading.h"
#include "kq/util/Caches.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"
#include "engine/Single.h"

#include <utility>

using engine::director;
using engine::scheduler;

namespace {

constexpr int frames = 100;

LoadingOverlay* overlay()
{
	return dynamic_cast<LoadingOverlay*>(director().notificationNode());
}

} // namespace

LoadResource& LoadResource::getInstance()
{
	return engine::single<LoadResource>();
}

void LoadResource::CreateLoadResource(std::vector<Step> steps, bool withTip, std::function<void()> finished)
{
	scheduler().cancel(timer);
	// At 100 only the delayed `finish` is pending. Its callbacks then stay in the list and run
	// after the new load.
	if (frame < frames) {
		// The remaining steps belong to a scene that has been left.
		lastFuncs.clear();
	}
	func = std::move(steps);
	func.emplace_back([this] { removeNotificationNode(); });
	if (finished) {
		lastFuncs.push_back(std::move(finished));
	}
	frame = 0;
	// An overlay that is taken over keeps its kind, whatever `withTip` says.
	if (!overlay()) {
		director().setNotificationNode(withTip ? engine::NodePtr(engine::make<SceneLoadingWithTip>())
		                                       : engine::make<SceneLoading>());
	}
	director().drawNotificationNode();
	timer = scheduler().every(1.0 / 60, [this] { DoFunc(); });
}

void LoadResource::DoFunc()
{
	if (frame == frames) {
		return;
	}
	// Spreads the steps evenly. With 250 steps, the first tick runs steps 0 and 1, the second 2 to
	// 4. The last tick reaches the size exactly, so rounding loses none.
	const std::size_t before = static_cast<std::size_t>(frame) * func.size() / frames;
	setLoadingPercent(++frame);
	const std::size_t now = static_cast<std::size_t>(frame) * func.size() / frames;
	// A step may start another load, which replaces the list.
	const std::vector<Step> due(func.begin() + static_cast<std::ptrdiff_t>(before),
	                            func.begin() + static_cast<std::ptrdiff_t>(now));
	for (const Step& step : due) {
		step();
	}
}

void LoadResource::setLoadingPercent(int percent)
{
	if (LoadingOverlay* const shown = overlay()) {
		shown->UpdateLoadingBar(percent);
		director().drawNotificationNode();
	}
}

void LoadResource::removeNotificationNode()
{
	constexpr double delay = 0.4;
	scheduler().cancel(timer);
	timer = scheduler().once(delay, [this] { finish(); });
}

void LoadResource::finish()
{
	timer = {};
	director().setNotificationNode(nullptr);
	releaseCaches();
	// The list is emptied before the calls, since a callback may start another load and add to it.
	for (const auto& finished : std::exchange(lastFuncs, {})) {
		finished();
	}
	if (auto* scene = dynamic_cast<ZKGameScene*>(director().runningScene())) {
		constexpr int first = -100000;
		scene->sceneScheduleUpdateWithPriority(first);
	}
}
