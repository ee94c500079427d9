/*
 * Keeps a list of texts that each have a fixed place and an age. add() looks for a place where no
 * other text stands, advance() ages them in every frame and drops those past their time, and
 * draw() derives height and opacity from the age alone.
 */
#include "host/FlyingTexts.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"
#include "engine/Palette.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <utility>

using namespace engine;

namespace {

constexpr int living = Node::ownTag - 1;
constexpr double length = 0.8;

// Digits are a little more than half as wide as high; the rest is room between two numbers.
double widthOf(std::string_view text, double size)
{
	return 0.6 * size * static_cast<double>(text.size()) + 0.2 * size;
}

} // namespace

FlyingTexts::FlyingTexts()
{
	run(everyFrame([this](double elapsed) { advance(elapsed); }), living);
}

void FlyingTexts::add(Point at, std::string text, double size, Color color)
{
	// Where a text can stand, in its own widths and heights: at first in its place, then above it and beside it.
	static constexpr Point spots[] = {{0, 0}, {0, 1}, {1, 0.5}, {-1, 0.5}, {0, 2}, {1, 1.5}, {-1, 1.5}, {0, 3}};
	const double width = widthOf(text, size);
	// For a text 50 wide and 25 high, the spot {1, 0.5} lies 50 to the right and 12.5 higher.
	const auto placeOf = [&](Point spot) { return at + Point{spot.x * width, spot.y * size}; };
	const auto isFree = [&](Point spot) {
		return std::ranges::none_of(texts, [&, place = placeOf(spot)](const Flying& other) {
			const Point gap = other.at - place;
			// Two texts collide only if they are too close in both directions. Resting places are
			// compared, without the rise.
			return std::abs(gap.x) < (width + widthOf(other.text, other.size)) / 2 &&
			       std::abs(gap.y) < (size + other.size) / 2;
		});
	};
	const auto* const free = std::ranges::find_if(spots, isFree);
	// If all spots are taken, the text stands in its first place and covers others.
	texts.push_back({free == std::end(spots) ? at : placeOf(*free), std::move(text), size, color});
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
		// Full for two thirds of the time, then fading: at 0.64 of 0.8 seconds it is 3 * 0.2 =
		// 0.6.
		canvas.setOpacity(std::min(1.0, 3 * (1 - text.age / length)));
		canvas.draw(text.text, style, {text.at.x - width / 2, text.at.y + rise - text.size, width, 2 * text.size});
	}
	// Otherwise whatever is drawn next on this canvas would be faded too.
	canvas.setOpacity(1);
}
