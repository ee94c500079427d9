#pragma once

#include "engine/Geometry.h"

#include <memory>
#include <string_view>

struct SDL_Renderer;

namespace engine {

class Node;
class Picture;

struct TextStyle {
	double size = 24;
	Color color;
	enum class Align { Left, Centre, Right } align = Align::Left;
	bool wraps = false;
	// Around the letters, so that they stand out from any background.
	double outline = 0;
	Color outlineColor{0, 0, 0};
	double shadow = 0;
	Color shadowColor{0, 0, 0};
};

// Where nodes draw themselves: in their own coordinates, with the opacity of all that they stand on, and inside the
// window of the lists around them.
class Canvas {
public:
	explicit Canvas(SDL_Renderer* renderer);
	~Canvas();

	// The window's size in design points; it fills the renderer's target.
	void begin(Size window);
	void end();
	// With everything below it. What has a global z comes last, above all the rest.
	void draw(const Node& root);

	void fill(Rect area, Color color, double opacity = 255, double radius = 0);
	void frame(Rect area, Color color, double width, double radius = 0);
	void line(Point from, Point to, Color color, double width);
	// Stretched over the area, or only the share of it that the second rectangle names, from 0 to 1.
	void draw(const Picture& picture, Rect area, Color tint = {}, Rect share = {0, 0, 1, 1});
	// One line, in the middle of the box's height. One that is too long is squeezed into the box.
	void draw(std::string_view text, const TextStyle& style, Rect box);

private:
	struct State;

	void drawTree(const Node& node);
	void drawChildren(const Node& node, bool behind);

	std::unique_ptr<State> state;
};

} // namespace engine
