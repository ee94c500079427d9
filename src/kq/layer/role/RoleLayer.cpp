/*
 * Builds the window of the player's lord, with his figure and worn things on one side and the bag
 * or his properties on the other. Two sets of tabs drive it: one swaps the bag for the properties,
 * the other chooses between accessories and equipment. The second set turns the bag to the
 * matching page and redraws the slots together, so both sides show the same kind of thing. Changes
 * in the user record refresh the name, the levels and the slots while the window is open.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/LordSlots.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/layer/Layer.h"
#include "kq/layer/role/RolePackage.h"
#include "kq/model/reddots/RedDots.h"
#include "kq/util/Text.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKCreatureDisplayAPI.h"

using engine::Widget;

namespace {

// The player's lord and what he wears, beside the bag or the lord's properties.
class RoleLayer : public Layer {
public:
	RoleLayer();

private:
	// The values follow the order in which the tabs are given to contents, starting at 1.
	// showSlots compares them with the selected tab, so a change of order has to be made in both
	// places.
	enum Contents { Accessories = 1, Equipment };

	void showLord();
	void showSlots();

	Tabs pages;
	Tabs contents;
};

} // namespace

RoleLayer::RoleLayer()
{
	addLayout("RoleUI");
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(EMFunction::role), .guideKey = "RoleUI+T_Btn_Back"});
	showLord();
	const auto bag = engine::make<RolePackage>();
	control("Panel_Package").addChild(bag);
	// The properties screen is created when its tab is shown, not along with the window.
	const auto showProperties = [this] { Unit::showIn(control("Panel_Description"), createScreen("RoleProperty")); };
	pages.init(*this, {{.button = "T_btnPackage", .panel = "Panel_Package"},
	                   {.button = "T_btnDescription", .panel = "Panel_Description", .show = showProperties}});
	// The bag shows what could replace the contents of the slots.
	const auto show = [this, &bag = *bag](RolePackage::Page page) {
		// Returns the handler for one page. The bag is captured by reference, which relies on its
		// staying a child of the panel as long as the tabs can call this.
		return [this, &bag, page] {
			bag.switchView(page);
			showSlots();
		};
	};
	contents.init(*this, {{.button = "T_Btn_Accessory", .show = show(RolePackage::Wears)},
	                      {.button = "T_Btn_Equipment",
	                       .show = show(RolePackage::Items),
	                       .guideKey = "PackageUI+T_btnEquip",
	                       .em_function = EMFunction::equip,
	                       .sound = ClickSound::Button}});
	// Both kinds of worn things lead to the same redraw, which draws only the kind whose tab is
	// selected.
	follow({&User::usedWears, &User::usedEquips}, [this] { showSlots(); });
	onRelease("T_btnSkill", {ClickSound::Button, "RoleUI+T_btnSkill"}, [] { openWindow("RoleSkillLayer"); });
	RedDots::mark(control("T_btnSkill"), dots::skills);
}

void RoleLayer::showLord()
{
	follow({&User::name, &User::vip, &User::level}, [this] {
		const User& lord = InteractUser::getInstance().record();
		control("T_textUserName").setText(lord.name);
		control("textVip").setText(Utils::textOf(lord.vip));
		control("T_textLevel").setText(Utils::textOf(lord.level));
	});
	constexpr double size = 1.6;
	Widget& panel = control("T_Panel_RoleMod");
	const auto figure = ZKCreatureDisplayAPI::createWithName(Utils::getRoleSkeleton());
	// Half the width of the panel centres the origin of the figure, and 0 puts it on the lower
	// edge: a panel 300 wide gives 150 and 0.
	figure->setPosition({panel.contentSize().width / 2, 0});
	figure->setScale(size);
	panel.addChild(figure);
}

void RoleLayer::showSlots()
{
	const InteractUser& player = InteractUser::getInstance();
	if (contents.selected() == Accessories) {
		showWornAccessories(*this, player.getUsedWears());
	} else {
		// Equipment also gets a callback that removes this whole window from its parent.
		// Accessories are shown without one.
		showWornEquipment(*this, player.getUsedEquips(), 0, whileHere([this] { removeFromParent(); }));
	}
}

static const ScreenEntry<RoleLayer> entry("RoleLayer");
