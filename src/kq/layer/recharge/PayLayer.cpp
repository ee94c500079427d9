/*
 * Shows the products of the store as tiles. The constructor asks for the products of the
 * platform's channel, and show keeps those that belong here and fills the list. From then on,
 * showProduct draws a tile from two sources: the product from the reply, and the player's purchase
 * records, read afresh each time. That is why updating the units on a timer or after a change of
 * the record is enough to keep the time left and the first purchase offers current.
 */
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractShop.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/recharge/RechargePages.h"
#include "kq/rules/Products.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/Effects.h"
#include "kq/util/Time.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Charge.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/vo/ChargeProductVO.h"

#include "engine/Text.h"

using engine::Widget;

namespace {

using products::monthCard;
using products::superFund;

// Only the largest unit is named: 2 days and 5 hours give the text for 2 days, 0 days and 3 hours
// that for 3 hours. Below one hour the text is fixed, so the minutes are not used.
std::string timeLeft(std::int64_t duration)
{
	const auto [days, hours, minutes] = Utils::formatTimeDHM(duration);
	return days > 0    ? LocaleGlobal::left_day(days)
	       : hours > 0 ? LocaleGlobal::left_hour(hours)
	                   : LocaleGlobal::left_less_1hour;
}

// A time left of 0 means that the subscription was never bought or has run out. Then the tile
// advertises the offer and is marked as recommended; otherwise it shows the remaining time.
void showSubscription(Widget& tile, int sequence, std::int64_t left)
{
	const std::string offer = sequence == superFund
	                              ? LocaleGlobal::SUNPER_FUND_DESC(PubDesignGlobal::MONEY_FUND_SUPER_DAILY_GET)
	                              : LocaleGlobal::MOON_CARD_DESC;
	// The pictures are numbered by sequence: sequence 1 would take Recharge_Icon_107.
	engine::control(tile, "T_Image_Icon")
	    .setPicture("texture/Activity/Recharge_Icon_" + std::to_string(106 + sequence) + ".png");
	engine::control(tile, "T_Text_Diamond")
	    .setText(sequence == superFund ? LocaleGlobal::SUPER_FUND : LocaleGlobal::MOON_CARD);
	engine::control(tile, "T_Text_Instructions").setText(left > 0 ? timeLeft(left) : offer);
	engine::control(tile, "T_Image_Recommended").setVisible(left == 0);
}

// The first purchase brings twice as much, the others some yuanbao on top.
void showYuanbao(Widget& tile, int sequence, const ChargeProductVO& product, bool isFirst)
{
	// otherChargeMoney is the whole amount, including the gift. With 330 there and 300 in money,
	// the extra is 30. The first purchase hides this text behind its own offer.
	const double extra = product.otherChargeMoney.number() - product.money.number();
	// Packs come after the month card in the sequence, so the first of them gets picture 1. The
	// caller makes sure that the difference is above 0.
	engine::control(tile, "T_Image_Icon")
	    .setPicture("texture/Activity/Recharge_Icon_" + std::to_string(sequence - monthCard) + ".png");
	engine::control(tile, "T_Text_Diamond")
	    .setText(engine::numberText(product.money.number()) + LocaleGlobal::getPropertiesName(EMProperties::MONEY));
	engine::control(tile, "T_Text_Instructions")
	    .setText(isFirst     ? LocaleGlobal::FIRST_BUY_DOUBLE
	             : extra > 0 ? LocaleGlobal::extraYuanbao(extra)
	                         : "");
	engine::control(tile, "T_Image_Recommended").setVisible(isFirst);
}

void showProduct(Widget& tile, const ChargeProductVO& product)
{
	const int sequence = product.sequence.toInt();
	// Held in a local variable, because the iterator below points into it.
	const auto charges = InteractUser::getInstance().getChargeItemRecordDMs();
	const auto charge = charges.find(sequence);
	// The sequence decides the kind of tile: up to the month card they are subscriptions, above it
	// packs of yuanbao. A missing record means no time left for the former and a first purchase
	// for the latter.
	if (sequence <= monthCard) {
		showSubscription(tile, sequence, charge == charges.end() ? 0 : Utils::getLeftTime(charge->second.deadline));
	} else {
		showYuanbao(tile, sequence, product, charge == charges.end());
	}
	engine::control(tile, "T_Text_RMB")
	    .setText(std::string(LocaleGlobal::YUAN) + " " + engine::numberText(product.price.number()));
	Widget& effect = engine::control(tile, "T_Panel_Special");
	// A tile is drawn again on each update, so the effect is added only if there is none yet.
	// Otherwise they would pile up.
	if (effect.children().empty()) {
		Utils::addEffect(effect, "ui_yuanbao", "animation", true);
	}
}

// The tiles of what players buy with real money: funds, the month card and packs of yuanbao. They only inform; the
// purchase itself is a matter of the store.
class PayLayer : public Layout {
public:
	PayLayer();

private:
	void show(const engine::Value& chargeProducts);

	// The tiles find their product here by key, so the order must not change once the list is
	// filled.
	std::vector<ChargeProductVO> products;
	ScrollViewAsync tiles;
};

PayLayer::PayLayer()
{
	addLayout("MainScene_Products");
	ask(InteractShop::getInstance().loadChargeProducts(SdkManager::getInstance().getEMPlatformChannel()),
	    {.onSuccess = [this](const Event& reply) { show(reply["chargeProducts"]); }, .mustArrive = true});
	// A purchase changes the record, and with it the time left or the end of the first purchase
	// offer. The products themselves need not be loaded again.
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { tiles.updateUnits(); });
	// The time left of a subscription.
	every(1, [this] { tiles.updateUnits(); });
}

// Adds to the products without clearing them, so it must run only once for a layer. The
// constructor sends a single request for that.
void PayLayer::show(const engine::Value& chargeProducts)
{
	// Products of these types are offered in other places.
	constexpr int others[] = {4, 100};
	for (const engine::Value& product : chargeProducts.items()) {
		if (std::ranges::count(others, product["chargeType"].integer()) == 0) {
			products.emplace_back(product);
		}
	}
	// Comes after the loop, as the number of tiles is fixed here. Keys count from 1, so key 1 is
	// the product at index 0.
	tiles.fill(control<engine::ScrollView>("T_UnitContainer"),
	           {static_cast<int>(products.size()), "MainScene_BuyNew", "T_Panel_Buy",
	            [this](Widget& tile, int key) { showProduct(tile, products[key - 1]); }},
	           4, {.marginX = 4, .marginY = 4, .spaceX = 8, .spaceY = 8});
}

} // namespace

// Returns the page as a plain Layout, so callers need not know the class, which is visible only in
// here.
std::shared_ptr<Layout> makeProductPage()
{
	return engine::make<PayLayer>();
}
