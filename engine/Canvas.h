#pragma once

#include "engine/Geometry.h"

#include <memory>
#include <string>
#include <string_view>

struct SDL_Renderer;

namespace engine {

class Node;
struct Picture;

struct TextStyle {
	double size = 24;
	Color color;
	// Left, centred or right; within the box that the text is given.
	enum class Align { Left, Centre, Right } align = Align::Left;
	bool wraps = false;
	double outline = 0;
	Color outlineColor{0, 0, 0};
	double shadow = 0;
	Color shadowColor{0, 0, 0};
};

// Where nodes draw themselves. Everything is drawn in the coordinates of the node that is being drawn, with its
// opacity and inside the window of the lists around it.
class Canvas {
public:
	explicit Canvas(SDL_Renderer* renderer);
	~Canvas();

	// The window's size in design points; it fills the renderer's target.
	void begin(Size window);
	void end();
	void draw(const Node& node);
	void draw(std::string_view text, const TextStyle& style, Rect box);
	void draw(const Picture& picture, Rect area, Color tint = {});
	void fill(Rect area, Color color, double opacity = 255);
	void frame(Rect area, Color color, double width);
	void line(Point from, Point to, Color color, double width);

private:
	struct State;
	std::unique_ptr<State> state;
};

} // namespace engine
