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

} // namespace

LoadResource& LoadResource::getInstance()
{
	return engine::single<LoadResource>();
}

void LoadResource::CreateLoadResource(std::vector<Step> steps, bool withTip, std::function<void()> finished)
{
	// A load that is still going on is given up: its steps belong to a scene that has been left.
	scheduler().cancel(timer);
	func = std::move(steps);
	func.emplace_back([this] { removeNotificationNode(); });
	lastFunc = std::move(finished);
	frame = 0;
	if (withTip) {
		director().setNotificationNode(engine::make<SceneLoadingWithTip>());
		director().drawNotificationNode();
	} else {
		director().setNotificationNode(engine::make<SceneLoading>());
	}
	timer = scheduler().every(1.0 / 60, [this] { DoFunc(); });
}

void LoadResource::DoFunc()
{
	if (frame == frames) {
		return;
	}
	const std::size_t before = static_cast<std::size_t>(frame) * func.size() / frames;
	setLoadingPercent(++frame);
	const std::size_t now = static_cast<std::size_t>(frame) * func.size() / frames;
	// A step may start the next load, which brings its own list.
	const std::vector<Step> due(func.begin() + static_cast<std::ptrdiff_t>(before),
	                            func.begin() + static_cast<std::ptrdiff_t>(now));
	for (const Step& step : due) {
		step();
	}
}

void LoadResource::setLoadingPercent(int percent)
{
	if (auto* overlay = dynamic_cast<LoadingOverlay*>(director().notificationNode())) {
		overlay->UpdateLoadingBar(percent);
		director().drawNotificationNode();
	}
}

void LoadResource::removeNotificationNode()
{
	constexpr double lastLook = 0.4;
	scheduler().cancel(timer);
	timer = scheduler().once(lastLook, [this] { finish(); });
}

void LoadResource::finish()
{
	timer = {};
	director().setNotificationNode(nullptr);
	releaseCaches();
	if (const auto finished = std::exchange(lastFunc, nullptr)) {
		finished();
	}
	if (auto* scene = dynamic_cast<ZKGameScene*>(director().runningScene())) {
		constexpr int beforeAllOthers = -100000;
		scene->sceneScheduleUpdateWithPriority(beforeAllOthers);
	}
}
