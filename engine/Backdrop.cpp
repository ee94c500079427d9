/*
 * For each tile, compares the marks of this frame with those of the last one and keeps count of
 * how many at the back stay the same. Once that number has settled, those marks are painted into a
 * shared picture, which is copied to the target before the moving marks are painted over it. Tiles
 * where this gains nothing are painted directly.
 */
#include "engine/Backdrop.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace engine {

namespace {

// The pointers refer to the frame and keep its order, from back to front.
std::vector<const Mark*> marksIn(Box place, std::span<const Mark> frame)
{
	std::vector<const Mark*> marks;
	for (const Mark& mark : frame) {
		if (!mark.bounds.both(place).isEmpty()) {
			marks.push_back(&mark);
		}
	}
	return marks;
}

// Counts equal marks from the back up to the first difference: A B C after A B D gives 2.
std::size_t countUnchanged(MarkList marks, MarkList before)
{
	const auto isSame = [](const Mark* mark, const Mark* old) { return *mark == *old; };
	return static_cast<std::size_t>(std::ranges::mismatch(marks, before, isSame).in1 - marks.begin());
}

} // namespace

// The depth drops to 0 as soon as a still mark changes, but rises only after six frames, to the
// smallest count among them. Counts of 5, 5, 4, 5, 5, 5 give a depth of 4.
void Backdrop::follow(Tile& tile, std::size_t unchanged)
{
	constexpr int patience = 6;
	if (unchanged < tile.depth) {
		tile = {};
	}
	tile.steady = tile.frames == 0 ? unchanged : std::min(tile.steady, unchanged);
	if (++tile.frames == patience) {
		tile.frames = 0;
		tile.depth = std::max(tile.depth, tile.steady);
	}
}

// Paints only what the picture doesn't show yet.
void Backdrop::paintStill(Tile& tile, MarkList still, Box area, Painter& painter)
{
	if (!picture) {
		picture = makePicture(whole.right, whole.bottom);
	}
	// Outside the painted box the picture holds nothing usable, so the box grows and all still
	// marks are painted there again. Otherwise only marks added since the last time are missing.
	if (tile.painted.both(area) != area) {
		tile.painted = tile.painted.joined(area);
		painter.paint(picture, still, tile.painted);
	} else {
		for (const Mark* const mark : still.subspan(tile.shown)) {
			painter.paint(picture, *mark, tile.painted);
		}
	}
	tile.shown = still.size();
}

void Backdrop::paint(const Pixels& target, std::span<const Mark> frame, std::span<const Mark> lastFrame, Box area,
                     Painter& painter)
{
	tiles.visit(area, [&](Tile& tile, Box part, Box place) {
		const std::vector<const Mark*> marks = marksIn(place, frame);
		const std::vector<const Mark*> lastMarks = marksIn(place, lastFrame);
		const std::size_t unchanged = countUnchanged(marks, lastMarks);
		follow(tile, unchanged);
		const auto paintFrom = [&](std::size_t first) {
			for (const Mark* const mark : MarkList(marks).subspan(first)) {
				painter.paint(target, *mark, part);
			}
		};
		// All marks of the last frame are still there, so the target already shows them and only
		// the new ones in front are painted.
		if (unchanged > 0 && unchanged == lastMarks.size()) {
			// Something has appeared in front of everything else, such as a dialog.
			paintFrom(unchanged);
			return;
		}
		// follow() has kept the depth no greater than `unchanged`, so there are enough marks.
		const MarkList still = MarkList(marks).first(tile.depth);
		// A moving mark that covers the whole part would hide the copied picture.
		const auto covers = [part](const Mark* mark) { return mark->covers(part); };
		// Copying a single one would be no faster than painting it.
		if (still.size() < 2 || std::ranges::any_of(MarkList(marks).subspan(tile.depth), covers)) {
			painter.paint(target, marks, part);
			return;
		}
		paintStill(tile, still, part, painter);
		painter.paint(target,
		              {.kind = Mark::Kind::Picture,
		               .pixels = picture,
		               .width = whole.right,
		               .height = whole.bottom,
		               .opacity = 255,
		               .isOpaque = true,
		               .bounds = whole},
		              part);
		paintFrom(tile.depth);
	});
}

} // namespace engine
