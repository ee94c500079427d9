/*
 * Shows offers in a grid and takes a purchase from the tap to the notice. showOffers stores the
 * offers, and the cells look theirs up by key at each update. A tap leads to buy, which goes
 * through refusal, shortage, price and question in this order, then to send and, after success, to
 * onBought. When the player's record changes, only the colours of the prices are renewed.
 */
#include "kq/component/shop/ShopLayer.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/Discount.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Quality.h"
#include "vtk/locale/LocaleGlobal.h"

using engine::Widget;

namespace {

void showPrice(Widget& cell, const ItemVO& price)
{
	engine::control(cell, "T_Value_RMBNeed").setTextColor(ShopLayer::colorOfPrice(price));
}

} // namespace

ShopLayer::ShopLayer(int em_dropLocation, std::string guideKey)
    : em_dropLocation(em_dropLocation), guideKey(std::move(guideKey))
{
	// May fire before there are offers; showPrices then has nothing to go through.
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { showPrices(); });
}

engine::Color ShopLayer::colorOfPrice(const ItemVO& price)
{
	// Owning exactly the price is enough: 100 of 100 is white, 99 is red.
	return price.getOwnedCount() < price.count ? Colors::ColorRed : Colors::ColorWhite;
}

void ShopLayer::showOffers(std::vector<Offer> given, std::string_view name, const Cells& look)
{
	// Replaced before the cells are updated, because their update function reads offers[key - 1].
	offers = std::move(given);
	const int count = static_cast<int>(offers.size());
	// The name and the look count only in the first call; later ones keep the list and its cells.
	if (list) {
		return cells.updateUnits(count);
	}
	list = &control<engine::ScrollView>(name);
	cells.fill(*list,
	           {count, look.layout, look.panel, [this](Widget& cell, int key) { fillOffer(cell, offers[key - 1]); }},
	           look.columns, {.spaceX = 6, .spaceY = 6});
}

void ShopLayer::fillOffer(Widget& cell, const Offer& offer)
{
	Widget& icon = engine::control(cell, "Panel_IconItem");
	// The item's own tips are turned off if the offer has an action for its icon, so that a tap
	// does one thing.
	showItem(icon, offer.item, {.canclick = !offer.onIcon, .em_dropLocation = em_dropLocation});
	if (offer.onIcon) {
		onRelease(icon, offer.onIcon);
	}
	if (offer.discount < 1) {
		icon.addChild(Discount::create(offer.discount));
	}
	engine::control(cell, "T_Text_NameDetail").setText(offer.item.fullName());
	engine::control(cell, "T_Text_NameDetail").setTextColor(Utils::getColorByquality(offer.item.quality));
	engine::control(cell, "T_Text_Number").setText(offer.note);
	engine::control(cell, "T_Value_RMBNeed").setPicture(offer.price.icon);
	engine::control(cell, "T_Value_RMBNeed").setText(std::to_string(offer.price.count));
	showPrice(cell, offer.price);

	engine::control(cell, "T_Panel_SoldOut").setVisible(offer.isSoldOut);
	Widget& button = engine::control(cell, "Btn_Reward");
	button.setVisible(!offer.isSoldOut);
	// Some buttons show the price in place of a text.
	if (!button.text().empty()) {
		button.setText(purchase);
	}
	// The handler keeps a copy of the offer, since the stored ones may be replaced while the
	// button exists.
	onRelease(button, {ClickSound::Button, guideKey}, [this, offer] { buy(offer); });
}

// What the player can pay for changes with each purchase, also in other screens.
void ShopLayer::showPrices()
{
	for (std::size_t place = 0; place < offers.size(); ++place) {
		// Cells that don't exist yet are skipped; fillOffer colours their price when they are
		// made.
		if (Widget* const cell = cells.unit(static_cast<int>(place) + 1)) {
			showPrice(*cell, offers[place].price);
		}
	}
}

void ShopLayer::buy(const Offer& offer)
{
	if (offer.refuse) {
		return offer.refuse();
	}
	// Applies only to offers with a text for this case. For the others, Costs deals with what is
	// missing.
	if (!offer.shortage.empty() && offer.price.getOwnedCount() < offer.price.count) {
		return showCommonTip(offer.shortage);
	}
	// The payment may run long after this call, when the player has answered a dialog, so it holds
	// a copy of the offer.
	const auto pay = whileHere([this, offer] { send(offer); });
	// The question is part of what cover is given to run and isn't asked before it.
	Costs()
	    .add(offer.price)
	    .cover(
	        offer.question.empty()
	            ? pay
	            : [pay, question = offer.question] { TipsLayer::show({.text = question, .onOk = pay}); },
	        em_dropLocation);
}

void ShopLayer::send(const Offer& offer)
{
	// `changes` reports how much the player owns of what he pays with, a number that differs after
	// a paid purchase.
	ask(offer.buy, {.onSuccess = [this, offer](const Event& reply) { onBought(offer, reply); },
	                .onRefusal = [this](const Event&) { onRefused(); },
	                .refusal = refusal,
	                .changes = [price = offer.price](const User&) { return price.getOwnedCount(); }});
}

void ShopLayer::onBought(const Offer& offer, const Event&)
{
	// Shows the item as offered and ignores the reply. Shops whose reply says what was really
	// gained can override this.
	floatRewards(std::vector{offer.item});
}
