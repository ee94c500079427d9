/*
 * Collects the icons of the game on sheets and takes a picture of each sheet. The functions above
 * the stop each build one sheet, and showSheets calls them one by one once the account has signed
 * in, which cards needs because it reads the player's possessions. At the end the stop shows
 * BeautySelect on a layout that it loads itself.
 */
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/BeautySelect.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/hero/PropUnit.h"
#include "kq/component/item/Discount.h"
#include "kq/component/item/EquipSlot.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/dm/PropDM.h"
#include "kq/dm/WearDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "tour/Sheet.h"
#include "tour/Tour.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMPropType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Item.h"

#include "host/ZKGameDataCache.h"

#include "engine/Controls.h"

using engine::make;
using Kind = EMProperties;

namespace {

// An icon of each kind, and icons in special states.
std::shared_ptr<Sheet> kinds()
{
	const auto sheet = make<Sheet>(engine::Size{96, 106});
	// Builds the icon of an item, puts it on the sheet and returns it, so that a caller can still
	// decorate it.
	const auto add = [&sheet](const packed::Item& item, const ItemLook& look = {}) {
		const ItemVO shown(item);
		const auto icon = make<ItemDrop>(shown, look);
		const std::string kind = LocaleGlobal::getPropertiesName(item.em_properties);
		// The label is the name of the kind, or the item's own name where the kind has none.
		sheet->add(icon, kind.empty() ? shown.name : kind);
		return icon;
	};
	// Currencies need no id, only a count.
	for (const int currency :
	     {Kind::COIN, Kind::MONEY, Kind::LIFE, Kind::ENERGY, Kind::EXP, Kind::SOUL_F, Kind::GUILD_CONTRIBUTION,
	      Kind::HERO_SOUL, Kind::CIMELIA_FRAGMENT, Kind::PVP_POINT, Kind::STYLE_SOUL}) {
		add({.em_properties = currency, .count = 1200});
	}
	// Together with the 1200 above, these counts show how the icon writes numbers of different
	// lengths.
	add({.em_properties = Kind::COIN, .count = 5000});
	add({.em_properties = Kind::COIN, .count = 200000});
	add({.em_properties = Kind::HERO, .id = 101});
	// Heroes and treasures carry experience, here 207, while equipment carries a level.
	// isShowLevel asks the icon to show the level in both cases.
	add({.em_properties = Kind::HERO, .id = 105, .quality = EMHeroQuality::PURPLE_2, .exp = 207},
	    {.isShowLevel = true});
	add({.em_properties = Kind::HERO_FRAGMENT, .id = 101, .count = 30});
	add({.em_properties = Kind::STYLE_HERO, .id = 101, .count = 3});
	add({.em_properties = Kind::HERO_RING, .id = 101});
	add({.em_properties = Kind::HERO_FASHION, .id = 101});
	add({.em_properties = Kind::BEAUTY, .id = 1});
	add({.em_properties = Kind::BEAUTY_FRAGMENT, .id = 1, .count = 5});
	add({.em_properties = Kind::PROP, .id = 8, .count = 3});
	add({.em_properties = Kind::EQUIP, .id = 17});
	add({.em_properties = Kind::EQUIP, .id = 17, .level = 25}, {.isShowLevel = true});
	add({.em_properties = Kind::CIMELIA, .id = 1});
	add({.em_properties = Kind::CIMELIA, .id = 1, .exp = 5000}, {.isShowLevel = true});
	add({.em_properties = Kind::EQUIP_GEM, .id = 13, .count = 2});
	add({.em_properties = Kind::WEAR, .id = 1});
	add({.em_properties = Kind::TREASURE_BOX, .id = 1, .count = 1});
	add({.em_properties = Kind::STYLE_TICKET, .count = 1});
	// The sheet holds the icon, so it outlives the temporary pointer that add returns.
	Unit::setMark(*add({.em_properties = Kind::PROP, .id = 20, .count = 2}), true);
	Unit::setLight(*add({.em_properties = Kind::PROP, .id = 21, .count = 2}), true);
	add({.em_properties = Kind::PROP, .id = 22, .count = 2})->addChild(Discount::create(0.85));
	// add makes its own ItemVO from a packed item. is_effect is set on the ItemVO, so this icon
	// has to be made without add.
	ItemVO special({.em_properties = Kind::PROP, .id = 16, .count = 2});
	special.is_effect = true;
	sheet->add(make<ItemDrop>(special), special.name);
	return sheet;
}

// Some of the things that the design data describes.
std::shared_ptr<Sheet> things()
{
	const auto sheet = make<Sheet>(engine::Size{80, 92});
	// Adds an icon for every step-th row of a table. column is a pointer to the member that holds
	// the id, since the tables don't all call it the same.
	const auto addEach = [&sheet](int em_properties, const auto& rows, auto column, int step) {
		int place = 0;
		for (const auto& row : rows) {
			// Compares before it counts, so the first row is always taken. With a step of 6, a
			// table of 13 rows gives the rows 0, 6 and 12.
			if (place++ % step == 0) {
				const auto id = static_cast<int>(((*row).*column));
				const auto icon = make<ItemDrop>(ItemVO({.em_properties = em_properties, .id = id, .count = 1}));
				// Brings every icon to a width of 72, which leaves 4 on each side of the cell of
				// 80. An icon 96 wide is scaled by 0.75.
				icon->setScale(72 / icon->contentSize().width);
				sheet->add(icon, "");
			}
		}
	};
	const PubModel& data = PubModel::getInstance();
	addEach(Kind::PROP, data.Props, &PropDM::em_prop, 2);
	addEach(Kind::EQUIP, data.Equips, &EquipDM::id, 6);
	addEach(Kind::WEAR, data.wears, &WearDM::id, 4);
	// A step of 1 takes every row.
	addEach(Kind::CIMELIA, data.cimelias, &CimeliaDM::id, 1);
	return sheet;
}

// Shows what the signed-in player has: heroes, beauties and the equipment in use, then some
// properties. A list that is empty adds nothing.
std::shared_ptr<Sheet> cards()
{
	const auto sheet = make<Sheet>(engine::Size{96, 106});
	const InteractUser& player = InteractUser::getInstance();
	for (const HeroPtr& hero : player.getHeroesByorder().owned) {
		sheet->add(LevelHeroDMUnit::create(*hero), hero->name());
	}
	for (const BeautyPtr& beauty : player.getAllLevelBeautyDMs()) {
		sheet->add(LevelBeautyDMUnit::create(*beauty), beauty->beautyDM->name);
	}
	for (const EquipPtr& equip : player.getUsedEquips()) {
		// fillEquipSlot fills a panel that already exists, so the slot is made and given its size
		// here.
		const auto slot = make<engine::Panel>();
		slot->setContentSize({84, 84});
		fillEquipSlot(*slot, equip);
		sheet->add(slot, equip->name());
	}
	for (const int em_propType : {EMPropType::LUCKY, EMPropType::ZHUOYUE, EMPropType::WUSHI, EMPropType::SHUANGBEI}) {
		// The remainder is taken first, so an even type gets the value 0 and an odd one 3. A zero
		// can thus be seen as well.
		sheet->add(PropUnit::create(em_propType, em_propType % 2 * 3), LocaleGlobal::getPropertyName(em_propType));
	}
	return sheet;
}

// Panels with few and many icons.
std::shared_ptr<Sheet> panels()
{
	const auto sheet = make<Sheet>(engine::Size{480, 128});
	// All panels have the same size, so the pictures show how showItems copes with different
	// numbers of items.
	const auto add = [&sheet](const std::vector<ItemVO>& items) {
		const auto panel = make<engine::Panel>();
		panel->setContentSize({440, 100});
		panel->setBackground(engine::palette::ink);
		showItems(*panel, items);
		sheet->add(panel, "");
	};
	std::vector<ItemVO> items = Rewards::decode(std::vector<packed::Item>{
	    {.em_properties = Kind::COIN, .count = 25000},
	    {.em_properties = Kind::PROP, .id = 8, .count = 3},
	    {.em_properties = Kind::EQUIP_GEM, .id = 13, .count = 200},
	    {.em_properties = Kind::HERO_FRAGMENT, .id = 101, .count = 12},
	    {.em_properties = Kind::HERO, .id = 102},
	    {.em_properties = Kind::MONEY, .count = 50},
	});
	add(Rewards::decode(PubModel::getInstance().getMonthCardPack()));
	add(items);
	// Keeps the items and fills the list up to 16 with copies of the first. Six items are followed
	// by ten more icons of coins.
	items.resize(16, items.front());
	add(items);
	return sheet;
}

// Shows a hero for each of five qualities, from white to orange. The name of the skeleton also
// serves as the label.
std::shared_ptr<Sheet> stands()
{
	const auto sheet = make<Sheet>(engine::Size{240, 290});
	const std::pair<int, const char*> heroes[] = {{EMHeroQuality::WHITE, "liaohua"},
	                                              {EMHeroQuality::GREEN, "zhoucang"},
	                                              {EMHeroQuality::BLUE, "xiaoqiao"},
	                                              {EMHeroQuality::PURPLE_1, "zhaoyun"},
	                                              {EMHeroQuality::ORANGE, "lvbu"}};
	for (const auto& [quality, skeleton] : heroes) {
		sheet->add(make<HeroShowUnit>(quality, skeleton), skeleton);
	}
	return sheet;
}

const TourStop stop([](Tour& tour) {
	tour.play("lv60-busy");
	tour.wait(4);
	// The list holds the functions and not finished sheets, so each sheet is built just before its
	// picture.
	showSheets(tour, {{"ItemDrop", kinds},
	                  {"Icons of items", things},
	                  {"Icons in panels", panels},
	                  {"LevelHeroDMUnit", cards},
	                  {"HeroShowUnit", stands}});
	const auto rooms = ZKGameDataCache::getInstance().widgetFromFile("UIStudio/UI/EnchantressUI_Lingering.json");
	// selection works on the widgets of rooms. As a local variable it lasts until the stop ends,
	// and so through the tap and the picture.
	const BeautySelect selection(*rooms);
	tour.open(rooms);
	tour.wait(0.5);
	tour.tap("T_HeroList_Container/Panel_Item");
	tour.picture("BeautySelect");
});

} // namespace
