/*
 * Two stops show the dialogs about single items and about costs that the player can't pay. The
 * second one also draws costs on plain panels, without a dialog. Both use a young account, whose
 * means are small.
 */
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemTips.h"
#include "kq/component/item/ItemUnEnough.h"
#include "kq/vo/ItemVO.h"
#include "tour/Tour.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Item.h"

#include "engine/Controls.h"
#include "engine/Palette.h"

namespace {

const TourStop itemTips([](Tour& tour) {
	tour.play("lv10");
	tour.wait(4);
	// The item is made up from its kind and id, so the player doesn't need to own it.
	const auto show = [&tour](const char* name, const packed::Item& item) {
		showItemTips(ItemVO(item));
		tour.wait(0.3);
		tour.picture(std::string("ItemTips of ") + name);
	};
	using Kind = EMProperties;
	show("a material", {.em_properties = Kind::PROP, .id = EMProp::EQUIP_BREAK_QIANGHUASHI});
	show("equipment", {.em_properties = Kind::EQUIP, .id = 7});
	show("coins", {.em_properties = Kind::COIN, .count = 20000});
	show("an accessory", {.em_properties = Kind::WEAR, .id = 9});
	show("a gem", {.em_properties = Kind::EQUIP_GEM, .id = 8});
	show("a hero", {.em_properties = Kind::HERO, .id = 104});
	show("a costume", {.em_properties = Kind::HERO_FASHION, .id = 103});
	show("a treasure", {.em_properties = Kind::CIMELIA, .id = 3});
	show("a beauty", {.em_properties = Kind::BEAUTY, .id = 2});
	show("fragments", {.em_properties = Kind::HERO_FRAGMENT, .id = 102, .count = 5});
});

const TourStop shortages([](Tour& tour) {
	tour.play("lv10");
	tour.wait(4);
	const auto show = [&tour](const char* name, const Costs& costs) {
		// The action to take after paying is empty, because only the dialog about what is missing
		// matters here.
		costs.cover([] {});
		tour.wait(0.3);
		tour.picture(std::string("ItemUnEnough for ") + name);
	};
	// The amounts here and below are meant to be beyond a lord of level 10, so that each call
	// finds a shortage.
	show("a material", Costs().prop(EMProp::EQUIP_BREAK_QIANGHUASHI, 25));
	show("coins", Costs().coin(1000000));
	show("hero soul", Costs().add({.em_properties = EMProperties::HERO_SOUL, .count = 100000}));
	show("the lord's level", Costs().lordLevel(30));
	// Closes the last dialog, which would otherwise still be there in the picture of the costs.
	ItemUnEnough::Close();

	const auto screen = engine::make<engine::Layer>();
	// Makes a panel for the given area and lets the costs draw themselves on it. The panels gather
	// on screen, which is opened only when all are there.
	const auto showCosts = [&screen](const Costs& costs, const engine::Rect& area) {
		const auto panel = engine::make<engine::Panel>();
		panel->setContentSize({area.width, area.height});
		panel->setPosition({area.x, area.y});
		panel->setBackground(engine::palette::board);
		screen->addChild(panel);
		costs.showOn(*panel);
	};
	// A wide strip above two blocks. The blocks end where the strip does: 180 + 200 = 380, then a
	// gap of 20, and 400 + 380 = 780, which equals 180 + 600.
	showCosts(Costs().coin(9000).lordLevel(30).prop(EMProp::EQUIP_BREAK_QIANGHUASHI, 6), {180, 360, 600, 90});
	showCosts(Costs().prop(EMProp::HERO_BREAK_JIN_ZHAN_MAGIC, 20).money(50), {180, 190, 200, 150});
	showCosts(Costs().add({.em_properties = EMProperties::HERO_SOUL, .count = 800}), {400, 190, 380, 150});
	tour.open(screen);
	tour.wait(0.3);
	tour.picture("Costs");
});

} // namespace
