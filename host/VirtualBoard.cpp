/*
 * Turns touches into a direction of at most length 1 and draws the knob where it points.
 */
#include "host/VirtualBoard.h"

#include "engine/Canvas.h"
#include "engine/Palette.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr double radius = 70;
constexpr double knob = 30;

Rect around(Point middle, double size)
{
	return {middle.x - size, middle.y - size, 2 * size, 2 * size};
}

} // namespace

VirtualBoard::VirtualBoard()
{
	setContentSize({2 * radius, 2 * radius});
}

void VirtualBoard::touch(TouchPhase phase, Point point)
{
	held = phase == TouchPhase::Began || phase == TouchPhase::Moved;
	const Point way = held ? (point - Point{radius, radius}) * (1 / radius) : Point();
	// Only pushes beyond the rim are shortened: (1, 1) becomes about (0.71, 0.71), but (0.5, 0)
	// stays.
	stick = way * (1 / std::max(1.0, std::hypot(way.x, way.y)));
}

void VirtualBoard::draw(Canvas& canvas) const
{
	const Point middle{radius, radius};
	canvas.fill(around(middle, radius), palette::ink, 110, radius);
	canvas.frame(around(middle, radius), palette::bronze, 3, radius);
	// The knob moves at most 70 - 30 = 40 points, so it stays inside the ring.
	canvas.fill(around(middle + stick * (radius - knob), knob), palette::gold, held ? 255 : 190, knob);
}
