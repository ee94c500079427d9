#include "host/Street.h"

#include "host/Scenery.h"

#include "engine/Controls.h"
#include "engine/Drawing.h"
#include "engine/Palette.h"
#include "engine/Random.h"
#include "engine/Value.h"

#include <algorithm>

using namespace engine;

namespace {

// The paving repeats the same picture.
constexpr Size slab{400, 330};
constexpr double width = 8 * slab.width;

// The edges of the area where people walk.
constexpr double margin = 60;
constexpr double front = 90;
constexpr double back = 300;
// Most people stay at the far side, where they don't hide the player and the persons with missions.
constexpr double farSide = 230;

const Value& city()
{
	return drawings("city");
}

Point pointOf(const Value& coordinates)
{
	return {coordinates[1].number(), coordinates[2].number()};
}

// A thing with the word on its board, if it has one.
std::shared_ptr<Image> build(const Value& plan)
{
	const auto thing = makeThing(plan["thing"].text(), pointOf(plan["at"]));
	if (const Value& sign = plan["sign"]) {
		const auto word = make<Text>(sign["word"].text(), sign["size"].number(), palette::gold);
		const Size size = thing->contentSize();
		word->setPosition(Point{thing->anchor().x * size.width, thing->anchor().y * size.height} + pointOf(sign["at"]));
		thing->addChild(word);
	}
	return thing;
}

} // namespace

Street::Street()
{
	constexpr int ground = -1000;
	setContentSize({width, slab.height});
	for (double x = 0; x < width; x += slab.width) {
		addChild(makeThing("street", {x, 0}), ground);
	}
	for (const Value& plan : city()["places"].items()) {
		const auto thing = build(plan);
		addChild(thing, depthAt(thing->position()));
	}
}

std::shared_ptr<Walker> Street::add(std::string_view skeleton, const Walker::Pace& pace, Point place)
{
	auto walker = make<Walker>(skeleton, pace);
	walker->setPosition(place);
	addChild(walker, depthAt(place));
	return walker;
}

Point Street::reachable(Point place)
{
	return {std::clamp(place.x, margin, width - margin), std::clamp(place.y, front, back)};
}

Point Street::anyPlace()
{
	return {margin + dice().real() * (width - 2 * margin), farSide + dice().real() * (back - farSide)};
}

Point Street::anyGoal()
{
	constexpr double chance = 0.1;
	return dice().real() < chance ? pointOf(city()["gate"]) : anyPlace();
}

Point Street::entrance()
{
	return pointOf(city()["entrance"]);
}

Point Street::standOf(int npc)
{
	const Value& stands = city()["stands"];
	return pointOf(stands[1 + (npc - 1) % std::max(1, static_cast<int>(stands.size()))]);
}
