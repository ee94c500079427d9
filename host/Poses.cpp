/*
 * Turns the name of a movement and a time into a pose. A table holds each movement as key poses at
 * shares of its length; movement() finds the entry, and at() blends the two keys around the
 * moment. The keys must be sorted by share, starting at 0 and ending at 1, because at() searches
 * them by bisection and steps back one key from the result.
 */
#include "host/Poses.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace {

// A field that is left out keeps the default from Pose. For the arms that means 40 and -10, not 0.
constexpr Pose ease{};
constexpr Pose breathing{.move = {0, -1}, .nod = 1.5, .arms = {43, -13}};
constexpr Pose swaying{.lean = 7, .nod = 9, .arms = {15, -20}};
constexpr Pose swayingBack{.lean = -7, .nod = -9, .arms = {15, -20}};
constexpr Pose cheering{.arms = {150, 120}, .weapon = -15};
constexpr Pose jumping{.move = {0, 11}, .nod = -5, .legs = {14, -14}, .arms = {170, 150}, .weapon = -25};
constexpr Pose guarding{.move = {-2, -2}, .lean = -6, .legs = {22, -20}, .arms = {85, 40}, .weapon = -25};
constexpr Pose hurt{.move = {-6, 0}, .lean = -20, .nod = -14, .legs = {24, -6}, .arms = {80, 50}, .weapon = -20};
// The negative turn tips the puppet over backwards, away from the side to which it looks.
constexpr Pose lying{.move = {20, 2}, .turn = -90, .nod = 4, .legs = {10, -8}, .arms = {50, -40}, .weapon = 15};
// Comes between two moments of lying in "fall": the hips rise from 2 to 6 and the body turns back
// up by 6 degrees.
constexpr Pose bouncing{.move = {18, 6}, .turn = -84, .legs = {20, -4}, .arms = {70, -20}, .weapon = 25};

// Each strike has a pose before it and one in which it lands.
constexpr Pose raised{.move = {-3, 1}, .lean = -10, .nod = 4, .legs = {14, -12}, .arms = {150, -30}, .weapon = -45};
constexpr Pose slashed{.move = {8, -1}, .lean = 16, .nod = -6, .legs = {38, -28}, .arms = {72, -40}, .weapon = 78};
constexpr Pose drawnBack{.move = {-5, -1}, .lean = -8, .legs = {16, -16}, .arms = {-5, 30}, .weapon = 76};
constexpr Pose thrust{.move = {12, -2}, .lean = 18, .nod = -10, .legs = {44, -34}, .arms = {82, -50}, .weapon = 78};
constexpr Pose swungBack{.move = {-4, 0}, .lean = -14, .nod = 8, .legs = {14, -14}, .arms = {-40, 20}, .weapon = -110};
constexpr Pose swept{.move = {8, 0}, .lean = 12, .nod = -4, .legs = {30, -30}, .arms = {100, -60}, .weapon = 95};
constexpr Pose leaping{.move = {0, 18}, .lean = -12, .nod = 6, .legs = {50, -20}, .arms = {165, 120}, .weapon = -40};
constexpr Pose chopped{.move = {10, -3}, .lean = 26, .nod = -8, .legs = {42, -36}, .arms = {60, -60}, .weapon = 95};
constexpr Pose aiming{.lean = -4, .legs = {16, -16}, .arms = {88, 76}};
constexpr Pose loosed{.move = {-2, 0}, .lean = -9, .legs = {18, -16}, .arms = {88, 10}, .weapon = 6};
constexpr Pose calling{.move = {0, 5}, .lean = -8, .nod = -6, .legs = {6, -6}, .arms = {155, 130}, .weapon = -20};
constexpr Pose casting{.move = {4, 0}, .lean = 12, .legs = {24, -18}, .arms = {90, 80}, .weapon = 35};

// Two steps, in which the legs swing by this angle.
std::vector<Pose> steps(double leg, double up, double lean)
{
	// The arms swing against the legs, and the head takes back half of the lean. For steps(30, 2,
	// 3) the first pose has legs at 30 and -30 and arms at 32.5 and 5; in the pose between the
	// steps the legs are at 0, the arms at 40 and -10, and the hips 2 higher.
	const auto step = [=](double angle, double height) {
		return Pose{.move = {0, height},
		            .lean = lean,
		            .nod = -lean / 2,
		            .legs = {angle, -angle},
		            .arms = {40 - angle / 4, -10 + angle / 2}};
	};
	return {step(leg, 0), step(0, up), step(-leg, 0), step(0, up)};
}

// Goes through the poses at a steady pace, again and again.
Movement cycle(double length, const std::vector<Pose>& poses)
{
	Movement movement{length, Movement::End::Repeat, {}};
	// One key more than there are poses: the first pose comes again at share 1, so that the
	// movement repeats without a jump. Two poses give keys at 0, 0.5 and 1; a single one gives two
	// equal keys, at 0 and 1.
	for (std::size_t i = 0; i <= poses.size(); ++i) {
		movement.keys.push_back({static_cast<double>(i) / poses.size(), poses[i % poses.size()]});
	}
	return movement;
}

Movement strike(double length, const Pose& before, const Pose& landing)
{
	// A strike of 0.5 seconds is drawn back at 0.15, lands at 0.25, holds that pose until 0.35 and
	// is at ease again at 0.5.
	return {length, Movement::End::Stand, {{0, ease}, {0.3, before}, {0.5, landing}, {0.7, landing}, {1, ease}}};
}

// The keys are views of string literals, which outlive the map. "stand" has to remain, because
// movement() falls back to it.
const std::map<std::string_view, Movement> movements{
    {"stand", cycle(2.4, {ease, breathing})},
    {"walk", cycle(0.6, steps(30, 2, 3))},
    {"run", cycle(0.4, steps(52, 5, 14))},
    {"win", cycle(0.8, {cheering, jumping})},
    {"dizzy", cycle(1.2, {swayingBack, swaying})},
    {"lie", cycle(1, {lying})},
    {"slash", strike(0.5, raised, slashed)},
    {"thrust", strike(0.5, drawnBack, thrust)},
    {"sweep", strike(0.6, swungBack, swept)},
    {"chop", strike(0.7, leaping, chopped)},
    {"shoot", strike(0.7, aiming, loosed)},
    {"cast", strike(0.8, calling, casting)},
    {"hit", {0.35, Movement::End::Stand, {{0, hurt}, {0.4, hurt}, {1, ease}}}},
    {"fall", {0.5, Movement::End::Stay, {{0, hurt}, {0.7, lying}, {0.85, bouncing}, {1, lying}}}},
    {"defend", {0.2, Movement::End::Stay, {{0, ease}, {1, guarding}}}},
};

Pose between(const Pose& a, const Pose& b, double share)
{
	const auto mix = [share](double from, double to) { return from + (to - from) * share; };
	// The values follow the order of the fields in Pose. A field added there must be mixed here
	// too, or blended poses would have its default.
	return {{mix(a.move.x, b.move.x), mix(a.move.y, b.move.y)},
	        mix(a.turn, b.turn),
	        mix(a.lean, b.lean),
	        mix(a.nod, b.nod),
	        {mix(a.legs[0], b.legs[0]), mix(a.legs[1], b.legs[1])},
	        {mix(a.arms[0], b.arms[0]), mix(a.arms[1], b.arms[1])},
	        mix(a.weapon, b.weapon)};
}

} // namespace

Pose Movement::at(double seconds) const
{
	// A repeated movement uses the fraction of its current round: "walk" lasts 0.6 seconds, so
	// 0.75 seconds give 1.25 rounds and a share of 0.25. It needs a time of at least 0, since a
	// negative share would lie before the first key. The other two kinds are treated alike here
	// and hold their last key once the time is over.
	const double share = end == End::Repeat ? std::fmod(seconds / length, 1) : std::clamp(seconds / length, 0.0, 1.0);
	// Finds the first key after the share, so the two keys around it never have equal shares and
	// the division below is never by zero. At share 1 there is no later key, and the last pose
	// counts.
	const auto next = std::ranges::upper_bound(keys, share, {}, &Key::share);
	if (next == keys.end()) {
		return keys.back().pose;
	}
	const Key& last = *std::prev(next);
	const double way = (share - last.share) / (next->share - last.share);
	// Eases in and out of each key: a quarter of the way gives about 0.16, half of it exactly 0.5.
	return between(last.pose, next->pose, way * way * (3 - 2 * way));
}

const Movement& movement(std::string_view name)
{
	const auto known = movements.find(name);
	return known == movements.end() ? movements.at("stand") : known->second;
}

std::vector<std::string> movementNames()
{
	// The names come out in alphabetical order, the order of the map.
	std::vector<std::string> names;
	for (const auto& [name, movement] : movements) {
		names.emplace_back(name);
	}
	return names;
}
