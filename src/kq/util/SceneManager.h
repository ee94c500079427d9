#pragma once

#include "kq/util/Screens.h"

#include "engine/Scheduler.h"

// The way from one scene to the next.
//
// A replacement goes through an empty scene: the old one is gone and a frame has been drawn without it before
// anything of the new one is loaded.
class SceneManager {
public:
	static SceneManager& getInstance();

	// The scene's class name and the arguments of its constructor. While a replacement is on its way, further ones are
	// ignored: double taps and countdowns mean the same switch.
	template <class... Arguments>
	static void relpaceScene(std::string_view scene, Arguments&&... arguments)
	{
		getInstance().replace(std::string(scene), {screens::written(std::forward<Arguments>(arguments))...});
	}

	// The covered scene keeps everything and goes on when the other one is popped.
	template <class... Arguments>
	static void pushScene(std::string_view scene, Arguments&&... arguments)
	{
		getInstance().push(scene, {screens::written(std::forward<Arguments>(arguments))...});
	}
	static void popScene();

	// At once, without the empty scene; ends a replacement that is on its way.
	static void jumpTo(std::shared_ptr<engine::Scene> scene);
	static void jumpTo(std::string_view scene);

	// The old scene has gone or is going, and the next one doesn't stand yet.
	static bool isChanging();

	void replace(const std::string& scene, const screens::Arguments& arguments);

private:
	void build(const std::string& scene, const screens::Arguments& arguments);
	void push(std::string_view scene, const screens::Arguments& arguments);
	void forgetPending();

	engine::Handle drawn;
	engine::Handle timer1;
};
