/*
 * Creates the images that the engine draws with and computes with boxes of whole pixels. Images
 * are reference-counted pixman images that free their memory with the last owner. Boxes exclude
 * their right and bottom edges, and a box whose edges meet or cross counts as empty, which lets
 * the methods pass on such results without a special case.
 */
#include "engine/Pixels.h"

#include <pixman.h>

#include <cstdint>
#include <cstdlib>
#include <iterator>

namespace engine {

namespace {

// Larger than any screen, and small enough to compute with whole numbers.
constexpr int longest = 1 << 15;

bool exists(int width, int height)
{
	return width > 0 && height > 0 && width <= longest && height <= longest;
}

Pixels owned(pixman_image_t* image)
{
	return image ? Pixels(image, pixman_image_unref) : nullptr;
}

// Limits coordinates to the range of int; far outside of the screen their exact value doesn't matter.
int pixel(double exact)
{
	return static_cast<int>(std::clamp(exact, -1e6, 1e6));
}

} // namespace

Pixels makePicture(int width, int height)
{
	const std::size_t stride = static_cast<std::size_t>(width) + 2;
	// A picture of 10 by 5 gets rows of 12 pixels and 7 rows. Its first pixel is at index 13, one
	// row down and one pixel in, and calloc makes the border transparent.
	void* const memory = exists(width, height) ? std::calloc(stride * (height + 2), sizeof(std::uint32_t)) : nullptr;
	if (!memory) {
		return nullptr;
	}
	Pixels picture =
	    owned(pixman_image_create_bits(PIXMAN_a8r8g8b8, width, height, static_cast<std::uint32_t*>(memory) + stride + 1,
	                                   static_cast<int>(stride * sizeof(std::uint32_t))));
	// Pixman doesn't free memory that it was given, so the whole block is freed here, from its
	// real beginning.
	pixman_image_set_destroy_function(
	    picture.get(), [](pixman_image_t*, void* pixels) { std::free(pixels); }, memory);
	return picture;
}

Pixels makeMask(int width, int height)
{
	// Without memory from the caller, pixman allocates and clears the mask, and frees it itself.
	return exists(width, height) ? owned(pixman_image_create_bits(PIXMAN_a8, width, height, nullptr, 0)) : nullptr;
}

int widthOf(const Pixels& pixels)
{
	return pixman_image_get_width(pixels.get());
}

int heightOf(const Pixels& pixels)
{
	return pixman_image_get_height(pixels.get());
}

Box Box::around(Rect area)
{
	return {pixel(std::floor(area.x)), pixel(std::floor(area.y)), pixel(std::ceil(area.x + area.width)),
	        pixel(std::ceil(area.y + area.height))};
}

Box Box::nearest(Rect area)
{
	const int left = pixel(std::round(area.x));
	const int top = pixel(std::round(area.y));
	const auto end = [](int start, double exact, double length) {
		// Rounding the end itself and not the length lets neighbours meet: from 1.4 with a length
		// of 1.2, the box ends at 3, where a neighbour at 2.6 begins. A length of 0 stays empty.
		return length > 0 ? std::max(start + 1, pixel(std::round(exact + length))) : start;
	};
	return {left, top, end(left, area.x, area.width), end(top, area.y, area.height)};
}

Box Box::both(Box other) const
{
	// Boxes that don't overlap give crossed edges, which isEmpty() recognizes.
	return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
	        std::min(bottom, other.bottom)};
}

Box Box::joined(Box other) const
{
	return isEmpty()         ? other
	       : other.isEmpty() ? *this
	                         : Box{std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
	                               std::max(bottom, other.bottom)};
}

std::array<Box, 4> Box::without(Box hole) const
{
	const Box common = both(hole);
	// If the hole misses the box, an empty gap in the corner makes the first three parts empty and
	// the last one the whole box.
	const Box gap = common.isEmpty() ? Box{left, top, left, top} : common;
	return {{{left, top, right, gap.top},
	         {left, gap.top, gap.left, gap.bottom},
	         {gap.right, gap.top, right, gap.bottom},
	         {left, gap.bottom, right, bottom}}};
}

Box visiblePart(const Pixels& picture)
{
	Box visible;
	const std::uint32_t* row = pixman_image_get_data(picture.get());
	for (int y = 0; y < heightOf(picture); ++y, row += pixman_image_get_stride(picture.get()) / 4) {
		const std::uint32_t* const end = row + widthOf(picture);
		const std::uint32_t* const first = std::find_if(row, end, [](std::uint32_t pixel) { return pixel != 0; });
		if (first != end) {
			// Searching backwards finds at least the first visible pixel again. The base of the
			// result lies one past the last visible pixel, as the right edge of a box needs.
			const auto last = std::find_if(std::reverse_iterator(end), std::reverse_iterator(first),
			                               [](std::uint32_t pixel) { return pixel != 0; });
			visible = visible.joined({static_cast<int>(first - row), y, static_cast<int>(last.base() - row), y + 1});
		}
	}
	return visible;
}

} // namespace engine
