#include "kq/component/frame/Unit.h"
#include "kq/component/shop/ShopLayer.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/interact/InteractGuild.h"
#include "kq/layer/Screens.h"
#include "kq/layer/guild/GuildBuilding.h"
#include "kq/model/PubModel.h"
#include "vtk/dp/Guild.h"
#include "vtk/dp/UserGuild.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/GuildStock.h"
#include "vtk/packed/State.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

namespace {

// The guild's shop, where members spend their contribution. A better shop sells more things. Of some there is a stock
// for the whole guild; of others, each member can buy a few a day.
class GuildShopLayer : public ShopLayer {
public:
	GuildShopLayer();

private:
	void load();
	void show();
	void onBought(const Offer& offer, const Event& reply) override;
	void onRefused() override { InteractGuild::getInstance().loadMyGuild().send(); }
};

const GuildBuilding::Kind shop{.name = "公会商店",
                               .level = &Guild::shopLevel,
                               .cost = PubDesignGlobal::guild_upgrade_shop_wealth_cost,
                               .upgrade = &AbsInteractGuild::upgradeShop,
                               .upgraded = LocaleGlobal::GUILDSHOPUP};

struct Left {
	const char* label;
	int count;
};

// How often the player can still buy what stands at this place of the design data, from 1.
Left leftOf(const Guild& guild, const UserGuild& membership, int number)
{
	constexpr int unlimited = 0xFF;
	const auto stock = unpackAt<packed::GuildStock>(guild.shopItems, number);
	if (stock.left != unlimited) {
		return {LocaleGlobal::GUILDTIMESLEFT, stock.left};
	}
	const int bought = unpackAt<packed::State>(membership.shopBuyFlag, number).state;
	return {LocaleGlobal::PERSONTIMESLEFT, std::max(0, stock.most - bought)};
}

GuildShopLayer::GuildShopLayer() : ShopLayer(EMDropLocation::SHOP_GUILD)
{
	addLayout("GuildUI_Store");
	Unit::showIn(control("Panel_Building"), engine::make<GuildBuilding>(shop));
	listen(InteractGuild::getInstance(), InteractGuild::GUILD_LOADMYGUILDRESPONSE, [this] { load(); });
}

// The server brings the shop up to date when it is asked for. What it sells stands in the guild's record.
void GuildShopLayer::load()
{
	ask(InteractGuild::getInstance().loadShopItems(),
	    {.onSuccess = [this](const Event&) { show(); }, .refusal = Refusal::Silence, .showsSpinner = false});
}

void GuildShopLayer::show()
{
	InteractGuild& interact = InteractGuild::getInstance();
	const auto& guild = interact.guild;
	if (!guild) {
		return;
	}
	std::vector<Offer> offers;
	for (const auto& row : PubModel::getInstance().getAllGuildShops()) {
		if (row->guild_level > guild->shopLevel.number()) {
			break;
		}
		const int number = static_cast<int>(offers.size()) + 1;
		const Left left = leftOf(*guild, *interact.userGuild, number);
		offers.push_back({.item = ItemVO(*row->Item),
		                  .price = ItemVO(*row->Consume),
		                  .buy = interact.buyShopItem(interact.userGuild->guild_shopKey, number),
		                  .note = left.label + std::to_string(left.count) + LocaleGlobal::TIMES,
		                  .isSoldOut = left.count == 0,
		                  .shortage = LocaleGlobal::NOTENOUGHCONTRIBUTION});
	}
	showOffers(std::move(offers), "T_ItemUnitContainer");
}

void GuildShopLayer::onBought(const Offer& offer, const Event& reply)
{
	ShopLayer::onBought(offer, reply);
	InteractGuild::getInstance().loadMyGuild().send();
}

const ScreenEntry<GuildShopLayer> entry("GuildShopLayer");

} // namespace
