#pragma once

#include "engine/Geometry.h"

#include <array>
#include <memory>

typedef union pixman_image pixman_image_t;

namespace engine {

// An image in memory: colours premultiplied with their opacity or, for a mask, only how much of each pixel is covered.
using Pixels = std::shared_ptr<pixman_image_t>;

// New images are empty; null is returned for impossible sizes. In memory, a picture is surrounded by a transparent
// border of one pixel, so that edges can be smoothed without a special case.
Pixels makePicture(int width, int height);
Pixels makeMask(int width, int height);

int widthOf(const Pixels& pixels);
int heightOf(const Pixels& pixels);

// An area in pixels, counted from the upper left corner.
struct Box {
	int left = 0;
	int top = 0;
	int right = 0;
	int bottom = 0;

	// The smallest box that contains the area.
	static Box around(Rect area);
	// Rounds the edges to whole pixels, so that neighbours share an edge, but keeps at least one pixel.
	static Box nearest(Rect area);

	int width() const { return right - left; }
	int height() const { return bottom - top; }
	bool isEmpty() const { return width() <= 0 || height() <= 0; }
	// The intersection.
	Box both(Box other) const;
	// The smallest box that contains both.
	Box joined(Box other) const;
	// The parts outside the hole; some of them may be empty.
	std::array<Box, 4> without(Box hole) const;
	bool operator==(const Box&) const = default;
};

// The part of a picture in which something is visible.
Box visiblePart(const Pixels& picture);

} // namespace engine
