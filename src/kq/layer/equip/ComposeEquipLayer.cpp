/*
 * Combines several pieces of one book or gem into one of the next, whose id is the chosen id plus
 * one. Everything passes through refresh: a tap on a cell, a change of tab and the smithy's
 * UpdateDetail lead to it, and it rebuilds the owned items, settles the choice and redraws the
 * list and the recipe. showRecipe also stores the price, which both buttons check before compose
 * sends the request.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/LevelGemsDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/equip/EquipPage.h"
#include "kq/model/SoundManager.h"
#include "kq/model/reddots/Marks.h"
#include "kq/rules/Recipes.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMEffectType.h"
#include "vtk/em/EMProp.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Item.h"

#include <algorithm>

namespace {

// Composes skill books and gems into better ones.
class ComposeEquipLayer : public EquipPage {
public:
	ComposeEquipLayer();
	// The piece is ignored, so null does no harm. The call matters only as a sign that the
	// player's books, gems or coins may have changed.
	void UpdateDetail(const EquipPtr&) override { refresh(); }

private:
	void refresh();
	void showCell(engine::Widget& cell, int key);
	void showRecipe();
	void showSide(const char* side, int em_properties, int id);
	void compose(bool isAutomatic);

	// These are the numbers of the tabs as selected() gives them, so they have to keep the order
	// of the list passed to sides.init.
	enum Side { Books = 1, Gems };
	Tabs sides;
	ScrollViewAsync list;
	std::vector<ItemVO> items;
	// 0 means that nothing is chosen. The id alone doesn't say whether it is a book or a gem; the
	// selected tab does.
	int chosen = 0; // the id of the item
	// The price of the recipe on show. showRecipe replaces it, but leaves it untouched when there
	// is no recipe and the panel is hidden.
	Costs costs;
};

// The order in the braces is the order of the cells, and the first kind that the player owns
// becomes the default choice.
std::vector<ItemVO> ownedBooks()
{
	std::vector<ItemVO> books;
	for (const int em_prop :
	     {EMProp::CHUJI_SKILLBOOK, EMProp::ZHONGJI_SKILLBOOK, EMProp::GAOJI_SKILLBOOK, EMProp::SUPER_SKILLBOOK}) {
		if (const int count = InteractUser::getInstance().getPropCount(em_prop)) {
			books.emplace_back(packed::Item{.em_properties = EMProperties::PROP, .id = em_prop, .count = count});
		}
	}
	return books;
}

std::vector<ItemVO> ownedGems()
{
	std::vector<ItemVO> gems;
	for (const auto& [id, gem] : InteractUser::getInstance().getGems()) {
		if (gem.count > 0) {
			gems.emplace_back(packed::Item{.em_properties = EMProperties::EQUIP_GEM, .id = id, .count = gem.count});
		}
	}
	return gems;
}

ComposeEquipLayer::ComposeEquipLayer()
{
	setContentSize(addLayout("EquipUI_Compose").contentSize());
	// The handler reads the member when it runs, not when it is registered, so each repeat is
	// checked against the recipe shown at that moment.
	onRepeat("T_Btn_Compose_1", [this] { costs.cover(whileHere([this] { compose(false); })); });
	onRelease("T_Btn_Compose_Auto", [this] { costs.cover(whileHere([this] { compose(true); })); });
	const auto createCell = [](int) {
		const auto cell = engine::make<engine::Panel>();
		cell->setContentSize({88, 88});
		return cell;
	};
	list.fill(control<engine::ScrollView>("T_ItemContainer"),
	          {0, createCell, [this](engine::Widget& cell, int key) { showCell(cell, key); }}, 5);
	// Books and gems can have the same ids.
	const auto showSide = [this] {
		chosen = 0;
		refresh();
	};
	sides.init(*this, {{.button = "T_Btn_SkillBooks", .show = showSide, .dot = dots::composeBooks},
	                   {.button = "T_Btn_Gems", .show = showSide, .dot = dots::composeGems}});
}

void ComposeEquipLayer::refresh()
{
	items = sides.selected() == Books ? ownedBooks() : ownedGems();
	// What has been used up stays chosen, so that the next tap doesn't combine something else.
	if (chosen == 0 && !items.empty()) {
		// Reached at the start and after a change of tab, which sets the choice back to 0. With no
		// items it stays 0, and showRecipe then shows neither a recipe nor the panel for the
		// highest level.
		chosen = items.front().id;
	}
	list.updateUnits(static_cast<int>(items.size()));
	control("Panel_Nothing").setVisible(items.empty());
	control("Text_NoBooks").setVisible(sides.selected() == Books);
	control("Text_NoGems").setVisible(sides.selected() == Gems);
	control("T_Text_Tip").setText(sides.selected() == Books ? LocaleGlobal::Jinengshu : LocaleGlobal::Baoshi);
	showRecipe();
}

void ComposeEquipLayer::showCell(engine::Widget& cell, int key)
{
	const ItemVO& item = items[key - 1];
	showItem(cell, item, {.canclick = false});
	Unit::setLight(cell, item.id == chosen);
	// The dot asks about the result, not the item in the cell: for id 7 it tells whether 8 can be
	// composed.
	Utils::setReddot(cell, dots::canCompose(item.em_properties, item.id + 1));
	// Only the id is kept, because refresh replaces the vector that the item belongs to.
	onRelease(cell, [this, id = item.id] {
		chosen = id;
		refresh();
	});
}

void ComposeEquipLayer::showRecipe()
{
	const int kind = sides.selected() == Books ? EMProperties::PROP : EMProperties::EQUIP_GEM;
	// An empty recipe for a chosen item means that there is nothing better to make from it, which
	// brings up the panel for the highest level.
	const auto recipe = chosen == 0 ? std::vector<packed::Item>() : Utils::getRecipe(kind, chosen + 1);
	control("T_Panel_Compose").setVisible(!recipe.empty());
	control("Panel_HighestLevel").setVisible(chosen != 0 && recipe.empty());
	if (recipe.empty()) {
		return;
	}
	showSide("A", kind, chosen);
	showSide("B", kind, chosen + 1);

	// Relies on the order within a recipe: the item to be used up comes first and the coins last.
	const packed::Item& lesser = recipe.front();
	const packed::Item& coin = recipe.back();
	control("Text_3To1")
	    .setText(lesser.count == 3   ? LocaleGlobal::WORD3TO1
	             : lesser.count == 4 ? LocaleGlobal::WORD4TO1
	                                 : LocaleGlobal::WORD5TO1);
	control("T_ValueMoneyCost_1").setText(std::to_string(coin.count));
	// Starts from an empty price, so that the costs of the recipe shown before don't add up with
	// these.
	costs = Costs().add(lesser).add(coin);
	control("T_Btn_Compose_1").setTakesQuickTaps(costs.isCovered());
}

void ComposeEquipLayer::showSide(const char* side, int em_properties, int id)
{
	ItemVO item({.em_properties = em_properties, .id = id});
	// Both sides show how many the player owns, so side B can show 0; the number that the recipe
	// takes is told by the ratio text instead.
	item.count = item.getOwnedCount();
	showItem(control(std::string("T_Panel_Item_") + side), item);
	engine::Widget& name = control(std::string("T_Text_ItemName_") + side);
	name.setText(item.name);
	name.setTextColor(Utils::getColorByquality(item.quality));
}

// Expects that the caller has already had the costs covered. The server is told the id of the
// result, not of the item used up. The tab picks between books and gems, and the flag picks
// between the single and the automatic request.
void ComposeEquipLayer::compose(bool isAutomatic)
{
	const int target = chosen + 1;
	InteractInfo& books = InteractInfo::getInstance();
	InteractEquip& gems = InteractEquip::getInstance();
	const Request request = sides.selected() == Books
	                            ? isAutomatic ? books.autoComposeSkillProp(target) : books.composeSkillProp(target)
	                        : isAutomatic ? gems.autoComposeGem(target)
	                                      : gems.composeGem(target);
	const auto celebrate = [this](const Event&) {
		SoundManager::getInstance().playEffect("ui_compose_item");
		Utils::setChangeEffect(control("Panel_Item_A"), EMEffectType::DaoJuTunShi);
		Utils::setChangeEffect(control("Panel_Item_B"), EMEffectType::DaoJuQiangHua);
		showCommonTip(LocaleGlobal::composeSuccess);
	};
	ask(request, {.onSuccess = celebrate, .changes = &User::coin});
}

} // namespace

std::shared_ptr<EquipPage> EquipPage::compose()
{
	return engine::make<ComposeEquipLayer>();
}
