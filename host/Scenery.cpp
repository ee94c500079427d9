/*
 * Looks up things, places and maps in the tables of drawings and turns them into pictures or
 * images. A thing is sought in the city first and then among the stages, so the city's wins if
 * both have the name.
 */
#include "host/Scenery.h"

#include "engine/Controls.h"
#include "engine/Drawing.h"
#include "engine/Value.h"

using namespace engine;

namespace {

const Value& descriptionOf(std::string_view thing)
{
	const Value& ofCity = drawings("city")["things"][thing];
	return ofCity ? ofCity : drawings("stages")["things"][thing];
}

// Around the foot of a thing, or below the upper left corner of a map.
Rect areaOf(const Value& thing)
{
	constexpr double usual = 100;
	const Value& area = thing["area"];
	// The list counts from 1: left, bottom, width, height. The default of 100 also keeps
	// makeThing() from dividing by a missing size.
	return {area[1].number(), area[2].number(), area[3].number(usual), area[4].number(usual)};
}

std::shared_ptr<const Picture> paint(const Value& thing)
{
	return thing ? Drawing(thing["shapes"]).picture(areaOf(thing)) : nullptr;
}

} // namespace

std::shared_ptr<Image> makeThing(std::string_view name, Point foot)
{
	const auto [x, y, width, height] = areaOf(descriptionOf(name));
	auto thing = make<Image>("texture/city/" + std::string(name) + ".png", Size{width, height});
	// Puts the anchor at the foot, as a share of the size: an area from -50 with a width of 100
	// gives 0.5.
	thing->setAnchor({-x / width, -y / height});
	thing->setPosition(foot);
	return thing;
}

std::shared_ptr<const Picture> paintThing(std::string_view name)
{
	return paint(descriptionOf(name));
}

std::shared_ptr<const Picture> paintMap(std::string_view name)
{
	return paint(drawings("maps")[name]);
}

std::shared_ptr<const Picture> paintPlace(std::string_view name)
{
	constexpr Rect area{0, 0, 1500, 720};
	const Value& place = drawings("stages")["places"][name];
	Drawing drawing;
	for (const Value& part : place.items()) {
		// A part lists the name of a thing, x, y and its scale.
		const double size = part[4].number();
		const Point at{part[2].number(), part[3].number()};
		drawing.add(Drawing(descriptionOf(part[1].text())["shapes"]), Transform::of(at, 0, size, size));
	}
	return place ? drawing.picture(area) : nullptr;
}
