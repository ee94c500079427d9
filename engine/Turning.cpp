#include "engine/Turning.h"

#include <pixman.h>

#include <array>
#include <bit>
#include <cstdint>
#include <cstring>

// pixman draws turned pictures, too, but through a path that serves every kind of image and takes several times as
// long. The compiler turns the vector types used here into the vector instructions of the processor.
namespace engine {

namespace {

// Two of the four channels of four pixels, with 16 bits each, so that they can be multiplied by up to 256.
using Channels = std::uint16_t __attribute__((vector_size(16)));
// The same four pixels as two rows.
using Rows = std::uint64_t __attribute__((vector_size(16)));

// The weights of four neighbouring pixels for each position between them, in sixteenths of a pixel.
constexpr std::array<Channels, 256> weights = [] {
	std::array<Channels, 256> all{};
	for (unsigned int position = 0; position < all.size(); ++position) {
		const unsigned int right = position % 16;
		const unsigned int lower = position / 16;
		const auto weight = [](unsigned int across, unsigned int down) {
			return static_cast<std::uint16_t>(across * down);
		};
		const std::uint16_t a = weight(16 - right, 16 - lower);
		const std::uint16_t b = weight(right, 16 - lower);
		const std::uint16_t c = weight(16 - right, lower);
		const std::uint16_t d = weight(right, lower);
		all[position] = Channels{a, a, b, b, c, c, d, d};
	}
	return all;
}();

std::uint64_t rowAt(const std::uint32_t* pixel)
{
	std::uint64_t two;
	std::memcpy(&two, pixel, sizeof two);
	return two;
}

// The weighted mean of a pixel and its neighbours to the right and below.
std::uint32_t mixed(const std::uint32_t* pixel, int stride, const Channels& weight)
{
	const auto all = std::bit_cast<Channels>(Rows{rowAt(pixel), rowAt(pixel + stride)});
	const Channels blueRed = (all & 0xFF) * weight;
	const Channels greenAlpha = (all >> 8) * weight;
	const Channels columns = __builtin_shufflevector(blueRed, greenAlpha, 0, 1, 2, 3, 8, 9, 10, 11) +
	                         __builtin_shufflevector(blueRed, greenAlpha, 4, 5, 6, 7, 12, 13, 14, 15);
	const Channels sums = columns + __builtin_shufflevector(columns, columns, 2, 3, 0, 1, 6, 7, 4, 5);
	const auto halves = std::bit_cast<Rows>(sums);
	return (static_cast<std::uint32_t>(halves[0]) >> 8 & 0x00FF00FF) |
	       (static_cast<std::uint32_t>(halves[1]) & 0xFF00FF00);
}

// All channels multiplied by strength / 256.
std::uint32_t weakened(std::uint32_t pixel, std::uint32_t strength)
{
	return ((pixel & 0x00FF00FF) * strength >> 8 & 0x00FF00FF) | ((pixel >> 8 & 0x00FF00FF) * strength & 0xFF00FF00);
}

// Positions in the picture are fixed-point numbers.
constexpr std::int64_t one = 1 << 16;

std::int64_t fixed(double exact)
{
	constexpr double farOutside = 1e9;
	return std::llround(std::clamp(exact, -farOutside, farOutside) * one);
}

// The columns of a row that the picture covers.
struct Span {
	std::int64_t first;
	std::int64_t end;

	// Drops the columns in which start + column * step is negative or not less than the limit.
	void narrow(std::int64_t start, std::int64_t step, std::int64_t limit)
	{
		if (step < 0) {
			narrow(limit - 1 - start, -step, limit);
		} else if (step > 0) {
			const auto roundedUp = [step](std::int64_t way) { return way > 0 ? (way + step - 1) / step : way / step; };
			first = std::max(first, roundedUp(-start));
			end = std::min(end, roundedUp(limit - start));
		} else if (start < 0 || start >= limit) {
			end = first;
		}
	}
};

} // namespace

void drawTurned(const Pixels& target, Box part, const Pixels& picture, const Transform& place, double opacity)
{
	const Transform back = place.inverse();
	const std::int64_t stepX = fixed(back.a);
	const std::int64_t stepY = fixed(back.b);
	const auto strength = static_cast<std::uint32_t>(std::lround(opacity * 256 / 255));
	const auto strideOf = [](const Pixels& pixels) { return pixman_image_get_stride(pixels.get()) / 4; };
	const int stride = strideOf(picture);
	// Reading the transparent border around the picture smooths its edges.
	const std::uint32_t* const border = pixman_image_get_data(picture.get()) - stride - 1;
	for (int row = part.top; row < part.bottom; ++row) {
		std::uint32_t* const line =
		    pixman_image_get_data(target.get()) + static_cast<std::ptrdiff_t>(row) * strideOf(target) + part.left;
		// The upper left of the four pixels to mix for the first column, counted from the border.
		const Point start = back * Point{part.left + 0.5, row + 0.5} + Point{0.5, 0.5};
		const std::int64_t startX = fixed(start.x);
		const std::int64_t startY = fixed(start.y);
		Span span{0, part.width()};
		span.narrow(startX, stepX, (widthOf(picture) + 1) * one);
		span.narrow(startY, stepY, (heightOf(picture) + 1) * one);
		for (std::int64_t column = span.first; column < span.end; ++column) {
			const std::int64_t x = startX + column * stepX;
			const std::int64_t y = startY + column * stepY;
			const Channels& weight = weights[(y >> 8 & 0xF0) | (x >> 12 & 0x0F)];
			std::uint32_t color = mixed(border + (y >> 16) * stride + (x >> 16), stride, weight);
			if (strength < 256) {
				color = weakened(color, strength);
			}
			const std::uint32_t alpha = color >> 24;
			line[column] = alpha == 255 ? color : color + weakened(line[column], 256 - alpha);
		}
	}
}

} // namespace engine
