/*
 * Logs the events of a scene's life around their handling and runs its building steps through the
 * loading overlay.
 */
#include "kq/scene/Scene.h"

#include "kq/model/LoadResource.h"

#include "engine/Log.h"

void SceneHooks::handle(engine::NodeEvent event)
{
	using engine::NodeEvent;
	// The event's number is the index here, so the order must match engine::NodeEvent.
	constexpr const char* lines[] = {"***Scene enter***", "***Scene enterTransitionFinish***",
	                                 "***Scene exitTransitionStart***", "***Scene exit***", "***Scene cleanup***"};
	const char* line = lines[static_cast<int>(event)];
	// Entering is logged after the scene has handled it, the other events before that.
	if (event != NodeEvent::Enter) {
		engine::log(line);
	}
	ScreenBase::handle(event);
	if (event == NodeEvent::Enter) {
		engine::log(line);
	}
}

void SceneHooks::load(std::vector<std::function<void()>> steps, std::function<void()> finish)
{
	for (auto& step : steps) {
		step = whileHere(std::move(step));
	}
	// An absent finish is passed on as null, since a wrapper around it would look callable and
	// then call an empty function.
	LoadResource::getInstance().CreateLoadResource(std::move(steps), true,
	                                               finish ? whileHere(std::move(finish)) : nullptr);
}
