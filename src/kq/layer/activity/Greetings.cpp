// The offers that greet players in the city.

#include "kq/component/frame/Windows.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/FirstChargePackDM.h"
#include "kq/dm/RewardPacksDM.h"
#include "kq/dm/VipDM.h"
#include "kq/dm/VipGiftDM.h"
#include "kq/layer/PopUp.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/PubModel.h"
#include "kq/util/Effects.h"
#include "vtk/em/EMActivityViewType.h"
#include "vtk/em/EMFunction.h"

#include <algorithm>

namespace {

using Items = std::vector<ItemVO>;

// What the player can have, and a button that leads him there. The lowest one of several darkens the city.
class OfferLayer : public PopUp {
protected:
	// The layout must contain Panel_Shade, T_ItemContainer and T_Btn_Recharge, since each offer is
	// set up through these names. An empty item list is allowed.
	OfferLayer(std::string_view layout, bool hasShade, const Items& items, std::function<void()> lead)
	    : PopUp(layout, "Panel_Offer", "Button_12", ClickSound::Button)
	{
		control("Panel_Shade").setVisible(hasShade);
		showItems(control("T_ItemContainer"), items);
		onRelease("T_Btn_Recharge", std::move(lead));
	}

	// Called from the constructors of derived classes, when the base has already loaded the layout
	// that holds Panel_SpecialEffects. It isn't part of the common setup because not every offer
	// has this effect.
	void addRays() { Utils::addEffect(control("Panel_SpecialEffects"), "ui_shouchong", "animation", true); }
};

void openRecharge()
{
	openWindow("RechargeLayer");
}

Items firstPurchaseGift()
{
	// Pack 1 is the gift for the first purchase. If the table lacks it, the offer still opens, but
	// without items.
	const auto gift = PubModel::getInstance().getFirstChargePack()[1];
	return gift ? Rewards::decode(gift->rewards) : Items();
}

class FirstChargeTipsLayer : public OfferLayer {
public:
	explicit FirstChargeTipsLayer(bool hasShade)
	    : OfferLayer("ActivityUi_RechargeReward_Main_NEW", hasShade, firstPurchaseGift(), openRecharge)
	{
		addRays();
	}
};

Items lastLoginPack()
{
	const auto& packs = PubModel::getInstance().getAllSevendaysPacks();
	// Looks for the pack by its day and not by its position, so the order of the packs doesn't
	// matter. Without a pack for day 7 the list is empty.
	const auto last = std::ranges::find_if(packs, [](const auto& pack) { return pack->days == 7; });
	return last == packs.end() ? Items() : Rewards::decode((*last)->rewards);
}

class SevenDaysTipsLayer : public OfferLayer {
public:
	explicit SevenDaysTipsLayer(bool hasShade)
	    : OfferLayer("ActivityUi_SevenDays", hasShade, lastLoginPack(), [] {
		      // The check returns true if the feature can't be used yet, and then no window opens.
		      // Otherwise the hub opens at the tab for these packs.
		      if (!FunctionManager::getInstance().FunctionOpenTips(EMFunction::activity_7days_pack)) {
			      openWindow("FuliMainLayer", EMActivityViewType::SEVEN_DAYS_PACKS);
		      }
	      })
	{
	}
};

Items vipGift()
{
	// The level is fixed to fit the layout, which is made for this VIP level. Changing one calls
	// for changing the other.
	constexpr int shownLevel = 7;
	const auto vip = PubModel::getInstance().getVip(shownLevel);
	return vip ? Rewards::decode(vip->gift->rewards) : Items();
}

class VipGiftTipsLayer : public OfferLayer {
public:
	explicit VipGiftTipsLayer(bool hasShade) : OfferLayer("ActivityUi_ViewVip7", hasShade, vipGift(), openRecharge)
	{
		addRays();
	}
};

const ScreenEntry<FirstChargeTipsLayer, bool> firstCharge("FirstChargeTipsLayer", true);
const ScreenEntry<SevenDaysTipsLayer, bool> sevenDays("SevenDaysTipsLayer", true);
const ScreenEntry<VipGiftTipsLayer, bool> vip("VipGiftTipsLayer", true);

} // namespace
