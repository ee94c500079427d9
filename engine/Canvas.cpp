#include "engine/Canvas.h"

#include "engine/Backdrop.h"
#include "engine/Fonts.h"
#include "engine/Log.h"
#include "engine/Node.h"
#include "engine/Painter.h"
#include "engine/Picture.h"
#include "engine/Text.h"

#include <SDL_image.h>
#include <pixman.h>

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>
#include <vector>

namespace engine {

namespace {

// The areas that must be painted again. Each tile of the picture has its own, so that two small changes far from each
// other don't cost everything between them.
class Damage {
public:
	explicit Damage(Box whole) : areas(whole) {}

	void add(Box area)
	{
		areas.visit(area, [](Box& damaged, Box part, Box) { damaged = damaged.joined(part); });
	}

	// Some of them may be empty.
	const std::vector<Box>& all() const { return areas.all(); }
	bool isEmpty() const { return std::ranges::all_of(all(), &Box::isEmpty); }

private:
	Tiles<Box> areas;
};

} // namespace

struct Canvas::State {
	Pixels picture;
	Box whole;
	std::function<void()> changed;
	Painter painter;
	Backdrop backdrop{{}};

	std::vector<Mark> marks; // of the current frame, in the order of painting
	std::vector<Mark> shown; // of the last painted frame
	bool isNew = true;       // the picture has not been painted yet

	double scale = 1; // pixels per point of the design

	// State of the node that is being drawn.
	Transform place;
	double opacity = 1;
	double share = 1; // of the opacity, set by the node itself
	int level = 0;    // global z
	Box window;       // visible area
	Box hole;         // excluded from it

	// A rendered line of text.
	struct Line {
		Pixels letters;
		int size;     // of the font, in pixels
		double scale; // pixels per point of the node
	};

	bool isTurned() const { return place.b != 0 || place.c != 0; }
	bool isSeen(Rect area) const { return !Box::around(place.bounds(area)).both(window).isEmpty(); }
	// Nodes draw within their content size, except for outlines and the like; those without a size may draw anywhere.
	bool mayBeSeen(Size size) const
	{
		constexpr double margin = 50;
		return size.width == 0 || size.height == 0 ||
		       isSeen({-margin, -margin, size.width + 2 * margin, size.height + 2 * margin});
	}
	// The size of one of the node's points, in pixels.
	double pointWidth() const { return std::hypot(place.a, place.b); }
	double pointHeight() const { return std::hypot(place.c, place.d); }

	void add(Mark mark, const Transform& where);
	void stretch(Mark mark, Rect area);
	void addBoard(Rect area, Color color, double strength, double radius, double rim);
	Line render(std::string_view text, double fontSize, double width) const;
	void dropHidden();
	Damage damage() const;
};

void Canvas::State::add(Mark mark, const Transform& where)
{
	const Rect extent{0, 0, static_cast<double>(mark.width), static_cast<double>(mark.height)};
	mark.place = where;
	mark.bounds = Box::around(where.bounds(extent)).both(window);
	mark.hole = hole;
	mark.level = level;
	mark.opacity *= opacity * share;
	if (!mark.bounds.isEmpty() && mark.opacity > 0) {
		marks.push_back(std::move(mark));
	}
}

// Places a picture or mask over an area of the node. If it differs from the area by less than a pixel, it is not scaled
// and stays sharp.
void Canvas::State::stretch(Mark mark, Rect area)
{
	Transform where =
	    place * Transform{area.width / mark.width, 0, 0, -area.height / mark.height, {area.x, area.y + area.height}};
	const auto fits = [](double factor, int length) { return std::abs(factor - 1) * length < 1; };
	if (!isTurned() && fits(where.a, mark.width) && fits(where.d, mark.height)) {
		where = {1, 0, 0, 1, {std::round(where.move.x), std::round(where.move.y)}};
	}
	add(std::move(mark), where);
}

void Canvas::State::addBoard(Rect area, Color color, double strength, double radius, double rim)
{
	if (area.width <= 0 || area.height <= 0 || !isSeen(area)) {
		return;
	}
	static constexpr double most = 4096;
	const auto pixels = [](double length) { return static_cast<int>(std::clamp(std::round(length), 1.0, most)); };
	Mark mark{.kind = Mark::Kind::Board, .color = color, .opacity = strength};
	mark.radius = radius > 0 ? pixels(radius * pointHeight()) : 0;
	mark.rim = rim > 0 ? pixels(rim * pointHeight()) : 0;
	mark.isOpaque = mark.rim == 0;
	if (!isTurned()) {
		const Box box = Box::nearest(place.bounds(area));
		mark.width = box.width();
		mark.height = box.height();
		add(std::move(mark), {1, 0, 0, 1, {static_cast<double>(box.left), static_cast<double>(box.top)}});
	} else {
		mark.width = pixels(area.width * pointWidth());
		mark.height = pixels(area.height * pointHeight());
		stretch(std::move(mark), area);
	}
}

// Letters that run wider than the width are made smaller.
Canvas::State::Line Canvas::State::render(std::string_view text, double fontSize, double width) const
{
	// Rounded down, so that a line does not become wider than measured.
	const auto sizeAt = [fontSize](double pixels) {
		constexpr double largest = 500;
		return static_cast<int>(std::clamp(fontSize * pixels + 0.01, 0.0, largest));
	};
	Line line{nullptr, sizeAt(pointHeight()), pointHeight()};
	line.letters = line.size == sizeAt(scale) ? fonts().line(text, line.size) : fonts().changingLine(text, line.size);
	if (!line.letters) {
		// Too many letters would have to be rendered at once, so those for the unscaled node are stretched.
		line = {fonts().line(text, sizeAt(scale)), sizeAt(scale), scale};
	}
	const double room = std::ceil(width * line.scale);
	if (line.letters && widthOf(line.letters) > room) {
		line.size = static_cast<int>(line.size * room / widthOf(line.letters));
		line.letters = fonts().line(text, line.size);
	}
	return line;
}

// Nothing is seen of what lies behind a full screen, so that movements there cost nothing.
void Canvas::State::dropHidden()
{
	const auto cover =
	    std::ranges::find_if(marks | std::views::reverse, [this](const Mark& mark) { return mark.covers(whole); });
	if (cover != marks.rend()) {
		marks.erase(marks.begin(), std::prev(cover.base()));
	}
}

Damage Canvas::State::damage() const
{
	Damage damage(whole);
	// An added or removed mark shifts all marks after it, so the lists are compared from both ends.
	auto [mark, old] = std::ranges::mismatch(marks, shown);
	auto end = marks.end();
	auto oldEnd = shown.end();
	while (end != mark && oldEnd != old && *std::prev(end) == *std::prev(oldEnd)) {
		--end;
		--oldEnd;
	}
	for (; mark != end && old != oldEnd; ++mark, ++old) {
		if (*mark != *old) {
			damage.add(mark->bounds);
			damage.add(old->bounds);
		}
	}
	std::for_each(mark, end, [&](const Mark& each) { damage.add(each.bounds); });
	std::for_each(old, oldEnd, [&](const Mark& each) { damage.add(each.bounds); });
	return damage;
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
	state->backdrop = Backdrop(state->whole);
	state->shown.clear();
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
	state->dropHidden();
	Damage damage = state->damage();
	if (std::exchange(state->isNew, false)) {
		damage.add(state->whole);
	}
	if (damage.isEmpty()) {
		return;
	}
	for (const Box& area : damage.all()) {
		if (!area.isEmpty()) {
			state->backdrop.paint(state->picture, state->marks, state->shown, area, state->painter);
		}
	}
	std::swap(state->marks, state->shown);
	if (state->changed) {
		state->changed();
	}
}

void Canvas::setOpacity(double share)
{
	state->share = share;
}

Rect Canvas::visibleArea() const
{
	const Box& seen = state->window;
	return state->place.inverse().bounds({static_cast<double>(seen.left), static_cast<double>(seen.top),
	                                      static_cast<double>(seen.width()), static_cast<double>(seen.height())});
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
	if (share.width <= 0 || share.height <= 0 || !state->isSeen(area)) {
		return;
	}
	// The size of the whole picture, of which only a share is visible.
	const Size whole{area.width / share.width, area.height / share.height};
	const double top = area.y + area.height + share.y * whole.height;
	const Box window = state->window;
	if (share != Rect{0, 0, 1, 1}) {
		state->window = window.both(Box::nearest(state->place.bounds(area)));
	}
	const Pixels& pixels =
	    picture.shown(tint, {whole.width * state->pointWidth(), whole.height * state->pointHeight()});
	state->stretch({.kind = Mark::Kind::Picture,
	                .pixels = pixels,
	                .width = widthOf(pixels),
	                .height = heightOf(pixels),
	                .opacity = 255,
	                .isOpaque = picture.isOpaque()},
	               {area.x - share.x * whole.width, top - whole.height, whole.width, whole.height});
	state->window = window;
}

void Canvas::draw(const Picture& picture, const Transform& place, Rect area, Color tint)
{
	const Transform before = std::exchange(state->place, state->place * place);
	draw(picture, area, tint);
	state->place = before;
}

void Canvas::draw(std::string_view text, const TextStyle& style, Rect box)
{
	if (text.empty() || !state->isSeen(box)) {
		return;
	}
	// No window is wide enough to show more.
	constexpr std::size_t longest = 2000;
	if (text.size() > longest) {
		text = firstCharacters(text, longest);
	}
	const auto [letters, size, scale] = state->render(text, style.size, box.width);
	if (!letters) {
		return;
	}
	const double spare = box.width - widthOf(letters) / scale;
	const double left = style.align == TextStyle::Align::Left     ? 0
	                    : style.align == TextStyle::Align::Centre ? spare / 2
	                                                              : spare;
	const Point corner{box.x + left, box.y + (box.height - heightOf(letters) / scale) / 2};
	const auto put = [&](const Pixels& mask, Point moved, Color color, double opacity) {
		state->stretch({.kind = Mark::Kind::Letters,
		                .pixels = mask,
		                .width = widthOf(mask),
		                .height = heightOf(mask),
		                .color = color,
		                .opacity = opacity},
		               {corner.x + moved.x, corner.y + moved.y, widthOf(mask) / scale, heightOf(mask) / scale});
	};
	if (style.shadow > 0) {
		put(letters, {1, -1}, style.shadowColor, 200);
	}
	// The letters cover the inner half of the outline.
	if (const int around = static_cast<int>(std::lround(style.outline * scale / 2)); around > 0) {
		put(fonts().line(text, size, around), {-around / scale, -around / scale}, style.outlineColor, 255);
	}
	put(letters, {}, style.color, 255);
}

double Canvas::lengthOf(std::string_view text, const TextStyle& style) const
{
	constexpr double enough = 100000;
	const auto [letters, size, scale] = state->render(text, style.size, enough);
	return letters ? widthOf(letters) / scale : 0;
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
	if (state->mayBeSeen(size)) {
		node.draw(*this);
		state->share = 1;
	}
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
