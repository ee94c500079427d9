#pragma once

#include "engine/Geometry.h"

#include <filesystem>
#include <memory>

union SDL_Event;
struct SDL_Keysym;

namespace engine {

class Canvas;
enum class TouchPhase;

// The window on the desktop: shows each frame, and reports fingers, mouse and keys to Input.
class Window {
public:
	// The design's size, as large as the desktop has room for.
	explicit Window(const char* title);
	~Window();

	// Frames at the screen's pace until the player closes the window or the game ends itself. Gives the exit code.
	int run();

private:
	struct State;

	void handle(const SDL_Event& event);
	void touch(TouchPhase phase, int x, int y);
	void press(const SDL_Keysym& key);
	// Follows the window's size.
	void fit();
	void followFocus();
	void show();

	std::unique_ptr<State> state;
};

// Draws without a window, into a picture.
class Studio {
public:
	explicit Studio(Size pixels = {960, 640});
	~Studio();

	// What is to be seen now. False, and a log line, when the file can't be written.
	bool save(const std::filesystem::path& png);
	Color colorAt(Point point);

private:
	std::unique_ptr<Canvas> canvas;
};

} // namespace engine
