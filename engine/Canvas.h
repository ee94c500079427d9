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
	// Width of the outline that sets the letters off from any background; 0 is none.
	double outline = 0;
	Color outlineColor{0, 0, 0};
	double shadow = 0; // 0 is none
	Color shadowColor{0, 0, 0};
};

// Nodes draw themselves here, in their own coordinates. The canvas applies the opacity of their ancestors and clips
// them to the lists that contain them.
//
// Each frame is recorded first and compared with the one before. Only the parts that differ are painted again, so that
// a screen on which nothing moves costs next to nothing. Where something moves, what stands still behind it is not
// painted again either.
class Canvas {
public:
	explicit Canvas(Size pixels);
	~Canvas();

	void resize(Size pixels);
	// Called after every frame that changed the picture.
	void onChange(std::function<void()> call);

	// Starts a frame. The window's size is in design points; it fills the picture.
	void begin(Size window);
	// Draws a tree of nodes. Nodes with a higher global z are drawn above all others.
	void draw(const Node& root);
	void end();

	// Makes what the node draws after this call more transparent. 1 is the node's own opacity.
	void setOpacity(double share);
	// What can be seen, in the coordinates of the node that is being drawn: long texts and lists draw only that.
	Rect visibleArea() const;
	void fill(Rect area, Color color, double opacity = 255, double radius = 0);
	void frame(Rect area, Color color, double width, double radius = 0);
	void line(Point from, Point to, Color color, double width);
	// Stretches the picture over the area, or only a share of the picture, which is given from 0 to 1, counted from the
	// upper left corner.
	void draw(const Picture& picture, Rect area, Color tint = {}, Rect share = {0, 0, 1, 1});
	// Draws a part of something that moves: the place leads from the part's coordinates to those of the node.
	void draw(const Picture& picture, const Transform& place, Rect area, Color tint = {});
	// Draws one line, vertically centred in the box. Letters that run wider than the box are made smaller.
	void draw(std::string_view text, const TextStyle& style, Rect box);
	// How wide that line is if it has enough room.
	double lengthOf(std::string_view text, const TextStyle& style) const;

	// The last finished frame.
	const Pixels& picture() const;
	Color colorAt(Point point) const;
	// Writes a PNG file; logs it and returns false on failure.
	bool save(const std::filesystem::path& file) const;

private:
	struct State;

	void drawTree(const Node& node);

	std::unique_ptr<State> state;
};

} // namespace engine
