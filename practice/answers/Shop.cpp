#include "kq/dm/DropDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/pub/PubDesign.h"

namespace practice {

namespace {

const Feature shop([](Answers& answer) {
	// Packs of what a player was short of, by their row and how many of them.
	answer("autoBuyItemFromShop", [](Player& player, engine::Value rowAndCount) -> Reply {
		const auto pack = player.server.design().getAllAddPropShops()[rowAndCount[1]];
		const auto count = rowAndCount[2].integer();
		if (!pack || count < 1 || count > PubDesign::USER_PROP_MAX_COUNT) {
			return EMError::PARAM_ERROR;
		}
		const int packs = static_cast<int>(count);
		return player.trade({Item::of(*pack->Consume, packs)}, {Item::of(*pack->Item, packs)});
	});
});

} // namespace

} // namespace practice
