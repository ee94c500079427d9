/*
 * Loads the wares of the honour shop and turns them into offers for ShopLayer to show. The wares
 * are kept, so a change in the player's purchases or VIP level only rebuilds the offers through
 * show, without asking the server. After a refusal the wares themselves are loaded again. Daily
 * limits are worked out in offerOf, which gives a used-up offer a refusal of its own.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/shop/ShopLayer.h"
#include "kq/interact/InteractShop.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Rights.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "kq/vo/ShopItemVO.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>

namespace {

constexpr int honourShop = 1;

// Sells items for the honour that lords earn on the ladder. Most can only be bought a few times a day, and more often
// with a higher VIP level.
class ArenaShopLayer : public ShopLayer {
public:
	ArenaShopLayer();

private:
	void load();
	void show();
	// Some offers change each day.
	void onRefused() override { load(); }
	Offer offerOf(const ShopItemVO& ware) const;

	std::vector<ShopItemVO> wares;
};

int boughtToday(int shopItemId)
{
	// The record holds pairs of item id and times bought. An item without a pair hasn't been
	// bought, so it counts as 0.
	const auto purchases = PubModel::decodeTimesInfo(InteractUser::getInstance().record().shopItemBuyTimes);
	const auto found = std::ranges::find(purchases, shopItemId, &std::pair<int, int>::first);
	return found == purchases.end() ? 0 : found->second;
}

void refuse(const Utils::DailyTimes& times)
{
	// Without a next step no higher VIP level would help, so the player only gets a short tip.
	// Otherwise he learns what that level adds: 5 times now and 8 at the next step make 3 more,
	// and agreeing opens the recharge window.
	if (!times.next) {
		return showCommonTip(LocaleGlobal::lackBuyTime);
	}
	const int vip = times.next->vip;
	TipsLayer::show({.title = LocaleGlobal::tip_goto_recharge_title,
	                 .text = LocaleGlobal::vipNext_addRight(vip, times.next->times - times.current.times),
	                 .onOk = [] { openWindow("RechargeLayer"); }});
}

ArenaShopLayer::ArenaShopLayer() : ShopLayer(EMDropLocation::SHOP_PVP, "TavernUI_Item&Gift+Btn_Reward")
{
	addLayout("ArenaUI_Shop");
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::SHOPPVP, .emTopBarInfo = EMTopBarInfo::PVP_POINT, .sound = ClickSound::None});
	follow({&User::shopItemBuyTimes, &User::vip}, [this] { show(); });
	load();
}

void ArenaShopLayer::load()
{
	const auto take = [this](const Event& reply) {
		wares = PubModel::decodePropInfo(reply["shopItems"]);
		// offerOf takes the front of both lists, which is undefined for an empty one. Such wares
		// have to go before show runs.
		std::erase_if(wares, [](const ShopItemVO& ware) { return ware.item.empty() || ware.consume.empty(); });
		show();
	};
	ask(InteractShop::getInstance().loadShopItems(honourShop), {.onSuccess = take, .mustArrive = true});
}

void ArenaShopLayer::show()
{
	std::vector<Offer> offers;
	std::ranges::transform(wares, std::back_inserter(offers), [this](const ShopItemVO& ware) { return offerOf(ware); });
	showOffers(std::move(offers));
}

Offer ArenaShopLayer::offerOf(const ShopItemVO& ware) const
{
	Offer offer{.item = ware.item.front(),
	            .price = ware.consume.front(),
	            .buy = InteractShop::getInstance().buyItemOfPropShopMethodTwo(ware.shopItemId, honourShop),
	            .discount = ware.discount};
	// Only a price in arena points gets this text; other prices keep the default of Offer.
	if (offer.price.em_properties == EMProperties::PVP_POINT) {
		offer.shortage = LocaleGlobal::lackPvpPoint;
	}
	// Type 0 has no daily limit, so the offer gets neither a note nor a refusal.
	if (ware.buyLimitType != 0) {
		const Utils::DailyTimes times = Utils::calAddRigtShopBuyNum(ware.vipBuyLimitTimes);
		// With 5 purchases allowed and 2 made, the note says 3. At 5 made nothing is left, and the
		// note and the refusal both change.
		const int left = static_cast<int>(times.current.times) - boughtToday(ware.shopItemId);
		offer.note = left > 0 ? LocaleGlobal::dailyLeftBuyTimes(left) : LocaleGlobal::hadBuyMaxTimes;
		if (left <= 0) {
			// The limits are copied, since this runs when the player tries to buy, long after the
			// local variable is gone.
			offer.refuse = [times] { refuse(times); };
		}
	}
	return offer;
}

const ScreenEntry<ArenaShopLayer> entry("ArenaShopLayer");

} // namespace
