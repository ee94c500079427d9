/*
 * Turns the rows of the temple's shop into offers and leaves showing and selling them to
 * ShopLayer.
 */
#include "kq/component/shop/ShopLayer.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/layer/style/TempleIcon.h"
#include "kq/model/PubModel.h"
#include "kq/util/EventManager.h"

#include "engine/Text.h"

namespace {

// Sells the cards of heroes and a few other things for the souls that the player gets for molten cards.
class StyleShopLayer : public ShopLayer {
public:
	StyleShopLayer();
};

StyleShopLayer::StyleShopLayer() : ShopLayer(0)
{
	addLayout("LayoutUi_HeroExchange");
	purchase = "兑换";
	onRelease("T_Btn_Close", {ClickSound::None}, [this] { removeFromParent(); });
	// The way to the temple in StyleHeroDetailLayer sends this event, and the shop must not stay
	// on top then.
	listen(EventManager::getInstance(), EventManager::GOTO_STYLE, [this](const Event&) { removeFromParent(); });
	// Repaints just the balance; the offers are built once, below.
	follow({&User::styleSoul}, [this] {
		control("T_SoulNumber").setText(engine::numberText(InteractUser::getInstance().record().styleSoul));
	});
	std::vector<Offer> offers;
	for (const auto& row : PubModel::getInstance().getAllStyleshop()) {
		const ItemVO item(*row->Item);
		// An offer is bought by its place in the table, counted from 1. The size is read before
		// the new offer is added, so the first row gets 0 + 1 = 1. Skipping or sorting rows in
		// this loop would make the numbers point to other goods.
		offers.push_back({.item = item,
		                  .price = ItemVO(*row->Consume),
		                  .buy = InteractHero::getInstance().exchangeStyleHero(static_cast<int>(offers.size()) + 1),
		                  .shortage = "武魂不足",
		                  .onIcon = [item] { openTempleItem(item); }});
	}
	showOffers(std::move(offers), "T_ScrollView_Icon");
}

const ScreenEntry<StyleShopLayer> entry("StyleShopLayer");

} // namespace
