#include "engine/Window.h"

#include "engine/Canvas.h"
#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Process.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cstdlib>
#include <optional>

namespace engine {

struct Window::State {
	SDL_Window* window = nullptr;
	SDL_Renderer* renderer = nullptr;
	std::optional<Canvas> canvas;
	bool closed = false;
	bool touched = false;
};

Window::Window(const char* title) : state(std::make_unique<State>())
{
	constexpr int width = 960;
	constexpr int height = 640;
	// Without a desktop SDL says why; nothing can be shown then.
	if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
		log(std::string("no window: ") + SDL_GetError());
		state->closed = true;
		return;
	}
	SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
	SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
	state->window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
	                                 SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
	state->renderer = SDL_CreateRenderer(state->window, -1, SDL_RENDERER_PRESENTVSYNC);
	if (!state->renderer) {
		log(std::string("no window: ") + SDL_GetError());
		state->closed = true;
		return;
	}
	state->canvas.emplace(state->renderer);
	director().setCanvas(&*state->canvas);
	SDL_StartTextInput();
}

Window::~Window()
{
	director().setCanvas(nullptr);
	state->canvas.reset();
	if (state->renderer) {
		SDL_DestroyRenderer(state->renderer);
	}
	if (state->window) {
		SDL_DestroyWindow(state->window);
	}
	SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Window::run()
{
	// After a pause, by a debugger or a sleeping computer, the game goes on where it was.
	constexpr double longest = 0.25;
	constexpr double shortest = 1.0 / 60;
	Uint64 before = SDL_GetPerformanceCounter();
	while (!state->closed && !process().ended()) {
		SDL_Event event;
		while (SDL_PollEvent(&event)) {
			handle(event);
		}
		int width = 0;
		int height = 0;
		SDL_GetRendererOutputSize(state->renderer, &width, &height);
		const Size size{static_cast<double>(width), static_cast<double>(height)};
		if (height > 0 && director().frameSize() != size) {
			director().setFrameSize(size);
		}
		const Uint64 now = SDL_GetPerformanceCounter();
		const double elapsed = static_cast<double>(now - before) / static_cast<double>(SDL_GetPerformanceFrequency());
		before = now;
		Engine::current()->frame(std::min(elapsed, longest));
		const double worked =
		    static_cast<double>(SDL_GetPerformanceCounter() - now) / static_cast<double>(SDL_GetPerformanceFrequency());
		// Where the screen sets no pace, the clock does.
		if (worked < shortest) {
			SDL_Delay(static_cast<Uint32>((shortest - worked) * 1000));
		}
	}
	return process().ended().value_or(EXIT_SUCCESS);
}

Point Window::designPoint(double x, double y) const
{
	int width = 0;
	int height = 0;
	SDL_GetWindowSize(state->window, &width, &height);
	const Size size = director().windowSize();
	return {x / width * size.width, (1 - y / height) * size.height};
}

void Window::handle(const SDL_Event& event)
{
	const auto mouse = [this](TouchPhase phase, int x, int y) {
		state->touched = phase != TouchPhase::Ended;
		input().touch(phase, designPoint(x, y));
	};
	switch (event.type) {
	case SDL_QUIT: state->closed = true; break;
	case SDL_MOUSEBUTTONDOWN:
		if (event.button.button == SDL_BUTTON_LEFT) {
			mouse(TouchPhase::Began, event.button.x, event.button.y);
		}
		break;
	case SDL_MOUSEMOTION:
		if (state->touched) {
			mouse(TouchPhase::Moved, event.motion.x, event.motion.y);
		}
		break;
	case SDL_MOUSEBUTTONUP:
		if (state->touched && event.button.button == SDL_BUTTON_LEFT) {
			mouse(TouchPhase::Ended, event.button.x, event.button.y);
		}
		break;
	case SDL_TEXTINPUT: input().type(event.text.text); break;
	case SDL_TEXTEDITING: input().compose(event.edit.text); break;
	case SDL_KEYDOWN:
		if (event.key.keysym.sym == SDLK_BACKSPACE) {
			input().erase();
		}
		break;
	case SDL_KEYUP:
		if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK) {
			input().releaseKey(Key::Back);
		} else if (event.key.keysym.sym == SDLK_RETURN) {
			input().releaseKey(Key::Enter);
		}
		break;
	default: break;
	}
	// Where the input method shows what may be meant.
	if (const Node* focus = input().focus(); focus && event.type == SDL_MOUSEBUTTONUP) {
		int width = 0;
		int height = 0;
		SDL_GetWindowSize(state->window, &width, &height);
		const double scale = height / director().windowSize().height;
		const Rect box = focus->toWorld().bounds({0, 0, focus->contentSize().width, focus->contentSize().height});
		const SDL_Rect place{static_cast<int>(box.x * scale), static_cast<int>(height - (box.y + box.height) * scale),
		                     static_cast<int>(box.width * scale), static_cast<int>(box.height * scale)};
		SDL_SetTextInputRect(&place);
	}
}

struct Studio::State {
	explicit State(Size pixels)
	    : surface(SDL_CreateRGBSurfaceWithFormat(0, static_cast<int>(pixels.width), static_cast<int>(pixels.height), 32,
	                                             SDL_PIXELFORMAT_ARGB8888)),
	      renderer(SDL_CreateSoftwareRenderer(surface))
	{
		SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
		canvas.emplace(renderer);
	}

	~State()
	{
		canvas.reset();
		SDL_DestroyRenderer(renderer);
		SDL_FreeSurface(surface);
	}

	SDL_Surface* surface;
	SDL_Renderer* renderer;
	std::optional<Canvas> canvas;
};

Studio::Studio(Size pixels) : state(std::make_unique<State>(pixels))
{
	director().setFrameSize(pixels);
	director().setCanvas(&*state->canvas);
}

Studio::~Studio()
{
	director().setCanvas(nullptr);
}

bool Studio::save(const std::filesystem::path& png)
{
	director().draw();
	const bool saved = IMG_SavePNG(state->surface, png.c_str()) == 0;
	if (!saved) {
		log("the picture can't be written: " + png.string());
	}
	return saved;
}

} // namespace engine
