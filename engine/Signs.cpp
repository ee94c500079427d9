/*
 * Chooses the name of a sign for a thing and draws signs by such names. signPicture() builds the
 * name from the tables of endings and beginnings; paintSign() has drawSign() take it apart again
 * and draw each sign in its colour.
 */
#include "engine/Signs.h"

#include "engine/Drawing.h"
#include "engine/Picture.h"
#include "engine/Text.h"
#include "engine/Value.h"

#include <ranges>

namespace engine {

namespace {

// The colours of qualities are made for letters; on areas they would be glaring.
Color calmed(Color color)
{
	const int grey = (3 * color.red + 6 * color.green + color.blue) / 10;
	// The shares 9 and 11 of 22 sum to less than 1, so colours also get darker: 220, 0, 0 becomes
	// 123, 33, 33.
	const auto channel = [grey](int value) { return (9 * value + 11 * grey) / 22; };
	return {channel(color.red), channel(color.green), channel(color.blue)};
}

Drawing drawOne(std::string_view sign)
{
	const auto words = split(sign, '/');
	return Drawing(drawings("signs")["signs"][words.front()], {{"main", words.size() > 1 ? words.back() : "gold"}});
}

} // namespace

std::string signPicture(std::string_view sign, std::string_view thing, Color color)
{
	const Value& signs = drawings("signs");
	// Shortens the name from its front, so the first match is the longest ending.
	for (std::size_t start = 0; sign.empty() && start < thing.size(); nextCharacter(thing, start)) {
		sign = signs["endings"][thing.substr(start)].text();
	}
	if (sign.empty() || sign.find('/') != sign.npos) {
		return sign.empty() ? "" : "signs/" + std::string(sign);
	}
	std::string look = colorCode(calmed(color));
	for (std::size_t end = 0; end < thing.size();) {
		nextCharacter(thing, end);
		// Longer beginnings come later and replace shorter ones.
		if (const Value& known = signs["beginnings"][thing.substr(0, end)]) {
			look = known.text();
		}
	}
	return "signs/" + std::string(sign) + "/" + look;
}

Drawing drawSign(std::string_view name)
{
	const auto signs = split(name, ',');
	Drawing drawing = drawOne(signs.front());
	for (const std::string& mark : signs | std::views::drop(1)) {
		constexpr double size = 0.52;
		// Skips the space after the comma, which must be there: of "book/green,gear" only "ear"
		// would be left.
		drawing.add(drawOne(std::string_view(mark).substr(1)), Transform::of({-2, 2}, 0, size, size));
	}
	return drawing;
}

PicturePtr paintSign(std::string_view name)
{
	constexpr Rect square{-4, -68, 72, 72};
	// Checks just the first sign, not the small ones.
	const bool isKnown = drawings("signs")["signs"][name.substr(0, name.find_first_of("/,"))].size() > 0;
	return isKnown ? drawSign(name).picture(square) : nullptr;
}

} // namespace engine
