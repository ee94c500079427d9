/*
 * Loads the goods of one shop from the server and turns them into offers, which the base class
 * displays. Loading starts in the constructor and is repeated by onRefused(), so the list is then
 * built anew from a fresh answer.
 */
#include "kq/component/frame/Windows.h"
#include "kq/component/shop/ShopLayer.h"
#include "kq/interact/InteractShop.h"
#include "kq/model/PubModel.h"
#include "kq/vo/ShopItemVO.h"
#include "vtk/em/EMDropLocation.h"

namespace {

// Loading and buying must name the same shop, so both requests take this number.
constexpr int itemShop = 0;

// The goods of the item shop, which sells to everybody without a limit.
class PropShopLayer : public ShopLayer {
public:
	PropShopLayer();

private:
	void load();
	void onRefused() override { load(); }
	void show(const engine::Value& shopItems);
};

PropShopLayer::PropShopLayer() : ShopLayer(EMDropLocation::SHOP_PROP, "TavernUI_Item&Gift+Btn_Reward")
{
	addLayout("TavernUI_Item&Gift");
	onRelease("Btn_RMB", [] { openWindow("RechargeLayer"); });
	load();
}

void PropShopLayer::load()
{
	ask(InteractShop::getInstance().loadShopItems(itemShop),
	    {.onSuccess = [this](const Event& reply) { show(reply["shopItems"]); }, .mustArrive = true});
}

void PropShopLayer::show(const engine::Value& shopItems)
{
	std::vector<Offer> offers;
	for (const ShopItemVO& ware : PubModel::decodePropInfo(shopItems)) {
		// The first item and the first price make up the offer. Goods lacking either are left out,
		// since front() must not be called on an empty list.
		if (!ware.item.empty() && !ware.consume.empty()) {
			offers.push_back({.item = ware.item.front(),
			                  .price = ware.consume.front(),
			                  .buy = InteractShop::getInstance().buyItemOfPropShopMethodTwo(ware.shopItemId, itemShop),
			                  .discount = ware.discount});
		}
	}
	showOffers(std::move(offers));
}

const ScreenEntry<PropShopLayer> entry("PropShopLayer");

} // namespace
