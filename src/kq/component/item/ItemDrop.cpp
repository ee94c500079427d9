/*
 * Turns an ItemVO into an icon: the item chooses the layout, its quality the frame and the colour,
 * and the ItemLook decides about amount, level and taps. Heroes are filled in by fillHeroCell,
 * everything else by fillCell. A tap leads to openTips, which can also be called directly.
 * showItem and showItems wrap the icons for a panel or a list.
 */
#include "kq/component/item/ItemDrop.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/item/ItemTips.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/LevelCimeliaDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/dm/WashedWearDM.h"
#include "kq/dm/WearDM.h"
#include "kq/layer/ScreenBase.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Wears.h"
#include "kq/util/Effects.h"
#include "kq/util/Icons.h"
#include "kq/util/Quality.h"
#include "kq/util/Text.h"
#include "kq/vo/ItemKind.h"

using engine::control;
using engine::findControl;
using engine::Widget;

namespace {

std::string buffOf(const ItemVO& item)
{
	return item.levelHero ? Utils::getBuffIcon(item.levelHero->getHeroBuff().em_propType, "s") : "";
}

// The gem tells how good the washed properties of an accessory are.
std::string gemOf(const ItemVO& item)
{
	const auto row = PubModel::getInstance().getWear(item.id);
	const auto quality = row ? Utils::calWearsDiamondQuality(WashedWearDM(row, 0, item.extras)) : std::nullopt;
	// The pictures count from one less than the quality, so quality 3 uses Gem_2.png. An id
	// without a row, or properties without a quality, leave the gem out.
	return quality ? "texture/HeroCommon/Gem_" + std::to_string(*quality - 1) + ".png" : "";
}

void fillCell(Widget& cell, const ItemVO& item, const ItemCell& plan)
{
	const engine::Color color = Utils::getColorByquality(item.quality);
	control(cell, plan.icon).setPicture(item.icon, {item.name, color});
	control(cell, "T_IconFrame").setPicture(plan.frame(item.quality));
	// Layouts differ in their parts. Those that a layout may lack are looked up with findControl
	// and skipped when absent, while the icon and the frame above are expected in each.
	if (Widget* const level = findControl(cell, "T_strengthen")) {
		level->setText(std::to_string(item.level));
	}
	if (Widget* const name = findControl(cell, "T_HeroName")) {
		name->setText(item.name);
		name->setTextColor(color);
	}
	if (Widget* const buff = findControl(cell, "T_Icon_Special")) {
		buff->setPicture(buffOf(item));
	}
	if (Widget* const gem = findControl(cell, "T_Icon_Gem")) {
		gem->setPicture(gemOf(item));
	}
}

} // namespace

ItemDrop::ItemDrop(const ItemVO& item, const ItemLook& look)
{
	// The layout with a level is requested only for levels above 0, so an item without one keeps
	// the plain layout even if the caller wants levels.
	const ItemCell& plan = item.getCell(look.isShowLevel && item.level > 0);
	const auto cell = Unit::create(plan.layout, plan.panel);
	if (item.em_properties == EMProperties::HERO) {
		fillHeroCell(*cell, {.icon = item.icon,
		                     .quality = item.quality,
		                     .level = look.isShowLevel ? item.level : 0,
		                     .badge = look.isShowLevel ? buffOf(item) : ""});
	} else {
		fillCell(*cell, item, plan);
	}
	setContentSize(cell->contentSize());
	addChild(cell);
	if (Widget* const amount = findControl(*cell, "T_ValueItemAmount")) {
		// An item without a name counts as blank: it shows no amount here and gets no tap handler
		// below.
		amount->setVisible(look.isShowNum && item.isCounted() && !item.name.empty());
		amount->setText(Utils::convertBigNum(item.count));
	}
	if (item.is_effect) {
		Utils::addEffect(control(*cell, "T_IconFrame"), "ui_pinzhi", "cheng", true);
	}
	if (look.canclick && !item.name.empty()) {
		// The handler keeps its own copy of the item, as the caller's may be gone by the time of
		// the tap.
		ScreenBase::onRelease(*this, [item, origin = look.em_dropLocation] { openTips(item, origin); });
	}
}

void openTips(const ItemVO& item, int em_dropLocation)
{
	// Only a treasure whose row is found gets the large card. One with an unknown id falls back to
	// the plain tips.
	const auto treasure =
	    item.em_properties == EMProperties::CIMELIA ? PubModel::getInstance().getCimelia(item.id) : nullptr;
	if (treasure) {
		windows::open(createScreen("CimeliaDetailLayer", std::make_shared<LevelCimeliaDM>(treasure, 0, item.exp)),
		              windows::Card);
	} else {
		showItemTips(item, em_dropLocation);
	}
}

ItemDrop& showItem(Widget& panel, const ItemVO& item, const ItemLook& look)
{
	const auto icon = engine::make<ItemDrop>(item, look);
	Unit::showIn(panel, icon);
	return *icon;
}

void showItems(Widget& container, const std::vector<ItemVO>& items, const ItemLook& look)
{
	std::vector<engine::NodePtr> icons;
	for (const ItemVO& item : items) {
		icons.push_back(engine::make<ItemDrop>(item, look));
	}
	Unit::showAll(container, icons);
}
