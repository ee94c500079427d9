#pragma once

#include "kq/component/list/ScrollViewAsync.h"
#include "kq/layer/Layer.h"
#include "kq/vo/ItemVO.h"
#include "vtk/locale/LocaleGlobal.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Something that a shop sells.
struct Offer {
	ItemVO item;
	// What it costs. The player sees whether he can pay it.
	ItemVO price;
	Request buy;
	// The share of the full price that remains, such as 0.8.
	double discount = 1;
	// A line below the name, such as how often the item can still be bought.
	std::string note = "";
	bool isSoldOut = false;

	// Called in place of the purchase to tell the player why he can't buy the item, for example because he has no room
	// for it. Null if he can.
	std::function<void()> refuse = nullptr;
	// A toast for players who can't pay. Without it, the shortage dialog shows where they find what is missing.
	std::string shortage = "";
	// The player confirms the purchase first if there is a question.
	std::string question = "";
	// Shown in place of the item's tips.
	std::function<void()> onIcon = nullptr;
};

// The base of the screens and tabs that sell things: a list of offers in two columns, each with its price and a button.
//
//	void ArenaShopLayer::show()
//	{
//		std::vector<Offer> offers;
//		for (const ShopItemVO& ware : wares) {
//			offers.push_back({.item = ware.item.front(), .price = ware.consume.front(), .buy = ...});
//		}
//		showOffers(offers);
//	}
class ShopLayer : public Layer {
public:
	// Red for what the player can't pay.
	static engine::Color colorOfPrice(const ItemVO& price);

protected:
	// The place of the shop (EMDropLocation), so that tips don't lead there. The new-player guide finds the buttons by
	// the key.
	explicit ShopLayer(int em_dropLocation, std::string guideKey = "");

	// What the offers look like, see fillOffer.
	struct Cells {
		const char* layout = "TavernUI_Store";
		const char* panel = "Panel_ItemUnit";
		int columns = 2;
	};
	// Fills the layout's list with this name. Later calls update it.
	void showOffers(std::vector<Offer> offers, std::string_view list, const Cells& look);
	void showOffers(std::vector<Offer> all, std::string_view name = "ScrollView_Items")
	{
		showOffers(std::move(all), name, Cells());
	}
	// Fills a cell of the layout "TavernUI_Store", or any other with the same controls.
	void fillOffer(engine::Widget& cell, const Offer& offer);
	// Checks everything, asks for the price if the player lacks it, and buys. What several quick taps would buy is
	// bought once.
	void buy(const Offer& offer);

	// Called after a purchase. By default, a notice with the item rises.
	virtual void onBought(const Offer& offer, const Event& reply);
	// Called when the server has refused a purchase, for example because somebody else was faster.
	virtual void onRefused() {}

	Refusal refusal = Refusal::Toast;
	// The text of the buttons.
	std::string_view purchase = LocaleGlobal::BUY;

private:
	void send(const Offer& offer);
	void showPrices();

	const int em_dropLocation;
	const std::string guideKey;
	std::vector<Offer> offers;
	ScrollViewAsync cells;
	engine::ScrollView* list = nullptr;
};
