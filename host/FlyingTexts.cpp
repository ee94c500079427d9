#include "host/FlyingTexts.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"
#include "engine/Palette.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace {

constexpr int living = Node::ownTag - 1;
constexpr double length = 0.8;

} // namespace

FlyingTexts::FlyingTexts()
{
	run(everyFrame([this](double elapsed) { advance(elapsed); }), living);
}

void FlyingTexts::add(Point at, std::string text, double size, Color color)
{
	// Those of the same moment stand side by side, or above each other.
	const double width = 2.2 * size;
	constexpr double moment = 0.3;
	const auto isTaken = [&](Point place) {
		return std::ranges::any_of(texts, [&](const Flying& other) {
			const Point gap = other.at - place;
			return other.age < moment && std::abs(gap.x) < width && std::abs(gap.y) < size;
		});
	};
	const Point places[] = {at, at + Point{width, 0}, at - Point{width, 0}, at + Point{0, size}};
	const auto* const free = std::ranges::find_if_not(places, isTaken);
	at = free == std::end(places) ? at : *free;
	texts.push_back({at, std::move(text), size, color});
}

void FlyingTexts::advance(double elapsed)
{
	for (Flying& text : texts) {
		text.age += elapsed;
	}
	std::erase_if(texts, [](const Flying& text) { return text.age >= length; });
}

void FlyingTexts::draw(Canvas& canvas) const
{
	constexpr double jump = 0.15;
	constexpr double height = 34;
	for (const Flying& text : texts) {
		const double rise = height * std::min(1.0, text.age / jump);
		const double width = text.size * static_cast<double>(text.text.size());
		const TextStyle style{.size = text.size,
		                      .color = text.color,
		                      .align = TextStyle::Align::Centre,
		                      .outline = text.size / 9,
		                      .outlineColor = palette::ink};
		canvas.setOpacity(std::min(1.0, 3 * (1 - text.age / length)));
		canvas.draw(text.text, style, {text.at.x - width / 2, text.at.y + rise - text.size, width, 2 * text.size});
	}
	canvas.setOpacity(1);
}
