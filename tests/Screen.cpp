/*
 * Starts the engine with an empty scene for each test and gathers what is logged and dispatched.
 * Lines, mistakes and events are handed out once and then forgotten, and TearDown() turns the
 * mistakes that nobody took into failures.
 */
#include "tests/Screen.h"

#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <utility>

using namespace engine;

// `running` is declared before `scene`, so the engine exists when the scene is made.
Screen::Screen(Engine::Settings settings) : running(std::move(settings)), scene(make<Scene>())
{
	director().runScene(scene);
}

std::vector<std::string> Screen::logged()
{
	auto& lines = single<Log>().lines;
	std::vector<std::string> all(lines.begin(), lines.end());
	lines.clear();
	return all;
}

std::vector<std::string> Screen::takeMistakes()
{
	return std::exchange(single<Log>().mistakes, {});
}

void Screen::TearDown()
{
	for (const std::string& mistake : takeMistakes()) {
		ADD_FAILURE() << mistake;
	}
}

void Screen::hear(std::string_view event)
{
	// The name is copied because the view may end before the listener does.
	engine::events().listen(event, [this, name = std::string(event)](const Value&) { events.push_back(name); });
}

std::vector<std::string> Screen::heard()
{
	return std::exchange(events, {});
}
