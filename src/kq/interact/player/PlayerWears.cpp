#include "kq/interact/player/PlayerWears.h"

#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/WashedWearDM.h"
#include "kq/dm/WearDM.h"
#include "kq/model/PubModel.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/Wear.h"

#include <algorithm>
#include <functional>

using engine::Value;

PlayerWears::PlayerWears()
    : wears({&User::wears}, [](const User& user) { return decodeWashedWearsByData(user.wears); }),
      usedWears({&User::usedWears}, [](const User& user) { return decodeWashedWearsByData(user.usedWears); })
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
	std::ranges::stable_sort(sorted, std::greater(), [](const WearPtr& wear) { return wear->power(); });
	return sorted;
}

WearPtr PlayerWears::getUsedWear(const Value& em_wear) const
{
	const auto worn = getUsedWears().find(static_cast<int>(em_wear.integer()));
	return worn == getUsedWears().end() ? nullptr : worn->second;
}

PlayerWears::Wears PlayerWears::decodeWashedWearsByData(const Value& bytes)
{
	Wears wears;
	for (const auto& record : unpack<packed::Wear>(bytes)) {
		if (const auto row = PubModel::getInstance().getWear(record.id)) {
			wears[record.number] = std::make_shared<WashedWearDM>(row, record.number, record.extras);
		}
	}
	return wears;
}

std::vector<Found<HeroFashionDM>> PlayerWears::getHeroFashions() const
{
	return getHeroFashionsByData(record().heroFashions);
}

std::vector<Found<HeroFashionDM>> PlayerWears::getHeroFashionsByData(const Value& heroFashions)
{
	std::vector<Found<HeroFashionDM>> fashions;
	for (const packed::Id& record : unpack<packed::Id>(heroFashions)) {
		if (const auto row = PubModel::getInstance().getHeroFashionById(record.id)) {
			fashions.push_back(row);
		}
	}
	return fashions;
}
