#include "engine/Canvas.h"

#include "engine/Node.h"
#include "engine/Picture.h"
#include "engine/TextLines.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <vector>

namespace engine {

namespace {

using Texture = std::shared_ptr<SDL_Texture>;

Uint8 channel(double value)
{
	return static_cast<Uint8>(std::clamp(value, 0.0, 255.0));
}

SDL_FRect toFloat(Rect rect)
{
	return {static_cast<float>(rect.x), static_cast<float>(rect.y), static_cast<float>(rect.width),
	        static_cast<float>(rect.height)};
}

SDL_Rect toPixels(Rect rect)
{
	const int left = static_cast<int>(std::floor(rect.x));
	const int top = static_cast<int>(std::floor(rect.y));
	return {left, top, static_cast<int>(std::ceil(rect.x + rect.width)) - left,
	        static_cast<int>(std::ceil(rect.y + rect.height)) - top};
}

} // namespace

struct Canvas::State {
	explicit State(SDL_Renderer* renderer) : renderer(renderer), texts(renderer) {}

	SDL_Renderer* renderer;
	TextLines texts;
	struct Shown {
		Life picture;
		Texture texture;
	};
	std::map<const Picture*, Shown> pictures;
	// The rounded corner of a filled area, or of a frame of some width.
	std::map<std::pair<int, int>, Texture> corners;

	double scale = 1;
	Size window;
	Transform world;
	double opacity = 1;

	// Nodes that are drawn above all the rest, as they would have been drawn in their place.
	struct Raised {
		const Node* node;
		int level;
		Transform world;
		double opacity;
	};
	std::vector<Raised> raised;
	const Node* drawnNow = nullptr;
	int level = 0;

	bool upright() const { return world.b == 0 && world.c == 0 && world.a > 0 && world.d > 0; }

	Point pixel(Point point) const
	{
		const Point there = world * point;
		return {there.x * scale, (window.height - there.y) * scale};
	}

	// The smallest upright rectangle around it, in pixels.
	Rect pixels(Rect area) const
	{
		const Rect bounds = world.bounds(area);
		return {bounds.x * scale, (window.height - bounds.y - bounds.height) * scale, bounds.width * scale,
		        bounds.height * scale};
	}

	void copy(SDL_Texture* texture, Rect area, Color tint, double shade, Rect share = {0, 0, 1, 1});
	void rounded(Rect area, Color color, double shade, int radius, int width);
	SDL_Texture* corner(int radius, int width);
	SDL_Texture* textureOf(const Picture& picture);
	std::optional<SDL_Rect> clipTo(Rect pixels);
	void clip(const std::optional<SDL_Rect>& area) { SDL_RenderSetClipRect(renderer, area ? &*area : nullptr); }
	std::optional<SDL_Rect> clipped() const;
};

Canvas::Canvas(SDL_Renderer* renderer) : state(std::make_unique<State>(renderer))
{
	SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
}

Canvas::~Canvas() = default;

void Canvas::begin(Size window)
{
	int width = 0;
	int height = 0;
	SDL_GetRendererOutputSize(state->renderer, &width, &height);
	state->scale = height / window.height;
	state->window = window;
	state->texts.nextFrame();
	std::erase_if(state->pictures, [](const auto& entry) { return !entry.second.picture; });
	SDL_SetRenderDrawColor(state->renderer, 0, 0, 0, 255);
	SDL_RenderClear(state->renderer);
}

void Canvas::end()
{
	SDL_RenderPresent(state->renderer);
}

void Canvas::State::copy(SDL_Texture* texture, Rect area, Color tint, double shade, Rect share)
{
	if (!texture) {
		return;
	}
	int width = 0;
	int height = 0;
	SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
	const SDL_Rect source{static_cast<int>(share.x * width), static_cast<int>(share.y * height),
	                      static_cast<int>(std::lround(share.width * width)),
	                      static_cast<int>(std::lround(share.height * height))};
	SDL_SetTextureColorMod(texture, channel(tint.red), channel(tint.green), channel(tint.blue));
	SDL_SetTextureAlphaMod(texture, channel(shade * opacity));
	if (upright()) {
		const SDL_FRect target = toFloat(pixels(area));
		SDL_RenderCopyF(renderer, texture, &source, &target);
		return;
	}
	const Point centre = pixel(area.centre());
	const Size size{area.width * std::hypot(world.a, world.b) * scale,
	                area.height * std::hypot(world.c, world.d) * scale};
	const double angle = std::atan2(-world.b, world.a) * 180 / std::numbers::pi;
	const bool mirrored = world.a * world.d < world.b * world.c;
	const SDL_FRect target = toFloat({centre.x - size.width / 2, centre.y - size.height / 2, size.width, size.height});
	SDL_RenderCopyExF(renderer, texture, &source, &target, angle, nullptr,
	                  mirrored ? SDL_FLIP_VERTICAL : SDL_FLIP_NONE);
}

void Canvas::fill(Rect area, Color color, double opacity, double radius)
{
	const SDL_Color shade{channel(color.red), channel(color.green), channel(color.blue),
	                      channel(opacity * state->opacity)};
	if (!state->upright()) {
		const auto vertex = [&](double x, double y) {
			const Point at = state->pixel({x, y});
			return SDL_Vertex{{static_cast<float>(at.x), static_cast<float>(at.y)}, shade, {}};
		};
		const double right = area.x + area.width;
		const double top = area.y + area.height;
		const SDL_Vertex corners[] = {vertex(area.x, area.y), vertex(right, area.y), vertex(right, top),
		                              vertex(area.x, top)};
		const int triangles[] = {0, 1, 2, 0, 2, 3};
		SDL_RenderGeometry(state->renderer, nullptr, corners, 4, triangles, 6);
		return;
	}
	const int round = static_cast<int>(std::lround(radius * state->scale * state->world.a));
	if (round > 0) {
		state->rounded(area, color, opacity, round, 0);
		return;
	}
	const SDL_FRect target = toFloat(state->pixels(area));
	SDL_SetRenderDrawColor(state->renderer, shade.r, shade.g, shade.b, shade.a);
	SDL_RenderFillRectF(state->renderer, &target);
}

void Canvas::frame(Rect area, Color color, double width, double radius)
{
	const double scale = state->scale * state->world.a;
	const int round = static_cast<int>(std::lround(radius * scale));
	if (round > 0 && state->upright()) {
		state->rounded(area, color, 255, round, std::max(1, static_cast<int>(std::lround(width * scale))));
		return;
	}
	fill({area.x, area.y, area.width, width}, color);
	fill({area.x, area.y + area.height - width, area.width, width}, color);
	fill({area.x, area.y + width, width, area.height - 2 * width}, color);
	fill({area.x + area.width - width, area.y + width, width, area.height - 2 * width}, color);
}

void Canvas::line(Point from, Point to, Color color, double width)
{
	const Point way = to - from;
	const double length = std::hypot(way.x, way.y);
	const Transform before = state->world;
	const double angle = -std::atan2(way.y, way.x) * 180 / std::numbers::pi;
	state->world = before * Transform::of(from, angle, 1, 1);
	fill({0, -width / 2, length, width}, color);
	state->world = before;
}

// Straight pieces between four corners. A width draws only the frame.
void Canvas::State::rounded(Rect area, Color color, double shade, int radius, int width)
{
	const SDL_Rect box = toPixels(pixels(area));
	const int round = std::min({radius, box.w / 2, box.h / 2});
	const Uint8 alpha = channel(shade * opacity);
	SDL_SetRenderDrawColor(renderer, channel(color.red), channel(color.green), channel(color.blue), alpha);
	const int straight = box.w - 2 * round;
	const int upright = box.h - 2 * round;
	const int thick = width > 0 ? width : round;
	const SDL_Rect pieces[] = {{box.x + round, box.y, straight, thick},
	                           {box.x + round, box.y + box.h - thick, straight, thick},
	                           {box.x, box.y + round, width > 0 ? width : box.w, upright},
	                           {box.x + box.w - width, box.y + round, width, upright}};
	SDL_RenderFillRects(renderer, pieces, std::size(pieces));
	SDL_Texture* const quarter = corner(round, width);
	if (!quarter) {
		return;
	}
	SDL_SetTextureColorMod(quarter, channel(color.red), channel(color.green), channel(color.blue));
	SDL_SetTextureAlphaMod(quarter, alpha);
	for (const bool right : {false, true}) {
		for (const bool bottom : {false, true}) {
			const SDL_Rect target{right ? box.x + box.w - round : box.x, bottom ? box.y + box.h - round : box.y, round,
			                      round};
			const int flip = (right ? SDL_FLIP_HORIZONTAL : 0) | (bottom ? SDL_FLIP_VERTICAL : 0);
			SDL_RenderCopyEx(renderer, quarter, nullptr, &target, 0, nullptr, static_cast<SDL_RendererFlip>(flip));
		}
	}
}

// The upper left one, white, with smooth edges.
SDL_Texture* Canvas::State::corner(int radius, int width)
{
	Texture& known = corners[{radius, width}];
	if (known || radius <= 0) {
		return known.get();
	}
	SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormat(0, radius, radius, 32, SDL_PIXELFORMAT_ARGB8888);
	for (int y = 0; y < radius; ++y) {
		auto* row = reinterpret_cast<Uint32*>(static_cast<char*>(surface->pixels) + y * surface->pitch);
		for (int x = 0; x < radius; ++x) {
			const double distance = std::hypot(radius - x - 0.5, radius - y - 0.5);
			double cover = std::clamp(radius - distance + 0.5, 0.0, 1.0);
			if (width > 0) {
				cover = std::min(cover, std::clamp(distance - (radius - width) + 0.5, 0.0, 1.0));
			}
			row[x] = static_cast<Uint32>(channel(cover * 255)) << 24 | 0xFFFFFF;
		}
	}
	known.reset(SDL_CreateTextureFromSurface(renderer, surface), SDL_DestroyTexture);
	SDL_FreeSurface(surface);
	return known.get();
}

SDL_Texture* Canvas::State::textureOf(const Picture& picture)
{
	Shown& shown = pictures[&picture];
	if (!shown.texture) {
		const SDL_Rect part = toPixels(picture.part);
		SDL_Surface* const whole = picture.pixels.get();
		char* const first = static_cast<char*>(whole->pixels) + part.y * whole->pitch + part.x * 4;
		SDL_Surface* const cut =
		    SDL_CreateRGBSurfaceWithFormatFrom(first, part.w, part.h, 32, whole->pitch, SDL_PIXELFORMAT_ARGB8888);
		shown = {picture.life(), Texture(SDL_CreateTextureFromSurface(renderer, cut), SDL_DestroyTexture)};
		SDL_FreeSurface(cut);
	}
	return shown.texture.get();
}

void Canvas::draw(const Picture& picture, Rect area, Color tint, Rect share)
{
	state->copy(state->textureOf(picture), area, tint, 255, share);
}

void Canvas::draw(std::string_view text, const TextStyle& style, Rect box)
{
	const double scale = state->scale * std::hypot(state->world.a, state->world.b);
	const int size = static_cast<int>(std::lround(style.size * scale));
	if (size < 1 || text.empty()) {
		return;
	}
	const TextLines::Line& letters = state->texts.get(text, size);
	const double width = std::min(letters.width / scale, box.width);
	const double height = letters.height / scale;
	const double spare = box.width - width;
	const double left = style.align == TextStyle::Align::Left     ? 0
	                    : style.align == TextStyle::Align::Centre ? spare / 2
	                                                              : spare;
	const Rect area{box.x + left, box.y + (box.height - height) / 2, width, height};
	if (style.shadow > 0) {
		state->copy(letters.texture.get(), {area.x + 1, area.y - 1, width, height}, style.shadowColor, 170);
		state->copy(letters.texture.get(), {area.x + 2, area.y - 2, width, height}, style.shadowColor, 70);
	}
	if (const int around = static_cast<int>(std::lround(style.outline * scale / 2)); around > 0) {
		const TextLines::Line& outlined = state->texts.get(text, size, around);
		const double more = around / scale;
		state->copy(outlined.texture.get(), {area.x - more, area.y - more, width + 2 * more, height + 2 * more},
		            style.outlineColor, 255);
	}
	state->copy(state->texts.get(text, size).texture.get(), area, style.color, 255);
}

std::optional<SDL_Rect> Canvas::State::clipped() const
{
	SDL_Rect area;
	SDL_RenderGetClipRect(renderer, &area);
	return SDL_RenderIsClipEnabled(renderer) ? std::optional(area) : std::nullopt;
}

// Narrows the window that shows; gives the one before.
std::optional<SDL_Rect> Canvas::State::clipTo(Rect area)
{
	const std::optional<SDL_Rect> before = clipped();
	SDL_Rect inside = toPixels(area);
	if (before && !SDL_IntersectRect(&*before, &inside, &inside)) {
		inside = {0, 0, 0, 0};
	}
	clip(inside);
	return before;
}

void Canvas::draw(const Node& root)
{
	state->world = {};
	state->opacity = 1;
	state->raised = {{&root, 0, {}, 1}};
	while (!state->raised.empty()) {
		const auto lowest = std::ranges::min_element(state->raised, {}, &State::Raised::level);
		const State::Raised next = *lowest;
		state->raised.erase(lowest);
		state->world = next.world;
		state->opacity = next.opacity;
		state->level = next.level;
		state->drawnNow = next.node;
		drawTree(*next.node);
	}
	state->world = {};
	state->opacity = 1;
}

void Canvas::drawTree(const Node& node)
{
	if (!node.isVisible()) {
		return;
	}
	if (node.globalZ() != 0 && &node != state->drawnNow) {
		state->raised.push_back({&node, state->level + node.globalZ(), state->world, state->opacity});
		return;
	}
	const Transform above = state->world;
	const double opacityAbove = state->opacity;
	state->world = above * node.toParent();
	state->opacity = opacityAbove * node.opacity() / 255;
	const Size size = node.contentSize();
	const bool clips = node.clipsChildren();
	const std::optional<SDL_Rect> window =
	    clips ? state->clipTo(state->pixels({0, 0, size.width, size.height})) : std::nullopt;
	drawChildren(node, true);
	node.draw(*this);
	drawChildren(node, false);
	if (clips) {
		state->clip(window);
	}
	state->world = above;
	state->opacity = opacityAbove;
}

void Canvas::drawChildren(const Node& node, bool behind)
{
	const auto all = [&] {
		for (const Node* child : node.drawOrder()) {
			if ((child->z() < 0) == behind) {
				drawTree(*child);
			}
		}
	};
	const Rect hole = node.hole();
	if (hole.width <= 0 || hole.height <= 0) {
		return all();
	}
	const Rect gap = state->pixels(hole);
	const Rect screen{0, 0, state->window.width * state->scale, state->window.height * state->scale};
	const double right = gap.x + gap.width;
	const double below = gap.y + gap.height;
	for (const Rect strip : {Rect{0, 0, screen.width, gap.y}, Rect{0, below, screen.width, screen.height - below},
	                         Rect{0, gap.y, gap.x, gap.height}, Rect{right, gap.y, screen.width - right, gap.height}}) {
		const std::optional<SDL_Rect> before = state->clipTo(strip);
		all();
		state->clip(before);
	}
}

} // namespace engine
