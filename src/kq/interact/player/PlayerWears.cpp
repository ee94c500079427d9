/*
 * Decodes the packed accessories of the player's record into maps and offers lookups on them. Each
 * Derived pairs a decoder with the record field that it reads, so a decoder that reads another
 * field needs that one in its list too.
 */
#include "kq/interact/player/PlayerWears.h"

#include "kq/dm/WashedWearDM.h"
#include "kq/rules/Lords.h"

#include <algorithm>
#include <functional>

PlayerWears::PlayerWears()
    : wears({&User::wears}, [](const User& user) { return lords::decodeWashedWearsByData(user.wears); }),
      usedWears({&User::usedWears}, [](const User& user) { return lords::decodeWashedWearsByData(user.usedWears); })
{
}

const PlayerWears::Wears& PlayerWears::getWears() const
{
	return wears.of(record());
}

const PlayerWears::Wears& PlayerWears::getUsedWears() const
{
	return usedWears.of(record());
}

std::vector<WearPtr> PlayerWears::getWearsByPower() const
{
	std::vector<WearPtr> sorted;
	for (const auto& [place, wear] : getWears()) {
		sorted.push_back(wear);
	}
	// Accessories of equal power stay in the order of their places, because the map is walked by
	// key and the sort is stable.
	std::ranges::stable_sort(sorted, std::greater(), [](const WearPtr& wear) { return wear->power(); });
	return sorted;
}

WearPtr PlayerWears::getUsedWear(int em_wear) const
{
	const auto worn = getUsedWears().find(em_wear);
	// Both iterators belong to one map only because getUsedWears returns a reference; with a copy
	// they couldn't be compared.
	return worn == getUsedWears().end() ? nullptr : worn->second;
}

std::vector<Found<HeroFashionDM>> PlayerWears::getHeroFashions() const
{
	return lords::getHeroFashionsByData(record().heroFashions);
}
