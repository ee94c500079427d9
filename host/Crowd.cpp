#include "host/Crowd.h"

#include "host/Street.h"

#include "engine/Random.h"

#include <algorithm>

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
		strollers.push_back({Party(street, player, Walker::strolling, {}, street.anyPlace()), anyRest()});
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
	for (auto& [party, rest] : strollers) {
		party.advance(elapsed);
		if (!party.lord().isWalking() && (rest -= elapsed) < 0) {
			rest = anyRest();
			party.lord().walkTo(street.anyGoal());
		}
	}
}

void Crowd::setOpacity(double opacity)
{
	for (const Stroller& stroller : strollers) {
		stroller.party.setOpacity(opacity);
	}
}
