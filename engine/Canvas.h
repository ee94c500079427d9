#pragma once

#include "engine/Geometry.h"
#include "engine/Pixels.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <string_view>

namespace engine {

class Node;
class Picture;

struct TextStyle {
	double size = 24;
	Color color;
	enum class Align { Left, Centre, Right } align = Align::Left;
	// Around the letters, so that they stand out from whatever lies behind them.
	double outline = 0;
	Color outlineColor{0, 0, 0};
	double shadow = 0;
	Color shadowColor{0, 0, 0};
};

// Where nodes draw themselves: in their own coordinates, with the opacity of all that they belong to, and inside the
// lists around them.
//
// What is drawn is written down first. Only where it differs from the last time is the picture painted anew, so that a
// screen on which nothing moves costs next to nothing.
class Canvas {
public:
	explicit Canvas(Size pixels);
	~Canvas();

	void resize(Size pixels);
	// Called whenever there is a new picture.
	void onChange(std::function<void()> call);

	// One frame. The window's size is in design points; it fills the picture.
	void begin(Size window);
	// With everything below it. What has a global z above 0 comes last.
	void draw(const Node& root);
	void end();

	void fill(Rect area, Color color, double opacity = 255, double radius = 0);
	void frame(Rect area, Color color, double width, double radius = 0);
	void line(Point from, Point to, Color color, double width);
	// Stretched over the area, or only the share of it that the second rectangle names: from 0 to 1, counted from the
	// upper left corner.
	void draw(const Picture& picture, Rect area, Color tint = {}, Rect share = {0, 0, 1, 1});
	// One line, in the middle of the box's height. A font that runs too wide for the box becomes smaller.
	void draw(std::string_view text, const TextStyle& style, Rect box);

	// What is seen now.
	const Pixels& picture() const;
	Color colorAt(Point point) const;
	// As a PNG file.
	bool save(const std::filesystem::path& file) const;

private:
	struct State;

	void drawTree(const Node& node);

	std::unique_ptr<State> state;
};

} // namespace engine
