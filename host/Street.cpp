#include "host/Street.h"

#include "host/Scenery.h"

#include "engine/Controls.h"
#include "engine/Drawing.h"
#include "engine/Palette.h"
#include "engine/Random.h"

#include <algorithm>

using namespace engine;

namespace {

// The paving repeats the same picture.
constexpr Size slab{400, 330};

// The edges of the area where people walk.
constexpr double margin = 60;
constexpr double front = 90;
constexpr double back = 300;
// Most people stay at the far side, where they don't hide the player and the persons with missions.
constexpr double farSide = 230;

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

Street::Street(std::string_view name) : plan(drawings("city")["streets"][name])
{
	constexpr int ground = -1000;
	const int length = plan["length"].toInt();
	setContentSize({length * slab.width, slab.height});
	for (int place = 0; place < length; ++place) {
		addChild(makeThing("street", {place * slab.width, 0}), ground);
	}
	for (const Value& place : plan["places"].items()) {
		const auto thing = build(place);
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

Point Street::reachable(Point place) const
{
	return {std::clamp(place.x, margin, contentSize().width - margin), std::clamp(place.y, front, back)};
}

Point Street::anyPlace() const
{
	return {margin + dice().real() * (contentSize().width - 2 * margin), farSide + dice().real() * (back - farSide)};
}

Point Street::gate() const
{
	return pointOf(plan["gate"]);
}

Point Street::entrance() const
{
	return pointOf(plan["entrance"]);
}

Point Street::standOf(int npc) const
{
	const Value& stands = plan["stands"];
	return pointOf(stands[1 + (npc - 1) % std::max(1, static_cast<int>(stands.size()))]);
}
