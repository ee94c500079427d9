#include "engine/Canvas.h"

#include "engine/Node.h"

#include <SDL.h>
#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>
#include <vector>

namespace engine {

struct Canvas::State {
	SDL_Renderer* renderer;
	double scale = 1;
	double height = 0;
	Transform world;
	double opacity = 1;
	// Nodes that want to be drawn above everything, with the state they had in the tree.
	struct Raised {
		const Node* node;
		Transform world;
		double opacity;
	};
	std::vector<Raised> raised;

	using Texture = std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)>;
	std::map<int, TTF_Font*> fonts;
	std::map<std::tuple<std::string, int, int>, Texture> texts;

	SDL_FRect onScreen(Rect area) const
	{
		const Rect bounds = world.bounds(area);
		return {static_cast<float>(bounds.x * scale), static_cast<float>((height - bounds.y - bounds.height) * scale),
		        static_cast<float>(bounds.width * scale), static_cast<float>(bounds.height * scale)};
	}
	SDL_Texture* text(std::string_view words, int pixels, Color color);
};

SDL_Texture* Canvas::State::text(std::string_view words, int pixels, Color color)
{
	const int packed = color.red << 16 | color.green << 8 | color.blue;
	auto& texture = texts.try_emplace({std::string(words), pixels, packed}, nullptr, &SDL_DestroyTexture).first->second;
	if (!texture) {
		TTF_Font*& font = fonts[pixels];
		if (!font) {
			TTF_Init();
			font = TTF_OpenFont("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", pixels);
		}
		const auto channel = [](int value) { return static_cast<Uint8>(value); };
		const SDL_Color shade{channel(color.red), channel(color.green), channel(color.blue), 255};
		SDL_Surface* surface = font ? TTF_RenderUTF8_Blended(font, std::string(words).c_str(), shade) : nullptr;
		texture.reset(surface ? SDL_CreateTextureFromSurface(renderer, surface) : nullptr);
		SDL_FreeSurface(surface);
	}
	return texture.get();
}

Canvas::Canvas(SDL_Renderer* renderer) : state(std::make_unique<State>(State{renderer})) {}

Canvas::~Canvas() = default;

void Canvas::begin(Size window)
{
	int width = 0;
	int height = 0;
	SDL_GetRendererOutputSize(state->renderer, &width, &height);
	state->scale = height / window.height;
	state->height = window.height;
	SDL_SetRenderDrawColor(state->renderer, 0, 0, 0, 255);
	SDL_RenderClear(state->renderer);
}

void Canvas::end()
{
	SDL_RenderPresent(state->renderer);
}

void Canvas::fill(Rect area, Color color, double opacity)
{
	const SDL_FRect target = state->onScreen(area);
	const auto channel = [](double value) { return static_cast<Uint8>(std::clamp(value, 0.0, 255.0)); };
	SDL_SetRenderDrawBlendMode(state->renderer, SDL_BLENDMODE_BLEND);
	SDL_SetRenderDrawColor(state->renderer, channel(color.red), channel(color.green), channel(color.blue),
	                       channel(opacity * state->opacity));
	SDL_RenderFillRectF(state->renderer, &target);
}

void Canvas::frame(Rect area, Color color, double width)
{
	fill({area.x, area.y, area.width, width}, color);
	fill({area.x, area.y + area.height - width, area.width, width}, color);
	fill({area.x, area.y + width, width, area.height - 2 * width}, color);
	fill({area.x + area.width - width, area.y + width, width, area.height - 2 * width}, color);
}

void Canvas::draw(std::string_view text, const TextStyle& style, Rect box)
{
	const double scale = state->scale * std::hypot(state->world.a, state->world.b);
	const int pixels = static_cast<int>(std::lround(style.size * scale));
	SDL_Texture* texture = text.empty() || pixels < 1 ? nullptr : state->text(text, pixels, style.color);
	if (!texture) {
		return;
	}
	int width = 0;
	int height = 0;
	SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
	const SDL_FRect area = state->onScreen(box);
	const float spare = area.w - static_cast<float>(width);
	const float left = style.align == TextStyle::Align::Left     ? 0
	                   : style.align == TextStyle::Align::Centre ? spare / 2
	                                                             : spare;
	const SDL_FRect target{area.x + left, area.y + (area.h - static_cast<float>(height)) / 2, static_cast<float>(width),
	                       static_cast<float>(height)};
	SDL_SetTextureAlphaMod(texture, static_cast<Uint8>(255 * state->opacity));
	SDL_RenderCopyF(state->renderer, texture, nullptr, &target);
}

void Canvas::draw(const Node& node)
{
	if (!node.isVisible()) {
		return;
	}
	const Transform above = state->world;
	const double opacityAbove = state->opacity;
	state->world = above * node.toParent();
	state->opacity = opacityAbove * node.opacity() / 255;
	SDL_Rect window;
	SDL_RenderGetClipRect(state->renderer, &window);
	const bool wasClipped = SDL_RenderIsClipEnabled(state->renderer);
	if (node.clipsChildren()) {
		const SDL_FRect area = state->onScreen({0, 0, node.contentSize().width, node.contentSize().height});
		SDL_Rect inside{static_cast<int>(area.x), static_cast<int>(area.y), static_cast<int>(std::ceil(area.w)),
		                static_cast<int>(std::ceil(area.h))};
		if (wasClipped && !SDL_IntersectRect(&inside, &window, &inside)) {
			inside.w = inside.h = 0;
		}
		SDL_RenderSetClipRect(state->renderer, &inside);
	}
	const auto& children = node.drawOrder();
	const auto behind = std::ranges::partition_point(children, [](const Node* child) { return child->z() < 0; });
	std::for_each(children.begin(), behind, [this](const Node* child) { draw(*child); });
	node.draw(*this);
	std::for_each(behind, children.end(), [this](const Node* child) { draw(*child); });
	SDL_RenderSetClipRect(state->renderer, wasClipped ? &window : nullptr);
	state->world = above;
	state->opacity = opacityAbove;
}

} // namespace engine
