#include "host/Puppet.h"

#include "engine/Canvas.h"
#include "engine/Picture.h"
#include "engine/Single.h"
#include "engine/Value.h"

#include <utility>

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

Puppet::Puppet(Outfit worn) : outfit(std::move(worn))
{
	for (const auto& [layer, drawing] : outfit.layers) {
		const Rect area = drawing.bounds(farthest);
		parts[layer] = {drawing.picture(area), area};
	}
}

void Puppet::arrange(const Pose& pose, const Show& show) const
{
	const Transform whole = joint(hips + pose.move + (rides() ? saddle : Point()), pose.turn);
	const Transform body = whole * joint({}, pose.lean);
	const Transform head = body * joint(neck, pose.nod);
	const Transform arms[] = {joint(shoulders[0], -pose.arms[0]), joint(shoulders[1], -pose.arms[1])};
	const auto leg = [&](int side) { return whole * joint(thighs[side], rides() ? -stirrup : -pose.legs[side]); };
	const auto hoof = [&](double x, double angle) { return whole * joint({x, hooves}, angle); };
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
	const Transform sized = place * Transform::of({}, 0, outfit.size, outfit.size);
	arrange(pose, [&](const std::string& layer, const Transform& where) {
		const Part& part = parts.at(layer);
		canvas.draw(*part.picture, sized * where, part.area, tint);
	});
}

Size Puppet::size() const
{
	return {90 * outfit.size, 130 * outfit.size};
}

PicturePtr Puppet::icon() const
{
	constexpr Pose calm{.arms = {0, -5}};
	const Point middle = hips + neck + (rides() ? saddle : Point()) + Point{0, 31};
	const Rect bust{middle.x - 48, middle.y - 48, 96, 96};
	Drawing figure;
	figure.add(Drawing(drawings("figures")["backdrop"], {{"cloth", outfit.cloth}}), joint(middle, 0));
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
	return known.emplace(skeleton, Puppet(outfitOf(skeleton))).first->second;
}
