/*
 * Paints marks with pixman into one area of a target. It looks from the front for a mark that
 * hides the whole area and starts there, or with black if there is none, then paints towards the
 * front. Each mark is cut to its bounds and split around its hole, and `paintPart` chooses how to
 * draw each piece by the mark's kind and whether it is only moved. The clip region set for one
 * piece stays on the target until the next piece replaces it.
 */
#include "engine/Painter.h"

#include "engine/Turning.h"

#include <pixman.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <iterator>
#include <ranges>

namespace engine {

namespace {

pixman_color_t shade(Color color, double opacity)
{
	// pixman expects 16-bit channels already multiplied by the opacity: 255 * 257 is 65535. At
	// half opacity, 127.5, the factor is 128.5, and a channel of 255 becomes 32767.
	const double strength = std::clamp(opacity, 0.0, 255.0) / 255 * 257;
	const auto channel = [strength](int value) {
		return static_cast<std::uint16_t>(std::clamp(value, 0, 255) * strength);
	};
	return {channel(color.red), channel(color.green), channel(color.blue), channel(255)};
}

Pixels solid(const pixman_color_t& color)
{
	return {pixman_image_create_solid_fill(&color), pixman_image_unref};
}

void clip(const Pixels& target, Box part)
{
	pixman_region32_t region;
	pixman_region32_init_rect(&region, part.left, part.top, part.width(), part.height());
	pixman_image_set_clip_region32(target.get(), &region);
	pixman_region32_fini(&region);
}

// Draws a picture, or the mark's colour through a mask.
void compose(const Pixels& target, const Mark& mark, const Pixels& image, Box part, int x, int y)
{
	const bool isPicture = mark.kind == Mark::Kind::Picture;
	// For a picture, only the opacity of this colour counts, as a mask, and at full opacity none
	// is needed. For other marks the roles are swapped: the colour is the source and the image is
	// the mask.
	const Pixels color = isPicture && mark.opacity == 255 ? nullptr : solid(shade(mark.color, mark.opacity));
	// Copying is faster than blending.
	const pixman_op_t operation = isPicture && !color && mark.isOpaque ? PIXMAN_OP_SRC : PIXMAN_OP_OVER;
	pixman_image_composite32(operation, isPicture ? image.get() : color.get(), isPicture ? color.get() : image.get(),
	                         target.get(), x, y, x, y, part.left, part.top, part.width(), part.height());
}

// Draws a mask that is turned or stretched.
void stretch(const Pixels& target, const Mark& mark, const Pixels& mask, Box part)
{
	// pixman asks where each target pixel lies in the mask, hence the inverse.
	const Transform back = mark.place.inverse();
	const pixman_f_transform_t exact{{{back.a, back.c, back.move.x}, {back.b, back.d, back.move.y}, {0, 0, 1}}};
	pixman_transform_t transform;
	if (pixman_transform_from_pixman_f_transform(&transform, &exact)) {
		pixman_image_set_transform(mask.get(), &transform);
		pixman_image_set_filter(mask.get(), PIXMAN_FILTER_BILINEAR, nullptr, 0);
		compose(target, mark, mask, part, part.left, part.top);
		// The mask may belong to the mark and be drawn again, so the transform must not stay on
		// it.
		pixman_image_set_transform(mask.get(), nullptr);
	}
}

Pixels makeCorners(int edge, int round, int rim)
{
	Pixels mask = makeMask(2 * edge, 2 * edge);
	auto* row = reinterpret_cast<std::uint8_t*>(pixman_image_get_data(mask.get()));
	for (int y = 0; y < 2 * edge; ++y, row += pixman_image_get_stride(mask.get())) {
		for (int x = 0; x < 2 * edge; ++x) {
			const double fromSide = edge - std::abs(x + 0.5 - edge);
			const double fromEnd = edge - std::abs(y + 0.5 - edge);
			// The distance from the pixel's centre to the rounded outline, negative outside. With
			// `edge` and `round` 10 and no rim, pixel (0, 0) has 10 - 13.4 = -3.4 and stays empty,
			// while (0, 9) has about 0.49 and gets 252 of 255.
			const double inside =
			    std::min(fromSide, fromEnd) < round
			        ? round - std::hypot(std::max(0.0, round - fromSide), std::max(0.0, round - fromEnd))
			        : std::min(fromSide, fromEnd);
			const double cover = std::clamp(inside + 0.5, 0.0, 1.0);
			const double cut = rim > 0 ? std::clamp(inside - rim + 0.5, 0.0, 1.0) : 0;
			row[x] = static_cast<std::uint8_t>(std::lround(255 * (cover - cut)));
		}
	}
	return mask;
}

} // namespace

bool Mark::covers(Box area) const
{
	if (!isOpaque || opacity < 255 || !isMovedOnly() || !hole.isEmpty()) {
		return false;
	}
	const int left = static_cast<int>(place.move.x);
	const int top = static_cast<int>(place.move.y);
	const Box withoutCorners{left + radius, top + radius, left + width - radius, top + height - radius};
	return bounds.both(withoutCorners).both(area) == area;
}

void Painter::paint(const Pixels& target, MarkList marks, Box area)
{
	// Marks behind an opaque one that covers the whole area are skipped.
	const auto covering =
	    std::ranges::find_if(marks | std::views::reverse, [area](const Mark* mark) { return mark->covers(area); });
	// The base of a reverse iterator lies one past its element, so one step back gives the
	// covering mark itself.
	const auto first = covering == marks.rend() ? marks.begin() : std::prev(covering.base());
	if (covering == marks.rend()) {
		paint(target,
		      {.kind = Mark::Kind::Board,
		       .width = widthOf(target),
		       .height = heightOf(target),
		       .color = {0, 0, 0},
		       .opacity = 255,
		       .bounds = area},
		      area);
	}
	std::for_each(first, marks.end(), [&](const Mark* mark) { paint(target, *mark, area); });
}

void Painter::paint(const Pixels& target, const Mark& mark, Box area)
{
	const Box visible = mark.bounds.both(area);
	if (visible.isEmpty()) {
		return;
	}
	for (const Box part : visible.without(mark.hole)) {
		if (!part.isEmpty()) {
			paintPart(target, mark, part);
		}
	}
}

void Painter::paintPart(const Pixels& target, const Mark& mark, Box part)
{
	const int left = static_cast<int>(mark.place.move.x);
	const int top = static_cast<int>(mark.place.move.y);
	const bool isBoard = mark.kind == Mark::Kind::Board;
	clip(target, part);
	if (isBoard && mark.isMovedOnly()) {
		board(target, mark, {left, top, left + mark.width, top + mark.height}, shade(mark.color, mark.opacity));
	} else if (isBoard) {
		// An empty pixel on each side smooths the edges.
		if (const Pixels mask = makeMask(mark.width + 2, mark.height + 2)) {
			board(mask, mark, {1, 1, mark.width + 1, mark.height + 1}, shade({}, 255));
			Mark turned = mark;
			// The board begins at pixel (1, 1) of the mask, so the mask is shifted back by one
			// before it is turned.
			turned.place = mark.place * Transform{1, 0, 0, 1, {-1, -1}};
			stretch(target, turned, mask, part);
		}
	} else if (mark.isMovedOnly()) {
		compose(target, mark, mark.pixels, part, part.left - left, part.top - top);
	} else if (mark.kind == Mark::Kind::Picture) {
		drawTurned(target, part, mark.pixels, mark.place, mark.opacity);
	} else {
		stretch(target, mark, mark.pixels, part);
	}
}

// Fills the straight parts directly and draws the four corners through a mask.
void Painter::board(const Pixels& target, const Mark& mark, Box box, const pixman_color_t& color)
{
	const int round = std::min({mark.radius, box.width() / 2, box.height() / 2});
	const int rim = std::min({mark.rim, box.width() / 2, box.height() / 2});
	const int edge = std::max(round, rim);
	// The boxes overlap neither each other nor the corners, so a translucent colour is blended
	// just once. For 100 by 50 with radius 8, they are 84 by 50 in the middle and 8 by 34 at each
	// side.
	const pixman_box32_t filled[] = {{box.left + edge, box.top, box.right - edge, box.bottom},
	                                 {box.left, box.top + edge, box.left + edge, box.bottom - edge},
	                                 {box.right - edge, box.top + edge, box.right, box.bottom - edge}};
	const pixman_box32_t framed[] = {{box.left + edge, box.top, box.right - edge, box.top + rim},
	                                 {box.left + edge, box.bottom - rim, box.right - edge, box.bottom},
	                                 {box.left, box.top + edge, box.left + rim, box.bottom - edge},
	                                 {box.right - rim, box.top + edge, box.right, box.bottom - edge}};
	const int pieces = rim > 0 ? 4 : edge > 0 ? 3 : 1;
	pixman_image_fill_boxes(PIXMAN_OP_OVER, target.get(), &color, pieces, rim > 0 ? framed : filled);
	if (edge == 0) {
		return;
	}
	// `edge` follows from the two numbers of the key, and the mask holds no colour, so boards of
	// different sizes and colours can share it.
	const Pixels& all = corners.get(std::pair(round, rim), [=] { return makeCorners(edge, round, rim); });
	const Pixels source = solid(color);
	for (const int right : {0, 1}) {
		for (const int bottom : {0, 1}) {
			// `right` and `bottom` choose both the quarter of the mask and the corner of the box
			// where it goes.
			pixman_image_composite32(PIXMAN_OP_OVER, source.get(), all.get(), target.get(), 0, 0, right * edge,
			                         bottom * edge, right ? box.right - edge : box.left,
			                         bottom ? box.bottom - edge : box.top, edge, edge);
		}
	}
}

} // namespace engine
