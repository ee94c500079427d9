#include "engine/Signs.h"

#include "engine/Drawing.h"
#include "engine/Picture.h"
#include "engine/Text.h"
#include "engine/Value.h"

namespace engine {

namespace {

// The colours of qualities are made for letters; on areas they would be glaring.
Color calmed(Color color)
{
	const int grey = (3 * color.red + 6 * color.green + color.blue) / 10;
	const auto channel = [grey](int value) { return (9 * value + 11 * grey) / 22; };
	return {channel(color.red), channel(color.green), channel(color.blue)};
}

} // namespace

std::string signPicture(std::string_view sign, std::string_view thing, Color color)
{
	const Value& endings = drawings("signs")["endings"];
	for (std::size_t start = 0; sign.empty() && start < thing.size(); nextCharacter(thing, start)) {
		sign = endings[thing.substr(start)].text();
	}
	return sign.empty() ? "" : "signs/" + std::string(sign) + "/" + colorCode(calmed(color));
}

PicturePtr paintSign(std::string_view name)
{
	const auto words = split(name, '/');
	const Value& shapes = drawings("signs")["signs"][words.front()];
	const std::string color = words.size() > 1 ? words.back() : "gold";
	constexpr Rect square{-4, -68, 72, 72};
	return shapes ? Drawing(shapes, {{"main", color}}).picture(square) : nullptr;
}

} // namespace engine
