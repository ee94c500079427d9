/*
 * Opens a card that describes an item and lists ways to get more of it. The constructor first lays
 * out the description, then looks up the ways by the item's source, fills a row for each and hides
 * the rows left over. A tap on a row goes through follow, which compares the way with the place
 * where the player already is before it opens anything. PropDetail shows the same card for a prop
 * whose source has been cleared.
 */
#include "kq/component/item/ItemTips.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/Ways.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Quality.h"
#include "kq/util/Text.h"
#include "kq/vo/ItemVO.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMProp.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

// The card of an item, with up to three places where players can find it.
class ItemTips : public PopUp {
public:
	ItemTips(const ItemVO& item, int em_dropLocation);

private:
	void describe(const ItemVO& item);
	void showWay(const std::string& row, const Way& way);
	void follow(const Way& way);

	const int here;
};

// The card of a prop alone.
class PropDetail : public ItemTips {
public:
	explicit PropDetail(int em_prop) : ItemTips(withoutWays(em_prop), 0) {}

private:
	// Runs while the arguments for the base class are prepared, when there is no object yet, so it
	// has to be static.
	static ItemVO withoutWays(int em_prop)
	{
		ItemVO item({.em_properties = EMProperties::PROP, .id = em_prop});
		item.source.clear();
		return item;
	}
};

// The player's current stage counts as closed until it is won. The travelling shop never does.
bool isMarkedClosed(const Way& way)
{
	switch (way.em_dropLocation()) {
	// For a player at stage 12, a way to stage 12 is marked closed and one to stage 11 is not. The
	// mark affects only the name; the brightness of the button follows isOpen.
	case EMDropLocation::COPY: return InteractUser::getInstance().record().levelId <= way.value();
	case EMDropLocation::SHOP_MOVE: return false;
	default: return !way.isOpen();
	}
}

} // namespace

ItemTips::ItemTips(const ItemVO& item, int em_dropLocation)
    : PopUp("MaterialDetail", "Panel_ItemDetail", "T_Btn_Cancel", {ClickSound::Close, "MaterialDetail+T_Btn_Cancel"}),
      here(em_dropLocation)
{
	name = "ItemTips";
	describe(item);
	const auto ways = Way::in(PubModel::getInstance().getPropFrom(item.source));
	engine::Widget& board = control("Panel_ItemDetail");
	for (std::size_t row = 0; row < Way::most; ++row) {
		const std::string number = std::to_string(row + 1);
		engine::Widget& panel = control("Panel_DropLocation_" + number);
		// Each row left over lowers the board by half the height of its panel, so two of them with
		// a height of 80 lower it by 80.
		if (row < ways.size()) {
			showWay(number, ways[row]);
		} else {
			// Keeps the rest in the middle of the screen.
			board.setPosition(board.position() - engine::Point{0, panel.contentSize().height / 2});
			panel.setVisible(false);
		}
	}
}

void ItemTips::describe(const ItemVO& item)
{
	showItem(control("T_Panel_Item"), item, {.isShowNum = false, .canclick = false});
	const bool isLevelReached = InteractUser::getInstance().record().level >= item.requiredLevel;
	control("T_Item_Name").setTextColor(Utils::getColorByquality(item.quality));
	control("T_LevelNumber").setTextColor(isLevelReached ? Colors::ColorGreen : Colors::ColorRed);
	const bool isHero = item.em_properties == EMProperties::HERO && item.levelHero;
	// An empty bonus is found in every text, so it counts as described, and its line stays hidden.
	const bool isBonusDescribed = item.description.find(item.bonus) != std::string::npos;
	// The order here is the order on the card from top to bottom. An empty text hides its line.
	const std::pair<const char*, std::string> lines[] = {
	    {"T_Item_Name", item.fullName()},
	    {"T_Text_Number", item.isCounted() ? Utils::convertBigNum(item.getOwnedCount()) : ""},
	    {"T_FightValue", isHero ? Utils::convertBigNum(item.levelHero->getHeroFightValueByHeroDM()) : ""},
	    {"T_Property", isBonusDescribed ? "" : item.bonus},
	    {"T_LevelNumber", item.requiredLevel > 0 ? std::to_string(item.requiredLevel) : ""},
	    {"T_TextItemDescription", item.description}};
	// The upper edge of the next line. From 200, a line with a height of 30 moves it to 166, while
	// a hidden one leaves it unchanged.
	double top = control("Panel_Property").contentSize().height;
	for (const auto& [name, text] : lines) {
		constexpr double gap = 4;
		engine::Widget& line = control(name);
		line.setVisible(!text.empty());
		line.setText(text);
		// Drops the old height, so that the one read below belongs to the new text. With the
		// anchor at the top left, the position is the line's upper edge.
		line.setContentSize({line.contentSize().width, 0});
		line.setAnchor({0, 1});
		line.setPosition({0, top});
		top -= text.empty() ? 0 : line.contentSize().height + gap;
	}
}

void ItemTips::showWay(const std::string& row, const Way& way)
{
	engine::Widget& name = control("T_NameDropLocation_" + row + "_2");
	name.setText(way.name() + (isMarkedClosed(way) ? std::string("(") + LocaleGlobal::FUNNOTOPEN + ")" : ""));
	// Without a group, the other label is empty, and the name moves to the middle of the height.
	if (way.group().empty()) {
		name.setPosition({name.position().x, name.parent()->contentSize().height / 2});
	}
	control("T_NameDropLocation_" + row + "_1").setText(way.group());
	control("Image_DropLocation_" + row).setPicture(way.picture() + ".png");
	control("T_Btn_Go_" + row).setBright(way.isOpen());
	// The handler holds a copy of the way, since the list that it comes from ends with the
	// constructor.
	onRelease("T_Btn_Go_" + row, [this, way] { follow(way); });
}

void ItemTips::follow(const Way& way)
{
	if (way.em_dropLocation() == here) {
		showCommonTip(LocaleGlobal::ALREADYINTHEFUNCTION);
	} else {
		Way::closeOpened();
		if (way.isLocked()) {
			return;
		}
		way.open();
	}
	// The way belongs to the tap handler of this card, so the card goes only after the way has
	// been used.
	removeFromParent();
}

static const ScreenEntry<PropDetail, int> entry("PropDetail", EMProp::EQUIP_BREAK_QIANGHUASHI);

void showItemTips(const ItemVO& item, int em_dropLocation)
{
	windows::openOnly(engine::make<ItemTips>(item, em_dropLocation), windows::Tips);
}
