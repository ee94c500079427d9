#include "engine/Canvas.h"

#include "engine/Node.h"

#include <SDL.h>

#include <algorithm>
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
};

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
	const Rect bounds = state->world.bounds(area);
	const double scale = state->scale;
	const SDL_FRect target{static_cast<float>(bounds.x * scale),
	                       static_cast<float>((state->height - bounds.y - bounds.height) * scale),
	                       static_cast<float>(bounds.width * scale), static_cast<float>(bounds.height * scale)};
	const auto channel = [](double value) { return static_cast<Uint8>(std::clamp(value, 0.0, 255.0)); };
	SDL_SetRenderDrawBlendMode(state->renderer, SDL_BLENDMODE_BLEND);
	SDL_SetRenderDrawColor(state->renderer, channel(color.red), channel(color.green), channel(color.blue),
	                       channel(opacity * state->opacity));
	SDL_RenderFillRectF(state->renderer, &target);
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
	const auto& children = node.drawOrder();
	const auto behind = std::ranges::partition_point(children, [](const Node* child) { return child->z() < 0; });
	std::for_each(children.begin(), behind, [this](const Node* child) { draw(*child); });
	node.draw(*this);
	std::for_each(behind, children.end(), [this](const Node* child) { draw(*child); });
	state->world = above;
	state->opacity = opacityAbove;
}

} // namespace engine
