/*
 * Runs the real window loop without a display and checks which part of a resized window shows the
 * game and reacts to clicks. A list of steps, one for each frame, resizes, clicks and then
 * compares, since the window handles a resize or a click after the step that caused it.
 */
#include "engine/Window.h"

#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/Process.h"
#include "engine/Scheduler.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>
#include <utility>
#include <vector>

using namespace engine;

namespace {

// Tries the ids upwards from 1, so a window must be open or the search doesn't end.
SDL_Window* openWindow()
{
	Uint32 id = 1;
	while (!SDL_GetWindowFromID(id)) {
		++id;
	}
	return SDL_GetWindowFromID(id);
}

void click(SDL_Point place)
{
	for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
		SDL_Event event{};
		event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = place.x, .y = place.y};
		SDL_PushEvent(&event);
	}
}

} // namespace

// In a window of another shape, the rest stays black and doesn't react.
TEST(DesktopWindow, ShowsTheGameInTheShapesOfTabletsAndPhones)
{
	const struct {
		SDL_Point window;
		Size game;
		bool hasBars;
	} shapes[] = {
	    {{960, 640}, {960, 640}, false}, {{1280, 960}, {960, 720}, false}, {{1422, 640}, {1422, 640}, false},
	    {{960, 1040}, {960, 720}, true}, {{1600, 360}, {1422, 640}, true},
	};
	// Must be set before SDL starts its video part, which reads it then.
	setenv("SDL_VIDEODRIVER", "dummy", 1);
	Engine running;
	Window window("test");
	std::vector<Point> touched;
	// Notes the point but declines the touch.
	input().listenTouch(0, {.began = [&touched](Point point) { return touched.push_back(point), false; }});
	// One step in each frame.
	std::vector<std::function<void()>> steps;
	for (const auto& shape : shapes) {
		steps.emplace_back([&shape] { SDL_SetWindowSize(openWindow(), shape.window.x, shape.window.y); });
		steps.emplace_back([&shape] {
			click({shape.window.x / 2, shape.window.y / 2});
			// The corner lies in a black bar if there is one, and then yields no touch. At 1600 x
			// 360 the game is 800 wide, with 400 black on both sides.
			click({0, 0});
		});
		steps.emplace_back([&shape, &touched] {
			SCOPED_TRACE(testing::Message() << shape.window.x << " x " << shape.window.y);
			const Size game = director().windowSize();
			EXPECT_NEAR(game.width, shape.game.width, 1);
			EXPECT_NEAR(game.height, shape.game.height, 1);
			const std::vector<Point> points = std::exchange(touched, {});
			ASSERT_EQ(points.size(), shape.hasBars ? 1u : 2u);
			EXPECT_NEAR(points[0].x, game.width / 2, 2);
			EXPECT_NEAR(points[0].y, game.height / 2, 2);
		});
	}
	steps.emplace_back([] { process().end(EXIT_SUCCESS); });
	// The iterator is taken after the last step was added, as adding could invalidate it. The last
	// step ends the run before the iterator passes the end.
	scheduler().every(0, [next = steps.begin()]() mutable { (*next++)(); });
	EXPECT_EQ(window.run(), EXIT_SUCCESS);
}
