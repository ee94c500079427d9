/*
 * Keeps a leading walker and his followers on a street and moves them frame by frame. The
 * followers sit in an array indexed by their kind, where an empty pointer means that there is
 * none, so the loops test each slot first. The leader moves first in a frame, and the followers
 * then aim at places measured from his new position.
 */
#include "host/Party.h"

#include "host/Street.h"

#include <cmath>

Party::Party(Street& street, const Citizen& player, const Walker::Pace& pace, engine::Color titleColor,
             engine::Point place)
    : id(player.id), street(street), leader(street.add(player.skeleton, pace, place))
{
	leader->setTitle(player.name, titleColor);
}

void Party::setFollower(Follower kind, std::string_view skeleton)
{
	constexpr double flight = 34;
	auto& follower = followers[kind];
	if (follower && !skeleton.empty()) {
		return follower->setSkeleton(skeleton);
	}
	if (follower) {
		follower->removeFromParent();
		follower = nullptr;
	}
	if (!skeleton.empty()) {
		follower = street.add(skeleton, leader->pace, placeOf(kind));
		follower->setHeight(kind == Spirit ? flight : 0);
		follower->setOpacity(leader->opacity());
	}
}

void Party::setOpacity(double opacity) const
{
	leader->setOpacity(opacity);
	for (const auto& follower : followers) {
		if (follower) {
			follower->setOpacity(opacity);
		}
	}
}

void Party::leave() const
{
	leader->removeFromParent();
	for (const auto& follower : followers) {
		if (follower) {
			follower->removeFromParent();
		}
	}
}

// Behind the lord, one after the other.
engine::Point Party::placeOf(Follower kind) const
{
	// With the leader at x = 500 and looking right, Beauty belongs at 434 and Spirit at 388. Near
	// an edge, reachable() may move both to the same place.
	const double distance = kind == Beauty ? 66 : 112;
	return street.reachable(leader->position() + engine::Point{leader->looksLeft() ? distance : -distance, 0});
}

void Party::advance(double elapsed)
{
	constexpr double near = 30;
	leader->advance(elapsed);
	for (const Follower kind : {Beauty, Spirit}) {
		if (const auto& follower = followers[kind]) {
			const engine::Point place = placeOf(kind);
			const engine::Point way = place - follower->position();
			// Within this distance a follower doesn't set off, but one who is still walking
			// finishes his way before he turns to the leader.
			if (std::hypot(way.x, way.y) > near) {
				follower->walkTo(place);
			} else if (!follower->isWalking()) {
				follower->lookAt(leader->position());
			}
			follower->advance(elapsed);
		}
	}
}
