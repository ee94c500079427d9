/*
 * Tells the player what is missing and how to get it: through ways that lead there and, if the
 * caller passed a function, through a purchase from the item shop. ItemUnEnough::show picks the
 * form: a question about recharging for money, a short message if there are no ways, and the
 * Shortage dialog otherwise. After a purchase, the dialog closes and passes control to the
 * function, with which Costs checks its whole list again. Before anything is shown, a dialog that
 * is still open is found by its name and removed.
 */
#include "kq/component/item/ItemUnEnough.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/Ways.h"
#include "kq/dm/DropItem.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/interact/InteractShop.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/Colors.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Item.h"

#include "engine/Director.h"

namespace {

// As many packs of the item shop as it takes to get what is missing.
struct Offer {
	// Counts from 1 and is sent to the shop together with the number of packs. An Offer with 0
	// packs means that nothing is for sale.
	int row = 0;
	int packs = 0;
	int price = 0;
};

class Shortage : public PopUp {
public:
	Shortage(const Cost& cost, const std::vector<Way>& ways, const Offer& offer, std::function<void()> then, int here);

private:
	void addWay(engine::Node& place, const Way& way);
	void buy();

	const Offer offer;
	const std::function<void()> then;
	const int here;
};

std::string message(const Cost& cost)
{
	return cost.isLordLevel ? LocaleGlobal::tip_mission_level(cost.item.count)
	                        : LocaleGlobal::ITEMCOUNTNOTENOUGH(cost.item.fullName(), cost.missing());
}

Offer offerFor(const Cost& cost)
{
	const auto& shop = PubModel::getInstance().getAllAddPropShops();
	// Takes the first row with the same kind and id and doesn't compare prices with later ones. A
	// level can't be bought, so for it the loop never starts. Rows may be absent, hence the null
	// check.
	for (int row = 1; row <= shop.lastNumber() && !cost.isLordLevel; ++row) {
		const auto pack = shop[row];
		const packed::Item content = pack ? itemOf(*pack->Item) : packed::Item();
		if (content.em_properties == cost.item.em_properties && content.id == cost.item.id && content.count > 0) {
			// Rounds up: with 25 missing and 10 in a pack, 24 / 10 + 1 gives 3 packs, and with 20
			// missing, 19 / 10 + 1 gives 2. The condition on content.count above prevents a
			// division by zero.
			const int packs = (cost.missing() - 1) / content.count + 1;
			return {row, packs, itemOf(*pack->Consume, packs).count};
		}
	}
	return {};
}

} // namespace

Shortage::Shortage(const Cost& cost, const std::vector<Way>& ways, const Offer& offer, std::function<void()> then,
                   int here)
    : PopUp("Tips Ui_InsufficienLevel", "Panel_Tips", "T_Btn_Commit"), offer(offer), then(std::move(then)), here(here)
{
	// ItemUnEnough::Close searches the scene for this name, so the two must stay the same.
	name = "ItemUnEnough";
	showItem(control("T_Panel_Item"), cost.item, {.isShowNum = false, .canclick = false});
	control("T_Text_AttentionInfo").setText(message(cost));
	if (cost.isLordLevel) {
		control("T_Text_AttentionInfo").setTextColor(Colors::ColorRed);
		control("T_Text_AttentionInfo2").setText(LocaleGlobal::levelUpMethod);
	}

	// The layout has a separate panel for each number of ways. With two ways, only Panel_Upgrade_2
	// is visible, and the buttons go into Panel_UpgradeBnt_2_1 and Panel_UpgradeBnt_2_2.
	for (std::size_t count = 1; count <= Way::most; ++count) {
		control("Panel_Upgrade_" + std::to_string(count)).setVisible(count == ways.size());
	}
	for (std::size_t way = 0; way < ways.size(); ++way) {
		addWay(control("Panel_UpgradeBnt_" + std::to_string(ways.size()) + "_" + std::to_string(way + 1)), ways[way]);
	}

	// An offer replaces the single button with a pair: one closes the dialog, the other buys.
	const bool isForSale = offer.packs > 0;
	control("T_Text_Rmb").setText(std::to_string(offer.price));
	control("T_Btn_Commit").setVisible(!isForSale);
	control("T_Btn_Commit_1").setVisible(isForSale);
	control("T_Btn_Commit_2").setVisible(isForSale);
	onRelease("T_Btn_Commit_1", ClickSound::Close, [this] { Close(); });
	onRelease("T_Btn_Commit_2", ClickSound::Close, [this] { buy(); });
}

void Shortage::addWay(engine::Node& place, const Way& way)
{
	const auto cell = Unit::create("TipsUi_Btn", "Panel_AscensionBtn");
	engine::Widget& button = engine::control(*cell, "BtnDaliy");
	button.setPictures(way.picture() + ".png", way.picture() + "_L.png");
	button.setBright(way.isOpen());
	engine::Widget& label = engine::control(*cell, "T_Text_Name");
	label.setText(way.name());
	label.setTextColor(way.isOpen() ? Colors::ColorWhite : Colors::ColorGrey);
	const bool isStage = way.em_dropLocation() == EMDropLocation::COPY;
	onRelease(button, {ClickSound::Button, isStage ? "Panel_AscensionBtn+BtnDaliy+1" : ""}, [this, way] {
		SoundManager::getInstance().playBtnCloseClick();
		// Takes copies of the way and of `here` instead of referring to the dialog, which may be
		// gone when this runs.
		Close([way, here = here] {
			if (way.em_dropLocation() == here) {
				showCommonTip(LocaleGlobal::ALREADYINTHEFUNCTION);
			} else if (!way.isLocked()) {
				way.open();
			}
		});
	});
	place.addChild(cell);
}

void Shortage::buy()
{
	// Tested before the request, so that a purchase beyond the player's money isn't sent. The
	// dialog stays open in that case.
	if (InteractUser::getInstance().record().money < offer.price) {
		return showCommonTip(LocaleEMError::label(EMError::NOT_ENOUGH_MONEY));
	}
	const auto close = [this](const Event&) {
		// Another tap would buy again while the dialog shrinks away.
		control("T_Btn_Commit_2").setTouchEnabled(false);
		SoundManager::getInstance().playBtnCloseClick();
		// When the call comes from Costs, the function checks the costs again and may open a new
		// dialog for the next shortage, so it is handed to Close instead of being called while
		// this one is in use.
		Close(then);
	};
	ask(InteractShop::getInstance().autoBuyItemFromShop(engine::Value::list({offer.row, offer.packs})),
	    {.onSuccess = close, .changes = &User::money});
}

void ItemUnEnough::show(const Cost& cost, std::function<void()> then, int em_dropLocation)
{
	Close();
	if (cost.item.em_properties == EMProperties::MONEY) {
		return TipsLayer::show({.title = LocaleGlobal::tip_goto_recharge_title,
		                        .text = LocaleGlobal::tip_goto_recharge,
		                        .onOk = [] { openWindow("RechargeLayer"); }});
	}
	const auto ways = Way::in(PubModel::getInstance().getItemsFrom(cost.item.source));
	// Without ways there is no dialog and so no purchase either, even if the caller passed a
	// function.
	if (ways.empty()) {
		return showCommonTip(message(cost));
	}
	// Has to be decided before the next line moves the function away. An empty function means no
	// offer.
	const Offer offer = then ? offerFor(cost) : Offer();
	windows::open(engine::make<Shortage>(cost, ways, offer, std::move(then), em_dropLocation), windows::Tips);
}

void ItemUnEnough::Close()
{
	// Without a running scene there is nothing to close. The same holds if no dialog is open, so
	// show can call this every time.
	engine::Scene* const scene = engine::director().runningScene();
	if (engine::Node* const open = scene ? scene->find("ItemUnEnough") : nullptr) {
		open->removeFromParent();
	}
}
