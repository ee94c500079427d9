/*
 * Shows the offers of two merchants and lets players buy them or ask for new ones. Both shops
 * unpack their records through showRecords(), which turns them into offers for ShopLayer. They
 * differ in where the records come from: the visiting merchant's are handed in by the hub and
 * loaded again after each purchase, refusal or refresh, while the mystery shop reads its own from
 * the user record and follows it. Each shop checks its countdown every second, and in the mystery
 * shop the end of the countdown also asks for new offers.
 */
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroesSelect.h"
#include "kq/component/item/Costs.h"
#include "kq/component/shop/ShopLayer.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractShop.h"
#include "kq/interact/InteractUser.h"
#include "kq/util/Time.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/MerchantOffer.h"
#include "vtk/packed/MysteryOffer.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/vo/SuperMysteryShopActivityDataVO.h"

#include "engine/Text.h"

#include <optional>

using engine::Value;

namespace {

// The shops of merchants who have eight offers at a time. The player can wait for new ones or pay for them.
class MysteryShop : public ShopLayer {
protected:
	MysteryShop() : ShopLayer(EMDropLocation::SHOP_SECRET) {}

	// Record can be any packed offer that has goods, price, number and isSold. The overloads of
	// itemOf() even out whether its items are packed as Item or as ShortItem.
	template <class Record>
	void showRecords(const Value& records, Request (*buy)(int number));

private:
	// Takes a copy, since the quality may be changed before the item is made.
	static ItemVO itemOf(packed::Item item)
	{
		// Heroes have the quality of their design.
		item.quality = item.em_properties == EMProperties::HERO ? 0 : item.quality;
		return ItemVO(item);
	}
	static ItemVO itemOf(const packed::ShortItem& item)
	{
		// Going through the other overload keeps the rule about heroes in one place for both
		// packed forms.
		return itemOf(packed::Item{.em_properties = item.em_properties,
		                           .id = item.id,
		                           .level = item.level,
		                           .quality = item.quality,
		                           .advance = item.advance,
		                           .exp = item.exp,
		                           .fragments = item.fragments,
		                           .owned = item.owned,
		                           .count = item.count});
	}
};

// The function buy is called here for each offer, and the request it makes is kept in the offer
// until the player buys. It is a plain function pointer, so the lambdas passed in can't capture
// anything and get the number as their argument.
template <class Record>
void MysteryShop::showRecords(const Value& records, Request (*buy)(int number))
{
	std::vector<Offer> offers;
	for (const auto& offer : unpack<Record>(records, PubDesign::COUNT_MYSTERY_SHOP_ITEM)) {
		// The currency decides the extra texts. A price in yuanbao gets a question before the
		// purchase and no special text for a shortage; a price in soul runes gets the reverse;
		// other prices get neither.
		const int kind = offer.price.em_properties;
		offers.push_back(
		    {.item = itemOf(offer.goods),
		     .price = itemOf(offer.price),
		     .buy = buy(offer.number),
		     .isSoldOut = offer.isSold != 0,
		     .shortage = kind == EMProperties::SOUL_F ? LocaleEMError::label(EMError::NOT_ENOUGH_SOUL) : "",
		     .question = kind == EMProperties::MONEY ? LocaleGlobal::BuyUseMoney : ""});
	}
	showOffers(std::move(offers), "T_UnitContainer", {"ActivityUi_SuperMerchantUnit", "Panel_Item_Box", 4});
}

// The merchant who appears after fights in the campaign and leaves after two hours.
class SuperShopLayer : public MysteryShop {
public:
	// The server's record of the merchant (SuperMysteryShopActivityDataVO). None if he isn't there.
	explicit SuperShopLayer(const Value& record);

private:
	void show(const Value& record);
	void showTime();
	void load();
	void refresh();
	void onBought(const Offer& offer, const Event& reply) override;
	// A refusal can mean that the offers on the screen are out of date, so they are loaded again.
	void onRefused() override { load(); }

	// Holds default values until the first show(). The countdown and load() both read it.
	SuperMysteryShopActivityDataVO merchant;
};

SuperShopLayer::SuperShopLayer(const Value& record)
{
	addLayout("ActivityUi_SuperMerchant");
	// Both panels start hidden, so neither the stock nor the notice of an absent merchant appears
	// before showTime() has looked at the time.
	control("BoxInside").setVisible(false);
	control("T_Panel_None").setVisible(false);
	onRelease("T_Btn_Seek", [] { openScreen("MissionMainLayer", InteractUser::getInstance().record().levelId); });
	onRelease("Btn_Refresh", [this] { refresh(); });
	onRelease("Btn_RMB", [] { openWindow("RechargeLayer"); });
	control("Btn_Refresh/T_Value_RMB").setText(std::to_string(PubDesignGlobal::SUPER_MYSTERY_SHOP_REFRESH_MONEY_COST));
	every(1, [this] { showTime(); });
	// Without a record, the hub may still be waiting for it.
	if (!record.isNone()) {
		show(record);
	}
}

void SuperShopLayer::show(const Value& record)
{
	// The record is stored first, because the offers, the countdown and later calls of load() are
	// all taken from it.
	merchant = SuperMysteryShopActivityDataVO(record);
	showRecords<packed::MerchantOffer>(merchant.mysteryShop, [](int number) {
		return InteractActivity::getInstance().BuySuperMysteryShopItem(number);
	});
	showTime();
}

void SuperShopLayer::showTime()
{
	const std::int64_t seconds = Utils::getLeftTime(merchant.disappearTime.integer());
	control("T_Text_Times").setText(Utils::countdown(seconds));
	// Exactly one of the two panels shows: with 1 second left it is still the stock, and at 0 the
	// notice that nobody is there.
	control("BoxInside").setVisible(seconds > 0);
	control("T_Panel_None").setVisible(seconds == 0);
}

void SuperShopLayer::load()
{
	// Needs the id from an earlier record, so show() must have run before. The paths here start
	// from the merchant's buttons and offers, which are hidden until then.
	ask(InteractActivity::getInstance().loadActivityData(merchant.publicActivity_id),
	    {.onSuccess = [this](const Event& reply) { show(reply["activityDataVO"]); }, .mustArrive = true});
}

void SuperShopLayer::refresh()
{
	// The steps run from the bottom up: the cost is checked, then the player is asked, and only
	// his consent runs pay. The reply to the refresh isn't used for the offers; load() fetches
	// them afterwards.
	const auto pay = whileHere([this] {
		ask(InteractActivity::getInstance().refreshSuperMysteryShop(),
		    {.onSuccess = [this](const Event&) { load(); }, .changes = &User::money});
	});
	Costs().money(PubDesignGlobal::SUPER_MYSTERY_SHOP_REFRESH_MONEY_COST).cover([pay] {
		TipsLayer::show({.text = LocaleGlobal::RefreshUseMoney, .onOk = pay});
	});
}

void SuperShopLayer::onBought(const Offer& offer, const Event& reply)
{
	MysteryShop::onBought(offer, reply);
	// The record held here still has the bought offer as unsold, so the merchant is loaded again
	// to show it as sold out.
	load();
}

// The mystery shop, which sells for soul runes and has new offers every few hours.
class SecretShopLayer : public MysteryShop {
public:
	SecretShopLayer();

private:
	void show();
	void showTime();
	void refresh();

	// The end of the countdown after which the offers were last asked for. If the server refuses, it isn't asked again.
	std::optional<std::int64_t> askedAfter;
};

SecretShopLayer::SecretShopLayer()
{
	addLayout("ActivityUi_Merchant");
	onRelease("T_Btn_Refine", [this] { openFormation(*this); });
	onRelease("Btn_Refresh", [this] { refresh(); });
	follow({&User::soulF, &User::items, &User::mysteryShop}, [this] { show(); });
	every(1, [this] { showTime(); });
	// Shows the countdown at once instead of after the first second. If it has already run out,
	// this also asks for new offers.
	showTime();
}

void SecretShopLayer::show()
{
	const User& user = InteractUser::getInstance().record();
	control("T_AmountSoulHold").setText(engine::numberText(user.soulF));
	// A refresh order takes the place of the yuanbao price. With 3 orders the button shows X1 and
	// the token; with none it shows the price and the yuanbao picture.
	const bool hasOrder = InteractUser::getInstance().getPropCount(EMProp::SHUA_XIN_ORDER) > 0;
	engine::Widget& price = control("Btn_Refresh/T_Value_RMB");
	price.setText(hasOrder ? "X1" : std::to_string(PubDesignGlobal::MONEY_REFRESH_MYSTERY_SHOP));
	price.setPicture(hasOrder ? "texture/icon/CommonItems/Icon_Token.png" : "texture/icon/CommonItems/Icon_Rmb.png");
	showRecords<packed::MysteryOffer>(
	    user.mysteryShop, [](int number) { return InteractShop::getInstance().buyMysteryShopItem(number); });
}

void SecretShopLayer::showTime()
{
	const std::int64_t renewsAt = InteractUser::getInstance().record().shopRefreshTime;
	const std::int64_t seconds = Utils::getLeftTime(renewsAt);
	control("T_ValueRefreshTime").setText(Utils::countdown(seconds));
	// The time left stays 0 until the server sets a new end, so without askedAfter there would be
	// a request every second. If the end is 5000, the first tick at 0 asks and stores 5000, and
	// later ticks are equal and do nothing. Once the end is 9000, the values differ and the next
	// run-out asks again.
	if (seconds == 0 && askedAfter != renewsAt) {
		askedAfter = renewsAt;
		refresh();
	}
}

void SecretShopLayer::refresh()
{
	// The reply renews the offers and the countdown together, so the old 0 doesn't stand beside
	// new goods until the next tick.
	ask(InteractShop::getInstance().refreshMysteryShop(), [this](const Event&) {
		show();
		showTime();
	});
}

const ScreenEntry<SuperShopLayer, Value> merchantEntry("SuperShopLayer");
const ScreenEntry<SecretShopLayer> mysteryEntry("SecretShopLayer");

} // namespace
