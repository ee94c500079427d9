#include "kq/dm/DropDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/pub/PubDesign.h"

namespace practice {

namespace {

const Feature shop([](Answers& answer) {
	// The argument holds the row of the shop table and the number of packs.
	answer("autoBuyItemFromShop", [](Player& player, engine::Value rowAndCount) -> Reply {
		const auto pack = player.design().getAllAddPropShops()[rowAndCount[1]];
		const auto count = rowAndCount[2].integer();
		if (!pack || count < 1 || count > PubDesign::USER_PROP_MAX_COUNT) {
			return EMError::PARAM_ERROR;
		}
		const int packs = static_cast<int>(count);
		const int refusal = player.trade({itemOf(*pack->Consume, packs)}, {itemOf(*pack->Item, packs)});
		if (!refusal) {
			player.count(EMDailyMission::SHOP_BUY_ITEM);
		}
		return refusal;
	});
});

} // namespace

} // namespace practice
