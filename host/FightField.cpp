/*
 * Decides where fighters stand, whom they attack and how they move, one step of fightStep at a
 * time. All of it works on the shared list of fighters, in which targets are indices and places
 * are numbers from 0 to 5 around a target. The usual path is chooseTarget(), then approach() until
 * reaches() is true; approach() reserves a place through freePlace() and leaves the movement to
 * walk(). spread() afterwards separates those who still overlap.
 */
#include "host/FightField.h"

#include "host/FightBlow.h"

#include <algorithm>
#include <cmath>
#include <limits>

using engine::Point;
using State = Fighter::State;

namespace {

constexpr engine::Rect ground = FightField::ground;
constexpr double leftEdge = ground.x;
constexpr double rightEdge = ground.x + ground.width;

// Attackers stand in three lanes on each side of their target.
constexpr double laneWidth = 55;
// 66, a little more than one lane, so that attackers in the outer lanes, 55 away in depth, still
// reach their target.
constexpr double reachAcross = 1.2 * laneWidth;
constexpr int lanes = 3;
constexpr int places = 2 * lanes;

// The field is seen from the side, which makes its depth look shorter.
double distance(Point a, Point b)
{
	constexpr double shortened = 1.5;
	// A gap of 100 in depth counts as 150.
	return std::hypot(a.x - b.x, shortened * (a.y - b.y));
}

// What a big body adds to the reach of its attackers.
double girth(const Fighter& fighter)
{
	// Nothing at size 1, 30 at size 1.5.
	return 60 * (fighter.size - 1);
}

// The point where somebody who comes from there meets the fighter. Buildings are as deep as the field.
Point nearestPoint(const Fighter& fighter, Point from)
{
	// Taking over the other's y makes the gap in depth 0, so a building can be attacked from any
	// lane.
	return {fighter.at.x, fighter.isBuilding() ? from.y : fighter.at.y};
}

Point onGround(Point point)
{
	return {std::clamp(point.x, leftEdge, rightEdge), std::clamp(point.y, ground.y, ground.y + ground.height)};
}

Point placeInWedge(int number, bool isOwn)
{
	constexpr double depths[] = {0.5, 0.8, 0.2, 1, 0};
	constexpr double tip = 330;
	constexpr double outside = 40;
	// The integer division makes pairs: number 0 is at the tip, 1 and 2 are 75 behind it, 3 and 4
	// are 150 behind. For the player's side that gives x = 330, 255, 255, 180, 180. Opponents
	// start at 960 and beyond, outside the ground. Big numbers can lead past the left edge, too;
	// walk() clamps its goals.
	const double behind = 75 * ((number + 1) / 2);
	return {isOwn ? tip - behind : rightEdge + outside + behind, ground.y + ground.height * depths[number % 5]};
}

// Nobody fights outside the ground.
bool isOutside(const Fighter& fighter)
{
	constexpr double tolerance = 1;
	// Only the right edge counts, since opponents enter there. The tolerance keeps those who stand
	// exactly on the edge inside.
	return fighter.at.x > rightEdge + tolerance;
}

bool isEntering(const Fighter& opponent)
{
	constexpr double entrance = 700;
	return opponent.at.x > entrance && opponent.state == State::Walking && opponent.looksLeft;
}

Point pointOf(int place, const Fighter& fighter, const Fighter& target)
{
	const double side = place < lanes ? -1 : 1;
	// Places 0 to 2 are on the left, 3 to 5 on the right, each with lanes -1, 0 and 1. Place 4 is
	// thus on the right at the target's own depth.
	const int lane = place % lanes - 1;
	// 0.9 leaves a margin: whoever has arrived is surely within the reach that reaches() checks.
	return {target.at.x + side * (0.9 * fighter.reach + girth(target)), target.at.y + lane * laneWidth};
}

} // namespace

void Fighter::turnTo(int opponent)
{
	// The same opponent again changes nothing, so the reserved place survives repeated calls.
	if (opponent != target) {
		target = opponent;
		place = nobody;
	}
}

void FightField::add(const Troop& troop, bool isOwn)
{
	constexpr double wall = 50;
	int number = 0;
	for (const Warrior& warrior : troop) {
		Fighter fighter{warrior};
		fighter.sheet = raised(fighter.sheet);
		fighter.hp = fighter.sheet.hp;
		// Targets are looked up by this index, so fighters must not be removed or reordered; the
		// fallen stay in the list.
		fighter.id = static_cast<int>(fighters.size());
		fighter.isOwn = isOwn;
		fighter.looksLeft = !isOwn;
		// The number grows only for those who aren't buildings, so that buildings leave no gaps in
		// the wedge.
		fighter.at = fighter.isBuilding() ? Point{isOwn ? leftEdge + wall : rightEdge - wall, ground.centre().y}
		                                  : placeInWedge(number++, isOwn);
		// The list may move its elements here. References to fighters from before the call are
		// invalid afterwards.
		fighters.push_back(std::move(fighter));
	}
}

const Fighter* FightField::chooseTarget(const Fighter& fighter,
                                        const std::function<bool(const Fighter&)>& condition) const
{
	// Whoever attacks a building turns to those who come to its help.
	const Fighter* const target = fighter.target != Fighter::nobody ? &fighters[fighter.target] : nullptr;
	// A valid target is kept even if another is cheaper by now, which prevents turning to and fro.
	if (target && !target->hasFallen() && !target->isBuilding() && condition(*target)) {
		return target;
	}
	// Friends spread over their opponents, heroes cover their lord, and buildings can wait.
	constexpr double crowd = 60;
	constexpr double cover = 90;
	constexpr double patience = 500;
	const Fighter* best = nullptr;
	double lowest = std::numeric_limits<double>::max();
	for (const Fighter& other : fighters) {
		if (other.isOwn == fighter.isOwn || other.hasFallen() || isOutside(other) || !condition(other)) {
			continue;
		}
		// Those who storm take the first building in the list, however far away it is.
		if (fighter.storms && other.isBuilding()) {
			return &other;
		}
		double cost = distance(fighter.at, other.at);
		cost += other.rank == Warrior::Rank::Lord ? cover : other.isBuilding() ? patience : 0;
		for (const Fighter& friendly : fighters) {
			// An opponent 100 away with two attackers costs 220, so a free one 200 away is
			// preferred. The fighter himself doesn't count as crowd.
			cost += friendly.target == other.id && friendly.id != fighter.id && !friendly.hasFallen() ? crowd : 0;
		}
		if (cost < lowest) {
			lowest = cost;
			best = &other;
		}
	}
	return best;
}

bool FightField::reaches(const Fighter& fighter, const Fighter& target)
{
	const Point gap = nearestPoint(target, fighter.at) - fighter.at;
	// Ranged fighters ignore the depth; the others must be within a lane or so.
	return !isOutside(fighter) && std::abs(gap.x) <= fighter.reach + girth(target) &&
	       (fighter.isRanged() || std::abs(gap.y) <= reachAcross);
}

bool FightField::isInArea(const FightSkill& skill, const Fighter& user, const Fighter& target, const Fighter& other)
{
	using Area = FightSkill::Area;
	const double range = skill.range + girth(other);
	const Point aim = nearestPoint(target, user.at);
	const Point place = nearestPoint(other, user.at);
	const Point gap = place - user.at;
	if (isOutside(other)) {
		return false;
	}
	switch (skill.area) {
	case Area::Ahead:
		// Ahead means the side on which the target is, whichever way the user looks at the moment.
		return (gap.x < 0) == (aim.x < user.at.x) && std::abs(gap.x) <= range && std::abs(gap.y) <= reachAcross;
	// The range is measured around the target, but nobody is hit if the target itself is out of
	// the user's reach.
	case Area::Target: return reaches(user, target) && distance(nearestPoint(other, aim), aim) <= range;
	default: return distance(place, user.at) <= range;
	}
}

int FightField::freePlace(const Fighter& fighter, const Fighter& target) const
{
	bool taken[places] = {};
	for (const Fighter& other : fighters) {
		// approach() asks only for fighters without a place, so nobody blocks himself here.
		if (other.target == target.id && other.place != Fighter::nobody && !other.hasFallen()) {
			taken[other.place] = true;
		}
	}
	// Lords share a place rather than wait.
	constexpr double never = std::numeric_limits<double>::infinity();
	// An infinite way is never shorter than the best, so others get nobody when all places are
	// taken. A lord pays 1000 instead: he prefers any free place and shares the nearest one
	// otherwise.
	const double reluctance = fighter.rank == Warrior::Rank::Lord ? 1000 : never;
	int best = Fighter::nobody;
	double shortest = never;
	for (int place = 0; place < places; ++place) {
		const Point point = pointOf(place, fighter, target);
		const double way = distance(fighter.at, point) + (taken[place] ? reluctance : 0);
		// Beside a target near the edge, a whole side can be missing: at x = 60 with a reach of
		// 95, the left places would be at -25.5. The depth isn't checked, as walk() clamps it.
		if (point.x >= leftEdge && point.x <= rightEdge && way < shortest) {
			shortest = way;
			best = place;
		}
	}
	return best;
}

void FightField::approach(Fighter& fighter, const Fighter& target)
{
	// The player's side awaits the next wave, so that the fight stays in the middle of the screen.
	const bool arrives = std::ranges::all_of(
	    fighters, [](const Fighter& other) { return other.isOwn || other.hasFallen() || isEntering(other); });
	if (fighter.isOwn && arrives) {
		regroup(fighter);
		return;
	}
	// Attackers stay on the side from which they come.
	const double side = fighter.at.x < target.at.x ? -1 : 1;
	const auto beside = [&](double gap) { return Point{target.at.x + side * gap, fighter.at.y}; };
	if (fighter.isRanged() || target.isBuilding()) {
		walk(fighter, beside(0.9 * fighter.reach));
		return;
	}
	if (fighter.place == Fighter::nobody) {
		fighter.place = freePlace(fighter, target);
	}
	// Without a place, the fighter waits at twice his reach and asks again in the next step, since
	// his place is still nobody.
	const bool waits = fighter.place == Fighter::nobody;
	walk(fighter, waits ? beside(2 * fighter.reach) : pointOf(fighter.place, fighter, target));
}

void FightField::keepDistance(Fighter& archer, const Fighter& target)
{
	constexpr double tooNear = 0.4;
	// Slow enough for the attackers to follow.
	constexpr double pace = 0.5;
	if (archer.isRanged() && distance(archer.at, target.at) < tooNear * archer.reach) {
		const double away = archer.at.x < target.at.x ? -1 : 1;
		// The goal is a full reach away, but each call makes just one step and checks the distance
		// anew. With a reach of 300, the retreat ends at a distance of 120.
		walk(archer, {archer.at.x + away * archer.reach, archer.at.y}, pace);
	}
}

void FightField::regroup(Fighter& fighter)
{
	// Uses the id, which also counts buildings and earlier troops, so this place can differ from
	// the one in add(). Opponents stop at the right edge, because walk() clamps the goal.
	if (walk(fighter, placeInWedge(fighter.id, fighter.isOwn))) {
		// Towards the opponents.
		fighter.looksLeft = !fighter.isOwn;
	}
}

bool FightField::walk(Fighter& fighter, Point to, double pace)
{
	to = onGround(to);
	const Point way = to - fighter.at;
	const double length = distance(fighter.at, to);
	const double step = pace * fighter.speed * fightStep;
	// Prevents overshooting, and a division by 0 when the fighter is already there. At speed 150,
	// a step is 5 long.
	if (length <= step) {
		fighter.at = to;
		fighter.state = State::Standing;
		return true;
	}
	// The length contains the stretched depth, so movement into the depth is slower: 5 across, but
	// about 3.3 straight up or down.
	fighter.at = fighter.at + way * (step / length);
	fighter.looksLeft = way.x < 0;
	fighter.state = State::Walking;
	return false;
}

void FightField::pushBack(Fighter& fighter, const Fighter& by)
{
	constexpr double way = 60;
	if (fighter.rank == Warrior::Rank::Soldier) {
		// The direction is that in which the attacker looks. Other ranks stand firm.
		fighter.at = onGround({fighter.at.x + (by.looksLeft ? -way : way), fighter.at.y});
	}
}

void FightField::spread()
{
	constexpr double width = 70;
	constexpr double height = 50;
	constexpr double way = 60 * fightStep;
	const auto standsThere = [](const Fighter& fighter) { return !fighter.hasFallen() && !fighter.isBuilding(); };
	const auto move = [](Fighter& fighter, double by) {
		if (fighter.state != State::Walking) {
			// Only the depth changes, so that the distance to a target across the field stays as
			// it is.
			fighter.at.y = std::clamp(fighter.at.y + by, ground.y, ground.y + ground.height);
		}
	};
	for (auto one = fighters.begin(); one != fighters.end(); ++one) {
		if (!standsThere(*one)) {
			continue;
		}
		// Starts after the first fighter, so that each pair is handled once.
		for (auto other = std::next(one); other != fighters.end(); ++other) {
			const Point gap = other->at - one->at;
			if (std::abs(gap.x) < width && std::abs(gap.y) < height && standsThere(*other)) {
				// At equal depth, the one moves down in y and the other up, so even fighters on
				// the same spot come apart.
				move(*one, gap.y < 0 ? way : -way);
				move(*other, gap.y < 0 ? -way : way);
			}
		}
	}
}
