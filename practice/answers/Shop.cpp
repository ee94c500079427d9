/*
 * Sells goods from two design tables and passes requests for the honour shop on to its own
 * functions. loadItems sends each offer with its number in propshops, and buyItem takes that
 * number back, so both must use the same table. Price and goods go through one call of
 * Player::trade, and only a successful one counts for the daily mission.
 */
#include "kq/dm/DropDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/HonourShop.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/pub/PubDesign.h"

using engine::Value;

namespace practice {

namespace {

// An offer as the client receives it. It is named by its number in the design table.
Value offer(int number, const GuildShopsDM& row)
{
	return Value::record({{"shopItemId", number},
	                      {"item", pack(Goods{itemOf(*row.Item)})},
	                      {"consume", pack(Goods{itemOf(*row.Consume)})},
	                      {"discount", row.discount}});
}

Reply loadItems(Player& player, int shop)
{
	if (shop == honourShop) {
		return loadHonourShop(player);
	}
	const auto& rows = player.design().propshops;
	Value offers = Value::list();
	// Numbers may be missing, so the loop runs to the last number and skips the gaps: rows 1, 2
	// and 4 keep these numbers.
	for (int number = 1; number <= rows.lastNumber(); ++number) {
		if (const auto row = rows[number]) {
			offers.append(offer(number, *row));
		}
	}
	return {{"shopItems", offers}};
}

Reply buyItem(Player& player, int number, int shop)
{
	if (shop == honourShop) {
		return buyForHonour(player, number);
	}
	const auto row = player.design().propshops[number];
	if (!row) {
		return EMError::PARAM_ERROR;
	}
	if (const int refusal = player.trade({itemOf(*row->Consume)}, {itemOf(*row->Item)})) {
		return refusal;
	}
	player.count(EMDailyMission::SHOP_BUY_ITEM);
	return {{"shopItemId", number}};
}

const Feature shop([](Answers& answer) {
	answer("Shop.loadShopItems", loadItems);
	answer("buyItemOfPropShopMethodTwo", buyItem);
	// The argument holds the row of the shop table and the number of packs.
	answer("autoBuyItemFromShop", [](Player& player, engine::Value rowAndCount) -> Reply {
		const auto pack = player.design().getAllAddPropShops()[rowAndCount[1]];
		const auto count = rowAndCount[2].integer();
		// Checked before the conversion to int below, which could turn a huge number into a valid
		// one.
		if (!pack || count < 1 || count > PubDesign::USER_PROP_MAX_COUNT) {
			return EMError::PARAM_ERROR;
		}
		const int packs = static_cast<int>(count);
		// Price and goods are multiplied alike: 3 packs cost three times as much.
		const int refusal = player.trade({itemOf(*pack->Consume, packs)}, {itemOf(*pack->Item, packs)});
		if (!refusal) {
			// Counts as one purchase, however many packs were bought.
			player.count(EMDailyMission::SHOP_BUY_ITEM);
		}
		return refusal;
	});
});

} // namespace

} // namespace practice
