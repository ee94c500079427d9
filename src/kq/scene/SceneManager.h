#pragma once

#include "kq/layer/Screens.h"

#include "engine/Scheduler.h"

// Switches between scenes.
//
// When a scene is replaced, an empty one is shown for a moment, so that the old scene's memory is free before the new
// one is created.
class SceneManager {
public:
	static SceneManager& getInstance();

	// Creates a registered scene by name, with the arguments of its constructor. Ignored while another replacement is
	// in progress, for example after a double tap.
	template <class... Arguments>
	static void relpaceScene(std::string_view scene, Arguments&&... arguments)
	{
		getInstance().replace(std::string(scene), {screens::written(std::forward<Arguments>(arguments))...});
	}

	// Shows another scene on top. The covered one continues when it is popped.
	template <class... Arguments>
	static void pushScene(std::string_view scene, Arguments&&... arguments)
	{
		getInstance().push(scene, {screens::written(std::forward<Arguments>(arguments))...});
	}
	static void popScene();

	// Replace the scene at once, without the empty one, and cancel a replacement in progress.
	static void jumpTo(std::shared_ptr<engine::Scene> scene);
	static void jumpTo(std::string_view scene);

	// Whether a replacement is in progress.
	static bool isChanging();

	void replace(const std::string& scene, const screens::Arguments& arguments);

private:
	void build(const std::string& scene, const screens::Arguments& arguments);
	void push(std::string_view scene, const screens::Arguments& arguments);
	void forgetPending();

	engine::Handle drawn;
	engine::Handle timer1;
};
