#pragma once

#include "kq/layer/Screens.h"

// Opens screens above the running scene.
namespace windows {

// The drawing order above a scene. A parent's own children go from -1 for its background to 100 for its dialogs.
enum Order : int {
	Window = 98,
	Card = 99,
	NewHero = 100,
	Tips = 101,
	Toast = 102,
	Guide = 199,
	Celebration = 999, // a new level, a higher fight value
	Question = 1000,
	Banner = 20000,
	Reward = 30000,
};

void open(const engine::NodePtr& screen, int order = Window);
// Replaces an open screen of the same name.
void openOnly(const engine::NodePtr& screen, int order = Window);
// Opens it behind the transition fade, for full screens.
void openCovered(std::function<engine::NodePtr()> create, int order = Window);

} // namespace windows

// openWindow("RechargeLayer") opens a screen at once, openScreen("ArenaLayer") behind the transition fade.
template <class... Arguments>
void openWindow(std::string_view name, Arguments&&... arguments)
{
	windows::open(createScreen(name, std::forward<Arguments>(arguments)...));
}

template <class... Arguments>
void openScreen(std::string_view name, const Arguments&... arguments)
{
	windows::openCovered([name = std::string(name), arguments...] { return createScreen(name, arguments...); });
}
