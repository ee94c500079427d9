#include "host/Scenery.h"

#include "engine/Controls.h"
#include "engine/Drawing.h"
#include "engine/Value.h"

using namespace engine;

namespace {

const Value& describe(std::string_view thing)
{
	return drawings("city")["things"][thing];
}

// Around the foot of a thing.
Rect areaOf(std::string_view thing)
{
	constexpr double usual = 100;
	const Value& area = describe(thing)["area"];
	return {area[1].number(), area[2].number(), area[3].number(usual), area[4].number(usual)};
}

} // namespace

std::shared_ptr<Image> makeThing(std::string_view name, Point foot)
{
	const auto [x, y, width, height] = areaOf(name);
	auto thing = make<Image>("texture/city/" + std::string(name) + ".png", Size{width, height});
	thing->setAnchor({-x / width, -y / height});
	thing->setPosition(foot);
	return thing;
}

std::shared_ptr<const Picture> paintThing(std::string_view name)
{
	const Value& thing = describe(name);
	return thing ? Drawing(thing["shapes"]).picture(areaOf(name)) : nullptr;
}
