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

// Eight channels of pixels with 16 bits each, so that they can be multiplied by up to 256.
using Channels = std::uint16_t __attribute__((vector_size(16)));
// The same as four pairs: either blue and red, or green and alpha.
using Pairs = std::uint32_t __attribute__((vector_size(16)));
// Two rows of two pixels.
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

// Weighs the channels of a pixel and its neighbours to the right and below. The weighted mean is the sum of the first
// and the second half.
Pairs mixed(const std::uint32_t* pixel, int stride, const Channels& weight)
{
	const auto all = std::bit_cast<Channels>(Rows{rowAt(pixel), rowAt(pixel + stride)});
	const auto blueRed = std::bit_cast<Pairs>((all & 0xFF) * weight);
	const auto greenAlpha = std::bit_cast<Pairs>((all >> 8) * weight);
	return __builtin_shufflevector(blueRed, greenAlpha, 0, 4, 1, 5) +
	       __builtin_shufflevector(blueRed, greenAlpha, 2, 6, 3, 7);
}

// Adds up the halves of two mixed pixels and draws the pixels over the target, or only the first one. Two at once fill
// a vector.
template <int count>
void blend(std::uint32_t* target, Pairs first, Pairs second, std::uint16_t strength)
{
	const Pairs sums =
	    __builtin_shufflevector(first, second, 0, 1, 4, 5) + __builtin_shufflevector(first, second, 2, 3, 6, 7);
	const Channels color = (std::bit_cast<Channels>(sums) >> 8) * strength >> 8;
	const Channels alpha = __builtin_shufflevector(color, color, 3, 3, 3, 3, 7, 7, 7, 7);
	std::uint64_t pixels = 0;
	std::memcpy(&pixels, target, count * sizeof *target);
	const auto old = std::bit_cast<Channels>(Rows{pixels, 0});
	const auto behind = std::bit_cast<Channels>(
	    __builtin_shufflevector(std::bit_cast<Pairs>(old & 0xFF), std::bit_cast<Pairs>(old >> 8), 0, 4, 1, 5));
	const Channels result = color + (behind * (256 - alpha) >> 8);
	const auto blueRed = std::bit_cast<Pairs>(result);
	const auto greenAlpha = std::bit_cast<Pairs>(result << 8);
	const auto both = std::bit_cast<Rows>(__builtin_shufflevector(blueRed, blueRed, 0, 2, 0, 2) |
	                                      __builtin_shufflevector(greenAlpha, greenAlpha, 1, 3, 1, 3));
	pixels = both[0];
	std::memcpy(target, &pixels, count * sizeof *target);
}

// Positions in the picture are fixed-point numbers.
constexpr std::int64_t one = 1 << 16;

std::int64_t fixed(double exact)
{
	constexpr double farOutside = 1e9;
	const double scaled = std::clamp(exact, -farOutside, farOutside) * one;
	// The same as std::llround, which is too slow to be called for each row.
	const auto whole = static_cast<std::int64_t>(scaled);
	const double rest = scaled - static_cast<double>(whole);
	return whole + (rest >= 0.5) - (rest <= -0.5);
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
			if (start + first * step < 0) {
				first = roundedUp(-start);
			}
			if (start + (end - 1) * step >= limit) {
				end = roundedUp(limit - start);
			}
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
	const auto strength = static_cast<std::uint16_t>(std::lround(opacity * 256 / 255));
	const auto strideOf = [](const Pixels& pixels) { return pixman_image_get_stride(pixels.get()) / 4; };
	const int stride = strideOf(picture);
	// Reading the transparent border around the picture smooths its edges.
	const std::uint32_t* const border = pixman_image_get_data(picture.get()) - stride - 1;
	std::uint32_t* const targetPixels = pixman_image_get_data(target.get());
	const std::ptrdiff_t targetStride = strideOf(target);
	for (int row = part.top; row < part.bottom; ++row) {
		std::uint32_t* const line = targetPixels + row * targetStride + part.left;
		// The upper left of the four pixels to mix for the first column, counted from the border.
		const Point start = back * Point{part.left + 0.5, row + 0.5} + Point{0.5, 0.5};
		const std::int64_t startX = fixed(start.x);
		const std::int64_t startY = fixed(start.y);
		Span span{0, part.width()};
		span.narrow(startX, stepX, (widthOf(picture) + 1) * one);
		span.narrow(startY, stepY, (heightOf(picture) + 1) * one);
		const auto mixedAt = [&](std::int64_t column) {
			const std::int64_t x = startX + column * stepX;
			const std::int64_t y = startY + column * stepY;
			return mixed(border + (y >> 16) * stride + (x >> 16), stride, weights[(y >> 8 & 0xF0) | (x >> 12 & 0x0F)]);
		};
		std::int64_t column = span.first;
		for (; column + 1 < span.end; column += 2) {
			blend<2>(line + column, mixedAt(column), mixedAt(column + 1), strength);
		}
		if (column < span.end) {
			const Pairs last = mixedAt(column);
			blend<1>(line + column, last, last, strength);
		}
	}
}

} // namespace engine
