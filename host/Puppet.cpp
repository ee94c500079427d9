/*
 * Puts figures together from layers that are each drawn around their own joint. arrange() works
 * out from a pose where each layer goes and hands them from back to front to a function; drawing
 * on a canvas, icons and portraits differ in what that function does with them. Canvas drawing
 * uses painted parts from a cache, which part() fills on demand and prepare() fills ahead of time.
 * puppet() keeps one figure for each skeleton, so that its cache is shared by all who look like
 * that.
 */
#include "host/Puppet.h"

#include "engine/Background.h"
#include "engine/Canvas.h"
#include "engine/Picture.h"
#include "engine/Single.h"
#include "engine/Value.h"

#include <algorithm>

using namespace engine;

namespace {

// Each joint is given from the one above it: the hips from the ground, neck and shoulders from the hips, the hand from
// the shoulder. The first of two is nearer to the viewer.
constexpr Point hips{0, 17};
constexpr Point neck{2, 34};
constexpr Point shoulders[] = {{13, 28}, {-15, 28}};
constexpr Point hand{0, -18};
constexpr Point thighs[] = {{9, 0}, {-9, 0}};

// A rider sits higher than he would stand. The joints of the horse are given from his hips.
constexpr Point saddle{0, 25};
constexpr Point steed{0, -14};
constexpr double hooves = -22;
constexpr double stirrup = 20; // the angle of his leg

// Contains every part around its joint, and every figure around its feet.
constexpr Rect farthest{-100, -60, 200, 250};

Transform joint(Point at, double angle)
{
	return Transform::of(at, angle, 1, 1);
}

} // namespace

Puppet::Part Puppet::partOf(const Drawing& drawing)
{
	const Rect area = drawing.bounds(farthest);
	return {drawing.picture(area), area};
}

const Puppet::Part& Puppet::part(const std::string& layer) const
{
	const auto known = parts.find(layer);
	// The reference stays valid when more parts are added, because a map doesn't move its entries.
	// A layer that the outfit lacks would make at() throw; arrange() passes on only those it has.
	return known == parts.end() ? parts.emplace(layer, partOf(outfit.layers.at(layer))).first->second : known->second;
}

void Puppet::prepare() const
{
	// The task paints from its own copy of the layers and leaves the cache alone until the
	// function it returns is run. That function uses this puppet, which must therefore still exist
	// at the same address.
	background().run(
	    [this, layers = outfit.layers](std::stop_token) -> Background::Result {
		    std::map<std::string, Part, std::less<>> painted;
		    for (const auto& [layer, drawing] : layers) {
			    painted.emplace(layer, partOf(drawing)).first->second.picture->prepare();
		    }
		    // insert() skips layers that part() has added in the meantime, so references to them
		    // still hold.
		    return [this, painted] { parts.insert(painted.begin(), painted.end()); };
	    },
	    Life::endless());
}

void Puppet::arrange(const Pose& pose, const Show& show) const
{
	// The joints form a chain: the head follows the body and the body follows the hips, while the
	// legs hang from the hips and ignore the lean. A rider's hips are at a height of 17 + 25 = 42.
	const Transform whole = joint(hips + pose.move + (rides() ? saddle : Point()), pose.turn);
	const Transform body = whole * joint({}, pose.lean);
	const Transform head = body * joint(neck, pose.nod);
	// The sign changes because an arm hangs below its joint: the turn that takes the head forwards
	// would take the hand backwards.
	const Transform arms[] = {joint(shoulders[0], -pose.arms[0]), joint(shoulders[1], -pose.arms[1])};
	const auto leg = [&](int side) { return whole * joint(thighs[side], rides() ? -stirrup : -pose.legs[side]); };
	// On horseback the leg angles of the pose move the hooves, and the rider's own leg keeps the
	// angle of the stirrup. The front and back hoof of a pair swing in opposite directions.
	const auto hoof = [&](double x, double angle) { return whole * joint({x, hooves}, angle); };
	// The order decides what covers what. Weapon and shield take only their place from the arm,
	// not its turn, so their angles count from the body.
	const std::pair<std::string, Transform> places[] = {
	    {"cape", body},
	    {"mane", head},
	    {"arm", body * arms[1]},
	    {"hoof", hoof(30, pose.legs[1])},
	    {"hoof", hoof(-22, -pose.legs[1])},
	    {rides() ? "" : "leg", leg(1)},
	    {"steed", whole * joint(steed, 0)},
	    {"hoof", hoof(22, pose.legs[0])},
	    {"hoof", hoof(-30, -pose.legs[0])},
	    {"leg", leg(0)},
	    {"body", body},
	    {"weapon", body * joint(arms[0] * hand, outfit.weaponAngle + pose.weapon)},
	    {"shield", body * joint(arms[1] * hand, 0)},
	    {"arm", body * arms[0]},
	    {"head", head},
	};
	for (const auto& [layer, place] : places) {
		if (outfit.layers.contains(layer)) {
			show(layer, place);
		}
	}
}

void Puppet::draw(Canvas& canvas, const Transform& place, const Pose& pose, Color tint) const
{
	// The size is applied around the feet, so a larger figure still stands on the same spot.
	const Transform sized = place * Transform::of({}, 0, outfit.size, outfit.size);
	arrange(pose, [&](const std::string& layer, const Transform& where) {
		const Part& shown = part(layer);
		canvas.draw(*shown.picture, sized * where, shown.area, tint);
	});
}

// Animals and buildings consist of a body only.
std::optional<Rect> Puppet::beingArea() const
{
	const bool isBeing = outfit.layers.size() == 1 && outfit.layers.contains("body");
	return isBeing ? std::optional(part("body").area) : std::nullopt;
}

Size Puppet::size() const
{
	const auto being = beingArea();
	// A being is as high as the top of its area above the ground: an area from y = -17 with a
	// height of 80 gives 17 - 17 + 80 = 80. Others count as 90 by 130 whatever they wear, which a
	// size of 1.2 makes 108 by 156.
	const Size whole = being ? Size{being->width, hips.y + being->y + being->height} : Size{90, 130};
	return {whole.width * outfit.size, whole.height * outfit.size};
}

PicturePtr Puppet::icon() const
{
	constexpr Pose calm{.arms = {0, -5}};
	constexpr double usual = 96;
	const auto being = beingArea();
	// The middle of the head is 34 + 31 = 65 above the hips, so 82 above the ground. The icon then
	// shows heights from 34 to 130, and for a rider all of this is 25 higher.
	const Point head = neck + (rides() ? saddle : Point()) + Point{0, 31};
	const Point middle = hips + (being ? being->centre() : head);
	const double side = being ? std::max(being->width, being->height) : usual;
	const Rect bust{middle.x - side / 2, middle.y - side / 2, side, side};
	Drawing figure;
	// Added first so that it lies behind the figure. It is scaled with the frame: a being 192
	// across gets it at twice its size.
	figure.add(Drawing(drawings("figures")["backdrop"], {{"cloth", outfit.cloth}}),
	           Transform::of(middle, 0, side / usual, side / usual));
	arrange(calm, [&](const std::string& layer, const Transform& where) {
		if (layer != "weapon" && layer != "shield") {
			figure.add(outfit.layers.at(layer), where);
		}
	});
	return figure.picture(bust);
}

PicturePtr Puppet::portrait() const
{
	Drawing figure;
	// The empty pose is the one at ease. The size of the outfit plays no part here, nor in the
	// icon.
	arrange({}, [&](const std::string& layer, const Transform& where) { figure.add(outfit.layers.at(layer), where); });
	return figure.picture(figure.bounds(farthest));
}

const Puppet& puppet(std::string_view skeleton)
{
	struct Puppets {
		std::map<std::string, Puppet, std::less<>> all;
	};
	auto& known = single<Puppets>().all;
	if (const auto made = known.find(skeleton); made != known.end()) {
		return made->second;
	}
	// Callers may keep the reference: entries are never removed here, and adding others doesn't
	// move them.
	return known.emplace(skeleton, Puppet(outfitOf(skeleton))).first->second;
}
