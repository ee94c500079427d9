#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

// Design points with the origin at the lower left and y up; angles in degrees, clockwise.
namespace engine {

struct Point {
	double x = 0;
	double y = 0;

	Point operator+(Point other) const { return {x + other.x, y + other.y}; }
	Point operator-(Point other) const { return {x - other.x, y - other.y}; }
	Point operator*(double factor) const { return {x * factor, y * factor}; }
	bool operator==(const Point&) const = default;
};

struct Size {
	double width = 0;
	double height = 0;

	bool operator==(const Size&) const = default;
};

struct Rect {
	double x = 0;
	double y = 0;
	double width = 0;
	double height = 0;

	bool contains(Point point) const
	{
		return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
	}
	Point centre() const { return {x + width / 2, y + height / 2}; }
	bool operator==(const Rect&) const = default;
};

// Distances from the edges of a rectangle.
struct Margins {
	double left = 0;
	double bottom = 0;
	double right = 0;
	double top = 0;

	Rect around(Rect area) const
	{
		return {area.x - left, area.y - bottom, area.width + left + right, area.height + bottom + top};
	}
};

struct Color {
	int red = 255;
	int green = 255;
	int blue = 255;

	// As seen through glass of another colour.
	Color through(Color glass) const
	{
		return {red * glass.red / 255, green * glass.green / 255, blue * glass.blue / 255};
	}
	bool operator==(const Color&) const = default;
};

// Moves, turns and scales points.
struct Transform {
	double a = 1, b = 0, c = 0, d = 1;
	Point move;

	static Transform of(Point position, double rotation, double scaleX, double scaleY)
	{
		// The sine of a whole turn is not exactly 0, but pictures that are not turned are painted faster and sharper.
		const double angle = -std::remainder(rotation, 360) * std::numbers::pi / 180;
		const double cosine = std::cos(angle);
		const double sine = std::sin(angle);
		return {cosine * scaleX, sine * scaleX, -sine * scaleY, cosine * scaleY, position};
	}

	Point operator*(Point point) const
	{
		return {a * point.x + c * point.y + move.x, b * point.x + d * point.y + move.y};
	}

	// First the inner one, then this one.
	Transform operator*(const Transform& inner) const
	{
		return {a * inner.a + c * inner.b, b * inner.a + d * inner.b, a * inner.c + c * inner.d,
		        b * inner.c + d * inner.d, *this * inner.move};
	}

	// Nothing can be found in what is scaled to nothing: its inverse moves every point far outside.
	Transform inverse() const
	{
		const double determinant = a * d - b * c;
		if (determinant == 0) {
			return {0, 0, 0, 0, {-1e9, -1e9}};
		}
		const Transform turned{d / determinant, -b / determinant, -c / determinant, a / determinant, {}};
		return {turned.a, turned.b, turned.c, turned.d, turned * (move * -1)};
	}

	// The smallest upright rectangle around the transformed one.
	Rect bounds(Rect rect) const
	{
		const Point corners[] = {*this * Point{rect.x, rect.y}, *this * Point{rect.x + rect.width, rect.y},
		                         *this * Point{rect.x, rect.y + rect.height},
		                         *this * Point{rect.x + rect.width, rect.y + rect.height}};
		Point low = corners[0];
		Point high = corners[0];
		for (const Point corner : corners) {
			low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
			high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
		}
		return {low.x, low.y, high.x - low.x, high.y - low.y};
	}

	bool operator==(const Transform&) const = default;
};

} // namespace engine
