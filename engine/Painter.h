#pragma once

#include "engine/Pixels.h"
#include "engine/Recent.h"

#include <span>
#include <utility>

typedef struct pixman_color pixman_color_t;

namespace engine {

// An element of a frame: a board (a filled or framed rectangle), a line of letters or a picture.
struct Mark {
	enum class Kind { Board, Letters, Picture } kind;
	Pixels pixels; // null for a board
	int width;
	int height;
	Color color;
	double opacity;
	int radius = 0; // of a board's corners
	int rim = 0;    // line width of a framed board; 0 if it is filled
	bool isOpaque = false;
	Transform place; // from its own pixels to those of the target
	Box bounds;      // the visible part
	Box hole;        // excluded from it
	int level = 0;   // global z

	bool isMovedOnly() const { return place.a == 1 && place.b == 0 && place.c == 0 && place.d == 1; }
	// Whether it hides everything behind it in this area.
	bool covers(Box area) const;
	bool operator==(const Mark&) const = default;
};

using MarkList = std::span<const Mark* const>;

// Paints marks into a picture, one after the other.
class Painter {
public:
	// Paints the part of the marks that lies within the area. Where there are none, it becomes black.
	void paint(const Pixels& target, MarkList marks, Box area);
	// Paints the part of the mark that lies within the area over what is there.
	void paint(const Pixels& target, const Mark& mark, Box area);

private:
	void paintPart(const Pixels& target, const Mark& mark, Box part);
	void board(const Pixels& target, const Mark& mark, Box box, const pixman_color_t& color);

	// Masks with the four corners of a board side by side, by radius and rim.
	Recent<std::pair<int, int>, Pixels> corners{100};
};

} // namespace engine
