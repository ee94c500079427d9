/*
 * Answers two requests about costumes: buying one from the morph shop through a trade, and wearing
 * one. Ownership is read from player.heroFashions in both.
 */
#include "kq/rules/Costumes.h"

#include "kq/dm/DropDM.h"
#include "kq/dm/MorphShopDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "vtk/packed/Id.h"

#include <algorithm>

namespace practice {

namespace {

bool owns(const Player& player, int fashion)
{
	return std::ranges::count(player.heroFashions, fashion, &packed::Id::id) > 0;
}

Reply buy(Player& player, int fashion)
{
	const auto& shop = player.design().getAllMorphShopItems();
	const auto offer = std::ranges::find_if(shop, [=](const auto& row) { return itemOf(*row->item).id == fashion; });
	// A costume that the player owns is refused before the trade, so asking twice doesn't cost
	// twice.
	if (offer == shop.end() || owns(player, fashion)) {
		return EMError::PARAM_ERROR;
	}
	if (player.vip < vipForCostume(**offer)) {
		return EMError::NOT_ENOUGH_VIP;
	}
	return player.trade({itemOf(*(*offer)->consume)}, {itemOf(*(*offer)->item)});
}

const Feature costumes([](Answers& answer) {
	answer("activiteTransformateFashion", buy);
	answer("changeHeroFashion", [](Player& player, int fashion) -> Reply {
		// Zero needs no ownership; any other id must be in heroFashions.
		if (fashion != 0 && !owns(player, fashion)) {
			return EMError::PARAM_ERROR;
		}
		player.usedheroFashion = fashion;
		return {};
	});
});

} // namespace

} // namespace practice
