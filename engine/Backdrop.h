#pragma once

#include "engine/Painter.h"
#include "engine/Pixels.h"

#include <cstddef>
#include <span>
#include <vector>

namespace engine {

// Divides a picture into tiles with a value for each.
template <class Value>
class Tiles {
public:
	explicit Tiles(Box whole) : columns(whole.right / side + 1), values(columns * (whole.bottom / side + 1)) {}

	// Calls the function with the value of each tile that the area touches, with the part of the area that lies in the
	// tile, and with the place of the tile.
	template <class Call>
	void visit(Box area, Call call)
	{
		for (int row = area.top / side; row * side < area.bottom; ++row) {
			for (int column = area.left / side; column * side < area.right; ++column) {
				const Box place{column * side, row * side, (column + 1) * side, (row + 1) * side};
				call(values[row * columns + column], area.both(place), place);
			}
		}
	}

	const std::vector<Value>& all() const { return values; }

private:
	static constexpr int side = 256;

	int columns;
	std::vector<Value> values;
};

// Paints frames in which something moves in front of other things that stand still, such as a light that turns above a
// full screen. Those behind it are painted once, into a picture of their own, which is copied from then on. Each tile
// has its own, so that a small movement somewhere doesn't spoil everything.
class Backdrop {
public:
	explicit Backdrop(Box whole) : whole(whole), tiles(whole) {}

	// Paints the area of a frame, which has changed since the last frame.
	void paint(const Pixels& target, std::span<const Mark> frame, std::span<const Mark> lastFrame, Box area,
	           Painter& painter);

private:
	struct Tile {
		std::size_t depth = 0;  // how many of the first marks stand still
		Box painted;            // where the picture shows them
		std::size_t shown = 0;  // how many of them it shows there
		std::size_t steady = 0; // the smallest number of unchanged marks in the last frames
		int frames = 0;         // how many these are
	};

	static void follow(Tile& tile, std::size_t unchanged);
	void paintStill(Tile& tile, MarkList still, Box area, Painter& painter);

	Box whole;
	Pixels picture;
	Tiles<Tile> tiles;
};

} // namespace engine
