#include "kq/dm/WearDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/Extra.h"
#include "vtk/packed/Wear.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubQuality.h"

#include <algorithm>
#include <utility>

namespace practice {

namespace {

using Wears = Numbered<packed::Wear>;

// The extra property that the latest washing of a worn accessory has replaced. The player can buy it back.
struct WashedAway {
	int wear = 0; // 0 if there is none
	int place = 0;
	packed::Extra extra;
};

// Null if there is no accessory at this place.
packed::Wear* at(Wears& wears, int place)
{
	packed::Wear* const wear = wears[place];
	return wear && wear->id > 0 ? wear : nullptr;
}

// An accessory that the lord wears, and one from the bag that is used for it.
struct Pair {
	Pair(Player& player, int wornPlace, int bagPlace)
	    : worn(at(player.usedWears, wornPlace)), other(at(player.wears, bagPlace)),
	      wornRow(player.design().getWear(worn ? worn->id : 0)),
	      otherRow(player.design().getWear(other ? other->id : 0))
	{
	}

	// An EMError if the two can't be used together.
	int check(const Player& player) const
	{
		if (!wornRow || !otherRow || wornRow->em_wear != otherRow->em_wear) {
			return EMError::PARAM_ERROR;
		}
		if (std::min(wornRow->quality, otherRow->quality) < EMQuality::BLUE) {
			return EMError::NOT_ENOUGH_QUALITY;
		}
		return player.level < otherRow->requireLevel ? EMError::NOT_ENOUGH_LEVEL : EMError::SUCCESS;
	}

	packed::Wear* const worn;
	packed::Wear* const other;
	const Found<WearDM> wornRow;
	const Found<WearDM> otherRow;
};

int payCoin(Player& player, double price)
{
	return player.trade({{.em_properties = EMProperties::COIN, .count = static_cast<int>(price)}});
}

// What the lord has worn until then comes into the bag.
Reply putOn(Player& player, int place)
{
	packed::Wear* const wear = at(player.wears, place);
	const auto row = player.design().getWear(wear ? wear->id : 0);
	if (!row) {
		return EMError::PARAM_ERROR;
	}
	if (player.level < row->requireLevel) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	std::swap(*wear, *player.usedWears[row->em_wear]);
	player.of<WashedAway>() = {};
	return {};
}

// The accessory from the bag is used up. One of its extra properties takes the place of the chosen one.
Reply wash(Player& player, int wornPlace, int place, int bagPlace)
{
	const Pair pair(player, wornPlace, bagPlace);
	if (const int refusal = pair.check(player)) {
		return refusal;
	}
	const auto isSet = [](const packed::Extra& extra) { return extra.value > 0; };
	const auto sources = std::ranges::count_if(pair.other->extras, isSet);
	const auto places =
	    std::min<std::ptrdiff_t>(std::ranges::count_if(pair.worn->extras, isSet) + 1, std::ssize(pair.worn->extras));
	if (sources == 0 || place < 1 || place > places) {
		return EMError::PARAM_ERROR;
	}
	const double price = PubDesignGlobal::wear_wash_coin_required(pair.wornRow->requireLevel);
	if (const int refusal = payCoin(player, price)) {
		return refusal;
	}
	const auto drawn = player.server.dice.whole(1, sources);
	packed::Extra& washed = pair.worn->extras.at(static_cast<std::size_t>(place - 1));
	player.of<WashedAway>() = {wornPlace, place, std::exchange(washed, pair.other->extras.at(drawn - 1))};
	*pair.other = {};
	player.count(EMDailyMission::WEAR_WASH);
	return {{"targetWear_prop_index", drawn}};
}

Reply bringBack(Player& player, bool isWanted)
{
	const WashedAway last = std::exchange(player.of<WashedAway>(), {});
	if (!isWanted) {
		return {};
	}
	packed::Wear* const worn = at(player.usedWears, last.wear);
	if (!worn || last.extra.value == 0) {
		return EMError::PARAM_ERROR;
	}
	if (const int refusal =
	        player.trade({{.em_properties = EMProperties::MONEY, .count = PubDesignGlobal::MONEY_RECOVER_WEAR_WASH}})) {
		player.of<WashedAway>() = last;
		return refusal;
	}
	worn->extras.at(static_cast<std::size_t>(last.place - 1)) = last.extra;
	return {};
}

// The lord puts on the better accessory, and the two exchange their extra properties.
Reply transfer(Player& player, int wornPlace, int bagPlace)
{
	const Pair pair(player, wornPlace, bagPlace);
	if (const int refusal = pair.check(player)) {
		return refusal;
	}
	const double price = PubDesignGlobal::wear_transfer_prop_coin_cost(pair.otherRow->requireLevel);
	if (const int refusal = payCoin(player, price)) {
		return refusal;
	}
	std::swap(pair.worn->id, pair.other->id);
	player.of<WashedAway>() = {};
	return {};
}

int priceOf(const WearDM& row)
{
	constexpr int ofLevel = 50;
	return static_cast<int>(PubQuality::wear_sell_em_quality_ratio_coin_get(row.quality)) * ofLevel * row.requireLevel;
}

template <class Chosen>
Reply sell(Player& player, Chosen isChosen)
{
	int coin = 0;
	for (packed::Wear& wear : player.wears) {
		const auto row = player.design().getWear(wear.id);
		if (row && isChosen(wear, *row)) {
			coin += priceOf(*row);
			wear = {};
		}
	}
	return coin > 0 ? player.give({{.em_properties = EMProperties::COIN, .count = coin}}) : EMError::PARAM_ERROR;
}

const Feature accessories([](Answers& answer) {
	answer("changeWear", putOn);
	answer("washWear", wash);
	answer("decideLastWashWear", bringBack);
	answer("transferWearProp", transfer);
	answer("sellWears", [](Player& player, int place) {
		const packed::Wear* const chosen = player.wears[place];
		return sell(player, [chosen](const packed::Wear& wear, const WearDM&) { return &wear == chosen; });
	});
	answer("autoSellWears", [](Player& player, engine::Value qualities) {
		return sell(player, [&qualities](const packed::Wear&, const WearDM& row) {
			return std::ranges::find(qualities.items(), row.quality) != qualities.items().end();
		});
	});
});

} // namespace

} // namespace practice
