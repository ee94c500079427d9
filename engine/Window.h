#pragma once

#include "engine/Geometry.h"

#include <filesystem>
#include <memory>

union SDL_Event;
struct SDL_Keysym;
struct SDL_MouseWheelEvent;

namespace engine {

class Canvas;
enum class TouchPhase;

// The window on the desktop. It shows the frames, and passes touches, mouse and keys to Input.
class Window {
public:
	explicit Window(const char* title);
	~Window();

	// False if there is no display. SDL_GetError() then tells more.
	bool isOpen() const;
	// Runs the frames until the player closes the window or the game ends itself. Returns the exit code.
	int run();

private:
	struct State;

	void handle(const SDL_Event& event);
	// Where the mouse is in the game.
	Point pointAt(int x, int y) const;
	void touch(TouchPhase phase, Point point);
	void turnWheel(const SDL_MouseWheelEvent& wheel);
	void press(const SDL_Keysym& key);
	// Adapts the canvas to the window's size.
	void fit();
	// Starts and stops text input with the focus of edit boxes.
	void followFocus();
	void show();

	std::unique_ptr<State> state;
};

// Draws into a picture without opening a window, for tests and for the tour.
class Studio {
public:
	explicit Studio(Size pixels = {960, 640});
	~Studio();
	void resize(Size pixels);

	// Draws the current scene and writes it; logs it and returns false if the file can't be written.
	bool save(const std::filesystem::path& png);
	Color colorAt(Point point);

private:
	std::unique_ptr<Canvas> canvas;
};

} // namespace engine
