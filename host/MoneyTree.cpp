/*
 * Draws a tree from separate parts that sway around their joints. Each part is painted into a
 * picture once and kept for all trees; a frame only works out angles, from the running time for
 * wind or from the progress of the round for shaking, and places the pictures back to front.
 */
#include "host/MoneyTree.h"

#include "engine/Canvas.h"
#include "engine/Drawing.h"
#include "engine/Picture.h"
#include "engine/Single.h"
#include "engine/Value.h"

#include <cmath>
#include <map>
#include <numbers>
#include <string>

using namespace engine;

namespace {

constexpr double fullTurn = 2 * std::numbers::pi;
// The tree stands in the middle of the lower edge.
constexpr Size treeSize{500, 480};
constexpr Point foot{treeSize.width / 2, 30};

// The drawings of drawings/tree.json, each around the joint at which it moves.
class Parts {
public:
	void draw(Canvas& canvas, const std::string& name, const Transform& place)
	{
		const Part& part = find(name);
		canvas.draw(*part.picture, place, part.area);
	}

private:
	struct Part {
		PicturePtr picture;
		Rect area;
	};

	// Paints a part when it is first asked for. The reference stays valid while others are added,
	// because a map doesn't move its entries.
	const Part& find(const std::string& name)
	{
		if (const auto known = parts.find(name); known != parts.end()) {
			return known->second;
		}
		const Drawing drawing(drawings("tree")[name]);
		const Rect area = drawing.bounds({-300, -100, 600, 700});
		// The area is kept with the picture, since it tells where the picture lies around its
		// joint.
		return parts[name] = {drawing.picture(area), area};
	}

	std::map<std::string, Part> parts;
};

// What grows on the tree, from back to front: the place where it hangs, measured from the tree's foot.
struct Growth {
	const char* part;
	Point place;
	double size = 1;
};

constexpr Growth growths[] = {
    {"shady leaves", {-70, 300}, 1.25},
    {"shady leaves", {80, 305}, 1.2},
    {"trunk", {}},
    {"leaves", {-112, 236}, 1.1},
    {"leaves", {114, 240}, 1.1},
    {"leaves", {2, 318}, 1.35},
    {"yuanbao", {-150, 214}},
    {"coin", {-104, 206}},
    {"coin", {-62, 238}, 0.9},
    {"coin", {-36, 282}, 0.9},
    {"yuanbao", {6, 264}, 1.1},
    {"coin", {54, 284}, 0.9},
    {"coin", {82, 212}},
    {"yuanbao", {126, 206}},
    {"coin", {164, 230}, 0.9},
};

} // namespace

MoneyTree::MoneyTree(std::string_view effect, std::string_view action, bool loops, std::string_view endEvent)
    : UIEffect(effect, action, loops, endEvent), isShaken(action == "animation2")
{
	setContentSize(treeSize);
}

void MoneyTree::draw(Canvas& canvas) const
{
	Parts& parts = single<Parts>();
	// Shaking makes three swings in a round, wind one in five seconds.
	const double swings = isShaken ? 3 * round : 0.2 * seconds;
	// While the round goes from 0 to 1, shaking swells to 9 in the middle and dies down to 0, so
	// the tree starts and ends at rest.
	const double strength = isShaken ? 9 * std::sin(std::numbers::pi * round) : 1.5;
	// Whatever is farther from the foot follows later.
	const auto swing = [=](double lateness) { return strength * std::sin(fullTurn * (swings - lateness)); };

	const Transform ground = Transform::of(foot, 0, 1, 1);
	parts.draw(canvas, "backdrop", ground);
	parts.draw(canvas, "ground", ground);
	// The whole tree leans a little, and everything on it leans along: at most 0.4 * 1.5 = 0.6 in
	// the wind.
	const Transform tree = ground * Transform::of({}, 0.4 * swing(0), 1, 1);
	for (const Growth& growth : growths) {
		// A share of a swing: the leaves at {2, 318} follow 0.212 + 0.001 = 0.213 of a swing
		// later.
		const double lateness = growth.place.y / 1500 + growth.place.x / 2000;
		// The trunk starts at the foot and gets no angle of its own, or it would come loose from
		// the ground.
		const bool hangs = growth.place.y > 0;
		const double angle = hangs ? 1.5 * swing(lateness) : 0;
		parts.draw(canvas, growth.part, tree * Transform::of(growth.place, angle, growth.size, growth.size));
	}
}
