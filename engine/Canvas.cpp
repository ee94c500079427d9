#include "engine/Canvas.h"

#include "engine/Fonts.h"
#include "engine/Log.h"
#include "engine/Node.h"
#include "engine/Picture.h"

#include <SDL_image.h>
#include <pixman.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>
#include <utility>
#include <vector>

namespace engine {

namespace {

// Pixels, counted from the upper left corner.
struct Box {
	int left = 0;
	int top = 0;
	int right = 0;
	int bottom = 0;

	static Box around(Rect area)
	{
		return {pixel(std::floor(area.x)), pixel(std::floor(area.y)), pixel(std::ceil(area.x + area.width)),
		        pixel(std::ceil(area.y + area.height))};
	}
	// Neighbours share their edge, and nothing becomes too thin to be seen.
	static Box nearest(Rect area)
	{
		const int left = pixel(std::round(area.x));
		const int top = pixel(std::round(area.y));
		const auto end = [](int start, double exact, double length) {
			return length > 0 ? std::max(start + 1, pixel(std::round(exact + length))) : start;
		};
		return {left, top, end(left, area.x, area.width), end(top, area.y, area.height)};
	}
	// Far outside every picture, one place is as good as another.
	static int pixel(double exact) { return static_cast<int>(std::clamp(exact, -1e6, 1e6)); }

	int width() const { return right - left; }
	int height() const { return bottom - top; }
	bool isEmpty() const { return width() <= 0 || height() <= 0; }
	Box both(Box other) const
	{
		return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
		        std::min(bottom, other.bottom)};
	}
	Box around(Box other) const
	{
		return isEmpty()         ? other
		       : other.isEmpty() ? *this
		                         : Box{std::min(left, other.left), std::min(top, other.top),
		                               std::max(right, other.right), std::max(bottom, other.bottom)};
	}
	bool operator==(const Box&) const = default;
};

// One thing on the picture.
struct Mark {
	enum class Kind { Board, Letters, Picture } kind;
	Pixels pixels; // of letters and pictures
	int width;
	int height;
	Color color;
	double opacity;
	int radius = 0; // of a board's corners
	int rim = 0;    // of a board that is only a frame
	Transform place;
	Box bounds;
	Box hole;
	int level = 0;

	bool isMovedOnly() const { return place.a == 1 && place.b == 0 && place.c == 0 && place.d == 1; }
	// Nothing shows through it, wherever it is.
	bool covers(Box area) const
	{
		return kind == Kind::Board && opacity == 255 && radius == 0 && rim == 0 && isMovedOnly() && hole.isEmpty() &&
		       bounds.both(area) == area;
	}
	bool operator==(const Mark&) const = default;
};

pixman_color_t shade(Color color, double opacity)
{
	const double strength = std::clamp(opacity, 0.0, 255.0) / 255 * 257;
	const auto channel = [strength](int value) {
		return static_cast<std::uint16_t>(std::clamp(value, 0, 255) * strength);
	};
	return {channel(color.red), channel(color.green), channel(color.blue), channel(255)};
}

Pixels solid(Color color, double opacity)
{
	const pixman_color_t exact = shade(color, opacity);
	return {pixman_image_create_solid_fill(&exact), pixman_image_unref};
}

// Paints one mark after the other.
class Painter {
public:
	void paint(const Pixels& target, const Mark& mark, Box area)
	{
		const Box visible = mark.bounds.both(area);
		if (visible.isEmpty()) {
			return;
		}
		clip(target, visible, mark.hole);
		if (mark.kind != Mark::Kind::Board) {
			stretch(target, mark, visible, mark.pixels);
		} else if (mark.isMovedOnly()) {
			const int left = static_cast<int>(mark.place.move.x);
			const int top = static_cast<int>(mark.place.move.y);
			board(target, mark, {left, top, left + mark.width, top + mark.height}, shade(mark.color, mark.opacity));
		} else {
			// With a free pixel around it, its edges stay smooth when it is turned.
			const Pixels mask = makeMask(mark.width + 2, mark.height + 2);
			if (mask) {
				board(mask, mark, {1, 1, mark.width + 1, mark.height + 1}, shade({}, 255));
				Mark turned = mark;
				turned.place = mark.place * Transform{1, 0, 0, 1, {-1, -1}};
				stretch(target, turned, visible, mask);
			}
		}
	}

private:
	static void clip(const Pixels& target, Box visible, Box hole)
	{
		pixman_region32_t region;
		pixman_region32_init_rect(&region, visible.left, visible.top, visible.width(), visible.height());
		if (const Box gap = visible.both(hole); !gap.isEmpty()) {
			pixman_region32_t missing;
			pixman_region32_init_rect(&missing, gap.left, gap.top, gap.width(), gap.height());
			pixman_region32_subtract(&region, &region, &missing);
			pixman_region32_fini(&missing);
		}
		pixman_image_set_clip_region32(target.get(), &region);
		pixman_region32_fini(&region);
	}

	// A picture as it is, or a mask in the mark's colour.
	static void stretch(const Pixels& target, const Mark& mark, Box visible, const Pixels& image)
	{
		Point start{visible.left - mark.place.move.x, visible.top - mark.place.move.y};
		if (mark.isMovedOnly()) {
			pixman_image_set_transform(image.get(), nullptr);
			pixman_image_set_filter(image.get(), PIXMAN_FILTER_NEAREST, nullptr, 0);
		} else {
			const Transform back = mark.place.inverse();
			const pixman_f_transform_t exact{{{back.a, back.c, back.move.x}, {back.b, back.d, back.move.y}, {0, 0, 1}}};
			pixman_transform_t transform;
			if (!pixman_transform_from_pixman_f_transform(&transform, &exact)) {
				return;
			}
			pixman_image_set_transform(image.get(), &transform);
			pixman_image_set_filter(image.get(), PIXMAN_FILTER_BILINEAR, nullptr, 0);
			start = {static_cast<double>(visible.left), static_cast<double>(visible.top)};
		}
		const bool isPicture = mark.kind == Mark::Kind::Picture;
		const Pixels color = isPicture && mark.opacity == 255 ? nullptr : solid(mark.color, mark.opacity);
		const int x = static_cast<int>(start.x);
		const int y = static_cast<int>(start.y);
		pixman_image_composite32(PIXMAN_OP_OVER, isPicture ? image.get() : color.get(),
		                         isPicture ? color.get() : image.get(), target.get(), x, y, x, y, visible.left,
		                         visible.top, visible.width(), visible.height());
	}

	// Straight pieces between four corners.
	void board(const Pixels& target, const Mark& mark, Box box, const pixman_color_t& color)
	{
		const int round = std::min({mark.radius, box.width() / 2, box.height() / 2});
		const int rim = std::min({mark.rim, box.width() / 2, box.height() / 2});
		const int edge = std::max(round, rim);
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
		const Pixels& all = corners(edge, round, rim);
		const Pixels source(pixman_image_create_solid_fill(&color), pixman_image_unref);
		for (const int right : {0, 1}) {
			for (const int bottom : {0, 1}) {
				pixman_image_composite32(PIXMAN_OP_OVER, source.get(), all.get(), target.get(), 0, 0, right * edge,
				                         bottom * edge, right ? box.right - edge : box.left,
				                         bottom ? box.bottom - edge : box.top, edge, edge);
			}
		}
	}

	// The four corners side by side.
	const Pixels& corners(int edge, int round, int rim)
	{
		// Things that grow need another size in every frame.
		if (constexpr std::size_t most = 100; known.size() > most) {
			known.clear();
		}
		Pixels& mask = known[{round, rim}];
		if (mask) {
			return mask;
		}
		mask = makeMask(2 * edge, 2 * edge);
		auto* row = reinterpret_cast<std::uint8_t*>(pixman_image_get_data(mask.get()));
		for (int y = 0; y < 2 * edge; ++y, row += pixman_image_get_stride(mask.get())) {
			for (int x = 0; x < 2 * edge; ++x) {
				const double fromSide = edge - std::abs(x + 0.5 - edge);
				const double fromEnd = edge - std::abs(y + 0.5 - edge);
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

	std::map<std::pair<int, int>, Pixels> known;
};

} // namespace

struct Canvas::State {
	Pixels picture;
	Box whole;
	std::function<void()> changed;
	Painter painter;

	std::vector<Mark> marks;
	std::vector<Mark> shown;
	bool isNew = true;

	// Of the node that is being drawn.
	double scale = 1;
	Transform place;
	double opacity = 1;
	int level = 0;
	Box window;
	Box hole;

	bool isUpright() const { return place.b == 0 && place.c == 0 && place.a > 0 && place.d < 0; }
	// How many pixels one of the node's points is high.
	double pointHeight() const { return std::hypot(place.c, place.d); }

	void add(Mark mark, const Transform& where);
	void stretch(Mark mark, Rect area);
	void addBoard(Rect area, Color color, double strength, double radius, double rim);
	Box changes() const;
	void paint(Box area);
};

void Canvas::State::add(Mark mark, const Transform& where)
{
	const Rect extent{0, 0, static_cast<double>(mark.width), static_cast<double>(mark.height)};
	mark.place = where;
	mark.bounds = Box::around(where.bounds(extent)).both(window);
	mark.hole = hole;
	mark.level = level;
	mark.opacity *= opacity;
	if (!mark.bounds.isEmpty() && mark.opacity > 0) {
		marks.push_back(std::move(mark));
	}
}

// Over an area of the node. What is only a hair larger or smaller than its pixels stays sharp.
void Canvas::State::stretch(Mark mark, Rect area)
{
	constexpr double hair = 0.01;
	Transform where =
	    place * Transform{area.width / mark.width, 0, 0, -area.height / mark.height, {area.x, area.y + area.height}};
	if (isUpright() && std::abs(where.a - 1) < hair && std::abs(where.d - 1) < hair) {
		where = {1, 0, 0, 1, {std::round(where.move.x), std::round(where.move.y)}};
	}
	add(std::move(mark), where);
}

void Canvas::State::addBoard(Rect area, Color color, double strength, double radius, double rim)
{
	if (area.width <= 0 || area.height <= 0) {
		return;
	}
	static constexpr double most = 4096;
	const auto pixels = [](double length) { return static_cast<int>(std::clamp(std::round(length), 1.0, most)); };
	const double height = pointHeight();
	Mark mark{.kind = Mark::Kind::Board, .color = color, .opacity = strength};
	mark.radius = radius > 0 ? pixels(radius * height) : 0;
	mark.rim = rim > 0 ? pixels(rim * height) : 0;
	if (isUpright()) {
		const Box box = Box::nearest(place.bounds(area));
		mark.width = box.width();
		mark.height = box.height();
		add(std::move(mark), {1, 0, 0, 1, {static_cast<double>(box.left), static_cast<double>(box.top)}});
	} else {
		mark.width = pixels(area.width * std::hypot(place.a, place.b));
		mark.height = pixels(area.height * height);
		stretch(std::move(mark), area);
	}
}

// The part of the picture on which something else is to be seen now.
Box Canvas::State::changes() const
{
	Box area;
	const std::size_t common = std::min(marks.size(), shown.size());
	for (std::size_t i = 0; i < common; ++i) {
		if (marks[i] != shown[i]) {
			area = area.around(marks[i].bounds).around(shown[i].bounds);
		}
	}
	for (const std::vector<Mark>* list : {&marks, &shown}) {
		for (const Mark& mark : *list | std::views::drop(common)) {
			area = area.around(mark.bounds);
		}
	}
	return area;
}

void Canvas::State::paint(Box area)
{
	// What lies behind something that covers it all is not painted.
	const auto covering =
	    std::ranges::find_if(marks | std::views::reverse, [&](const Mark& mark) { return mark.covers(area); });
	auto mark = marks.begin();
	if (covering != marks.rend()) {
		mark = covering.base() - 1;
	} else {
		painter.paint(picture,
		              {.kind = Mark::Kind::Board,
		               .width = whole.right,
		               .height = whole.bottom,
		               .color = {0, 0, 0},
		               .opacity = 255,
		               .bounds = whole},
		              area);
	}
	for (; mark != marks.end(); ++mark) {
		painter.paint(picture, *mark, area);
	}
}

Canvas::Canvas(Size pixels) : state(std::make_unique<State>())
{
	resize(pixels);
}

Canvas::~Canvas() = default;

void Canvas::resize(Size pixels)
{
	const auto length = [](double exact) { return std::clamp(static_cast<int>(exact), 1, 16384); };
	state->whole = {0, 0, length(pixels.width), length(pixels.height)};
	state->picture = makePicture(state->whole.right, state->whole.bottom);
	state->isNew = true;
}

void Canvas::onChange(std::function<void()> call)
{
	state->changed = std::move(call);
}

void Canvas::begin(Size window)
{
	state->scale = state->whole.bottom / window.height;
	state->place = {state->scale, 0, 0, -state->scale, {0, static_cast<double>(state->whole.bottom)}};
	state->window = state->whole;
	state->marks.clear();
}

void Canvas::end()
{
	const Box area = std::exchange(state->isNew, false) ? state->whole : state->changes();
	if (!area.isEmpty()) {
		state->paint(area);
		std::swap(state->marks, state->shown);
		if (state->changed) {
			state->changed();
		}
	}
}

void Canvas::fill(Rect area, Color color, double opacity, double radius)
{
	state->addBoard(area, color, opacity, radius, 0);
}

void Canvas::frame(Rect area, Color color, double width, double radius)
{
	state->addBoard(area, color, 255, radius, width);
}

void Canvas::line(Point from, Point to, Color color, double width)
{
	const Point way = to - from;
	const double angle = -std::atan2(way.y, way.x) * 180 / std::numbers::pi;
	const Transform before = std::exchange(state->place, state->place * Transform::of(from, angle, 1, 1));
	fill({0, -width / 2, std::hypot(way.x, way.y), width}, color);
	state->place = before;
}

void Canvas::draw(const Picture& picture, Rect area, Color tint, Rect share)
{
	if (share.width <= 0 || share.height <= 0) {
		return;
	}
	// The whole picture, of which only the area shows.
	const Size whole{area.width / share.width, area.height / share.height};
	const double top = area.y + area.height + share.y * whole.height;
	const Box window = state->window;
	if (share != Rect{0, 0, 1, 1}) {
		state->window = window.both(Box::nearest(state->place.bounds(area)));
	}
	const Size size = picture.size();
	state->stretch({.kind = Mark::Kind::Picture,
	                .pixels = picture.tinted(tint),
	                .width = static_cast<int>(size.width),
	                .height = static_cast<int>(size.height),
	                .opacity = 255},
	               {area.x - share.x * whole.width, top - whole.height, whole.width, whole.height});
	state->window = window;
}

void Canvas::draw(std::string_view text, const TextStyle& style, Rect box)
{
	if (Box::around(state->place.bounds(box)).both(state->window).isEmpty()) {
		return;
	}
	const double scale = state->pointHeight();
	const auto widthOf = [](const Pixels& letters) { return pixman_image_get_width(letters.get()); };
	int size = static_cast<int>(std::lround(style.size * scale));
	Pixels letters = size > 0 ? fonts().line(text, size) : nullptr;
	if (letters && widthOf(letters) > std::ceil(box.width * scale)) {
		size = static_cast<int>(size * box.width * scale / widthOf(letters));
		letters = size > 0 ? fonts().line(text, size) : nullptr;
	}
	if (!letters) {
		return;
	}
	const double width = widthOf(letters) / scale;
	const double spare = box.width - width;
	const double left = style.align == TextStyle::Align::Left     ? 0
	                    : style.align == TextStyle::Align::Centre ? spare / 2
	                                                              : spare;
	const double height = pixman_image_get_height(letters.get()) / scale;
	const Point corner{box.x + left, box.y + (box.height - height) / 2};
	const auto put = [&](const Pixels& mask, Point moved, Color color, double opacity) {
		const int columns = widthOf(mask);
		const int rows = pixman_image_get_height(mask.get());
		state->stretch({.kind = Mark::Kind::Letters,
		                .pixels = mask,
		                .width = columns,
		                .height = rows,
		                .color = color,
		                .opacity = opacity},
		               {corner.x + moved.x, corner.y + moved.y, columns / scale, rows / scale});
	};
	if (style.shadow > 0) {
		put(letters, {1, -1}, style.shadowColor, 200);
	}
	// Half of the outline lies under the letters.
	if (const int around = static_cast<int>(std::lround(style.outline * scale / 2)); around > 0) {
		put(fonts().line(text, size, around), {-around / scale, -around / scale}, style.outlineColor, 255);
	}
	put(letters, {}, style.color, 255);
}

void Canvas::draw(const Node& root)
{
	const auto first = static_cast<std::ptrdiff_t>(state->marks.size());
	state->level = 0;
	drawTree(root);
	const std::ranges::subrange drawn(state->marks.begin() + first, state->marks.end());
	if (std::ranges::any_of(drawn, [](const Mark& mark) { return mark.level != 0; })) {
		std::ranges::stable_sort(drawn, {}, &Mark::level);
	}
}

void Canvas::drawTree(const Node& node)
{
	if (!node.isVisible() || node.opacity() == 0) {
		return;
	}
	const Transform place = state->place;
	const Box window = state->window;
	const Box hole = state->hole;
	const double opacity = state->opacity;
	state->place = place * node.toParent();
	state->opacity = opacity * node.opacity() / 255;
	state->level += node.globalZ();
	const Size size = node.contentSize();
	if (node.clipsChildren()) {
		state->window = window.both(Box::nearest(state->place.bounds({0, 0, size.width, size.height})));
	}
	if (const Rect gap = node.hole(); gap.width > 0) {
		state->hole = Box::nearest(state->place.bounds(gap));
	}
	const auto& children = node.drawOrder();
	const auto behind = std::ranges::partition_point(children, [](const Node* child) { return child->z() < 0; });
	std::for_each(children.begin(), behind, [this](const Node* child) { drawTree(*child); });
	node.draw(*this);
	std::for_each(behind, children.end(), [this](const Node* child) { drawTree(*child); });
	state->level -= node.globalZ();
	state->opacity = opacity;
	state->hole = hole;
	state->window = window;
	state->place = place;
}

const Pixels& Canvas::picture() const
{
	return state->picture;
}

Color Canvas::colorAt(Point point) const
{
	const int x = std::clamp(static_cast<int>(point.x * state->scale), 0, state->whole.right - 1);
	const int y =
	    std::clamp(static_cast<int>(state->whole.bottom - point.y * state->scale), 0, state->whole.bottom - 1);
	pixman_image_t* const image = state->picture.get();
	const std::uint32_t pixel = pixman_image_get_data(image)[y * pixman_image_get_stride(image) / 4 + x];
	const auto channel = [pixel](int shift) { return static_cast<int>(pixel >> shift & 0xFF); };
	return {channel(16), channel(8), channel(0)};
}

bool Canvas::save(const std::filesystem::path& file) const
{
	pixman_image_t* const image = state->picture.get();
	const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
	    SDL_CreateRGBSurfaceWithFormatFrom(pixman_image_get_data(image), state->whole.right, state->whole.bottom, 32,
	                                       pixman_image_get_stride(image), SDL_PIXELFORMAT_RGB888),
	    SDL_FreeSurface);
	if (!surface || IMG_SavePNG(surface.get(), file.c_str()) != 0) {
		log("the picture could not be saved: " + file.string());
		return false;
	}
	return true;
}

} // namespace engine
