/*
 * Shows the game in an SDL window and turns SDL's events into touches, keys and text for the
 * input. A round of run() handles the waiting events, fits the canvas to the window, follows the
 * focus and runs one engine frame. When the canvas reports a change, show() copies its pixels to a
 * texture and presents it. The stage is computed in window units for the mouse and in pixels for
 * drawing, because these differ on high-density displays. Studio draws without a window; like
 * Window, it lends the director its canvas and withdraws it in the destructor.
 */
#include "engine/Window.h"

#include "engine/Canvas.h"
#include "engine/Director.h"
#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/Process.h"

#include <SDL.h>
#include <pixman.h>

#include <algorithm>
#include <cstdlib>
#include <memory>

namespace engine {

namespace {

constexpr Size firstSize{960, 640};

// The middle of a window, which shows the game. Screens are made for shapes from that of a tablet to that of a long
// phone. Other windows, such as one that fills half of a desktop, have black bars.
SDL_Rect stageIn(int width, int height)
{
	// Limits the shape to between 4:3 and 20:9. A window of 2560 x 1080 gets a stage of 2400 x
	// 1080 with bars of 80 at the left and right; one of 800 x 900 gets 800 x 600 with bars of 150
	// above and below. Multiplying first keeps the integer division exact enough.
	const SDL_Point size{std::min(width, height * 20 / 9), std::min(height, width * 3 / 4)};
	return {(width - size.x) / 2, (height - size.y) / 2, size.x, size.y};
}

// In the units of the mouse.
SDL_Rect stageOf(SDL_Window* window)
{
	int width = 0;
	int height = 0;
	SDL_GetWindowSize(window, &width, &height);
	return stageIn(width, height);
}

// In pixels.
SDL_Rect stageOf(SDL_Renderer* renderer)
{
	// If SDL can't tell the size, these stay zero, and fit() leaves the canvas alone because the
	// stage is empty.
	int width = 0;
	int height = 0;
	SDL_GetRendererOutputSize(renderer, &width, &height);
	return stageIn(width, height);
}

bool isInside(const SDL_Rect& stage, const SDL_MouseButtonEvent& mouse)
{
	const SDL_Point place{mouse.x, mouse.y};
	return SDL_PointInRect(&place, &stage) == SDL_TRUE;
}

} // namespace

struct Window::State {
	using Texture = std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)>;

	// The window and the renderer are plain pointers, which the destructor of Window has to free.
	SDL_Window* window = nullptr;
	SDL_Renderer* renderer = nullptr;
	Canvas canvas{firstSize};
	Texture screen{nullptr, SDL_DestroyTexture};
	// The place last reported to the input method, in window units.
	SDL_Rect typing{};
	bool closed = false;
	// A touch that began on the stage is still going on.
	bool touched = false;
};

Window::Window(const char* title) : state(std::make_unique<State>())
{
	// The hints come before the start of the video system, since SDL chooses the driver then.
	SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
	SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
	// The click that brings the window to the front counts, too.
	SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
	// Without a display, others would start and draw for nobody.
	SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland,kmsdrm");
	if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) {
		state->window =
		    SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(firstSize.width),
		                     static_cast<int>(firstSize.height), SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
		state->renderer = state->window ? SDL_CreateRenderer(state->window, -1, SDL_RENDERER_PRESENTVSYNC) : nullptr;
	}
	// If one of the steps failed, the renderer is null. The director then gets no canvas, and
	// run() must not be called.
	if (!isOpen()) {
		return;
	}
	state->canvas.onChange([this] { show(); });
	director().setCanvas(&state->canvas);
	// SDL can start with text input switched on. followFocus() switches it on when an edit box has
	// the focus.
	SDL_StopTextInput();
}

Window::~Window()
{
	// The director must let go of the canvas before the state is destroyed with it.
	director().setCanvas(nullptr);
	// Destroying the renderer also frees its textures, so this one has to go first or it would be
	// freed twice.
	state->screen.reset();
	if (state->renderer) {
		SDL_DestroyRenderer(state->renderer);
	}
	if (state->window) {
		SDL_DestroyWindow(state->window);
	}
	SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::isOpen() const
{
	return state->renderer;
}

int Window::run()
{
	// Limits the time step, so that the game continues where it was after a breakpoint or a suspended computer.
	constexpr double longest = 0.25;
	constexpr double pace = 1.0 / 60;
	const auto seconds = [start = SDL_GetPerformanceCounter()] {
		return static_cast<double>(SDL_GetPerformanceCounter() - start) /
		       static_cast<double>(SDL_GetPerformanceFrequency());
	};
	double before = seconds();
	while (!state->closed && !process().ended()) {
		SDL_Event event;
		while (SDL_PollEvent(&event)) {
			handle(event);
		}
		// Comes before the frame, so that the frame is already drawn in the new size.
		fit();
		// Comes after the events, as a click or the Tab key may just have moved the focus.
		followFocus();
		const double now = seconds();
		Engine::current()->frame(std::min(now - before, longest));
		before = now;
		// Presenting a changed frame waits for the display; without a change nothing else limits the frame rate.
		if (const double left = now + pace - seconds(); left > 0) {
			// Waits for the rest of the sixtieth of a second, in whole milliseconds: after 6 ms of
			// work, 10.67 are left and the delay is 10.
			SDL_Delay(static_cast<Uint32>(left * 1000));
		}
	}
	// If the player closed the window, the process has no exit code of its own, and the result is
	// success.
	return process().ended().value_or(EXIT_SUCCESS);
}

void Window::fit()
{
	const SDL_Rect stage = stageOf(state->renderer);
	const Size size{static_cast<double>(stage.w), static_cast<double>(stage.h)};
	// A minimized window can have an empty stage, for which no texture can be made. The test for
	// the screen creates the first texture even if the director already has the right size.
	if (stage.w > 0 && stage.h > 0 && (director().frameSize() != size || !state->screen)) {
		state->screen.reset(
		    SDL_CreateTexture(state->renderer, SDL_PIXELFORMAT_RGB888, SDL_TEXTUREACCESS_STREAMING, stage.w, stage.h));
		state->canvas.resize(size);
		director().setFrameSize(size);
	}
}

void Window::show()
{
	pixman_image_t* const picture = state->canvas.picture().get();
	// Null stands for the whole texture, which is why fit() gives the texture and the canvas the
	// same size.
	SDL_UpdateTexture(state->screen.get(), nullptr, pixman_image_get_data(picture), pixman_image_get_stride(picture));
	const SDL_Rect stage = stageOf(state->renderer);
	// Clears the bars, too, which the copy doesn't cover.
	SDL_RenderClear(state->renderer);
	SDL_RenderCopy(state->renderer, state->screen.get(), nullptr, &stage);
	SDL_RenderPresent(state->renderer);
}

// The input method also needs to know where the edit box is, to open its window next to it.
void Window::followFocus()
{
	const auto* const box = dynamic_cast<const EditBox*>(input().focus());
	// Compares with SDL's state, so that text input is switched when the focus changes and not in
	// each frame.
	if (box && !SDL_IsTextInputActive()) {
		SDL_StartTextInput();
	} else if (!box && SDL_IsTextInputActive()) {
		SDL_StopTextInput();
	}
	if (!box) {
		return;
	}
	const SDL_Rect stage = stageOf(state->window);
	const double scale = stage.h / director().windowSize().height;
	const Rect area = box->worldBounds();
	// The game's y points up and SDL's down, so the upper edge of the box counts. With a stage 720
	// high at y 0 and a game 640 high, the scale is 1.125, and a box at y 100 with height 40
	// starts at 720 - 140 * 1.125 = 562.5, cut to 562.
	const SDL_Rect place{static_cast<int>(stage.x + area.x * scale),
	                     static_cast<int>(stage.y + stage.h - (area.y + area.height) * scale),
	                     static_cast<int>(area.width * scale), static_cast<int>(area.height * scale)};
	if (!SDL_RectEquals(&place, &state->typing)) {
		state->typing = place;
		SDL_SetTextInputRect(&place);
	}
}

Point Window::pointAt(int x, int y) const
{
	const SDL_Rect stage = stageOf(state->window);
	const Size size = director().windowSize();
	// The reverse of the calculation in followFocus(). With a stage 720 high at y 0 and a game 640
	// high, the mouse at y 180 is at 640 * 540 / 720 = 480 in the game.
	return {size.width * (x - stage.x) / stage.w, size.height * (stage.y + stage.h - y) / stage.h};
}

void Window::touch(TouchPhase phase, Point point)
{
	state->touched = phase != TouchPhase::Ended;
	input().touch(phase, point);
}

void Window::turnWheel(const SDL_MouseWheelEvent& wheel)
{
	constexpr double notch = 60;
	int x = 0;
	int y = 0;
	SDL_GetMouseState(&x, &y);
	// The signs are turned round: one notch with preciseY 1 scrolls by -60 in y. Fractions from
	// touchpads are kept.
	input().scroll(pointAt(x, y), Point{-wheel.preciseX, -wheel.preciseY} * notch);
}

void Window::press(const SDL_Keysym& key)
{
	// Handles keys that don't arrive as text. Ordinary characters come with SDL_TEXTINPUT, so
	// typing them here would double them.
	auto* const box = dynamic_cast<EditBox*>(input().focus());
	if (key.sym == SDLK_BACKSPACE) {
		input().erase();
	} else if (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER) {
		input().type("\n");
	} else if (key.sym == SDLK_TAB) {
		EditBox::focusNext((key.mod & KMOD_SHIFT) != 0);
	} else if (key.sym == SDLK_a && (key.mod & KMOD_CTRL) != 0 && box) {
		box->selectAll();
	} else if (key.sym == SDLK_v && (key.mod & KMOD_CTRL) != 0) {
		// SDL hands over memory that the caller must release with SDL_free.
		const std::unique_ptr<char, decltype(&SDL_free)> copied(SDL_GetClipboardText(), SDL_free);
		input().type(copied ? copied.get() : "");
	}
}

void Window::handle(const SDL_Event& event)
{
	switch (event.type) {
	case SDL_QUIT: state->closed = true; break;
	case SDL_WINDOWEVENT:
		// The canvas hasn't changed, so no frame would present it again. Before the first fit()
		// there is no texture to show.
		if (event.window.event == SDL_WINDOWEVENT_EXPOSED && state->screen) {
			show();
		}
		break;
	case SDL_MOUSEBUTTONDOWN:
		// A touch can't begin on the black bars, but one that has begun may move and end there.
		if (event.button.button == SDL_BUTTON_LEFT && isInside(stageOf(state->window), event.button)) {
			touch(TouchPhase::Began, pointAt(event.button.x, event.button.y));
		}
		break;
	case SDL_MOUSEMOTION:
		if (state->touched) {
			touch(TouchPhase::Moved, pointAt(event.motion.x, event.motion.y));
		}
		break;
	case SDL_MOUSEBUTTONUP:
		if (state->touched && event.button.button == SDL_BUTTON_LEFT) {
			touch(TouchPhase::Ended, pointAt(event.button.x, event.button.y));
		}
		break;
	case SDL_MOUSEWHEEL: turnWheel(event.wheel); break;
	case SDL_TEXTINPUT: input().type(event.text.text); break;
	// Text that an input method is still composing; the finished text comes as SDL_TEXTINPUT.
	case SDL_TEXTEDITING: input().compose(event.edit.text); break;
	case SDL_KEYDOWN: press(event.key.keysym); break;
	case SDL_KEYUP:
		// Acts on the release, because a key that is held down repeats its SDL_KEYDOWN.
		if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK) {
			input().releaseKey(Key::Back);
		} else if (event.key.keysym.sym == SDLK_AC_HOME) {
			input().releaseKey(Key::Home);
		}
		break;
	default: break;
	}
}

Studio::Studio(Size pixels) : canvas(std::make_unique<Canvas>(pixels))
{
	director().setFrameSize(pixels);
	director().setCanvas(canvas.get());
}

Studio::~Studio()
{
	// The canvas is a member and still exists here; it is destroyed after this body.
	director().setCanvas(nullptr);
}

void Studio::resize(Size pixels)
{
	canvas->resize(pixels);
	director().setFrameSize(pixels);
}

bool Studio::save(const std::filesystem::path& png)
{
	// Nothing else draws between frames here, so the scene is drawn first to make the picture
	// current.
	director().draw();
	return canvas->save(png);
}

Color Studio::colorAt(Point point)
{
	director().draw();
	return canvas->colorAt(point);
}

} // namespace engine
