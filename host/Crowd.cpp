/*
 * Keeps players strolling: each stands for a random rest, then gets a goal and walks there.
 * freePlace() compares places with the goals of the strollers and not with their present
 * positions, so that two of them don't head for the same spot. New players start at such a place,
 * with a rest.
 */
#include "host/Crowd.h"

#include "host/Street.h"

#include "engine/Random.h"

#include <algorithm>
#include <cmath>

namespace {

double anyRest()
{
	constexpr double longest = 12;
	return engine::dice().real() * longest;
}

} // namespace

void Crowd::add(const Citizen& player)
{
	if (!find(player.id)) {
		const engine::Point place = freePlace();
		strollers.push_back({Party(street, player, Walker::strolling, {}, place), place, anyRest()});
	}
}

Party* Crowd::find(int id)
{
	const auto stroller = std::ranges::find(strollers, id, [](const Stroller& each) { return each.party.id; });
	return stroller == strollers.end() ? nullptr : &stroller->party;
}

void Crowd::remove(int id)
{
	strollers.remove_if([id](const Stroller& stroller) {
		const bool isMeant = stroller.party.id == id;
		if (isMeant) {
			stroller.party.leave();
		}
		return isMeant;
	});
}

void Crowd::advance(double elapsed)
{
	for (auto& [party, goal, rest] : strollers) {
		party.advance(elapsed);
		// The rest runs down only while the lord stands, because && skips the subtraction during a
		// walk.
		if (!party.lord().isWalking() && (rest -= elapsed) < 0) {
			rest = anyRest();
			// The old goal still counts in freePlace(), which drives the stroller away from where
			// he stands.
			goal = nextGoal();
			party.lord().walkTo(goal);
		}
	}
}

// Of a few places, the one that is the farthest from everybody else and from where the player arrives. Otherwise groups
// would form in which no name can be read.
engine::Point Crowd::freePlace() const
{
	constexpr int choices = 12;
	engine::Point best;
	// Less than any distance, so that the first place is taken even if its distance is 0.
	double widest = -1;
	for (int choice = 0; choice < choices; ++choice) {
		const engine::Point place = street.anyPlace();
		const auto distance = [place](engine::Point other) { return std::hypot(place.x - other.x, place.y - other.y); };
		double nearest = distance(street.entrance());
		for (const Stroller& stroller : strollers) {
			nearest = std::min(nearest, distance(stroller.goal));
		}
		// Of two places whose nearest neighbours are 50 and 300 away, the second wins.
		if (nearest > widest) {
			best = place;
			widest = nearest;
		}
	}
	return best;
}

engine::Point Crowd::nextGoal() const
{
	constexpr double chanceOfGate = 0.1;
	return engine::dice().real() < chanceOfGate ? street.gate() : freePlace();
}

void Crowd::setOpacity(double opacity)
{
	for (const Stroller& stroller : strollers) {
		stroller.party.setOpacity(opacity);
	}
}
