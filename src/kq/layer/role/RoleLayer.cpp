#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/Accessory.h"
#include "kq/component/item/EquipSlot.h"
#include "kq/dm/WearDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/layer/Layer.h"
#include "kq/layer/role/RolePackage.h"
#include "kq/model/reddots/RedDots.h"
#include "kq/util/Text.h"
#include "vtk/em/EMEquip.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMWear.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKCreatureDisplayAPI.h"

using engine::Widget;

namespace {

// The player's lord and what he wears, beside the bag or the lord's properties.
class RoleLayer : public Layer {
public:
	RoleLayer();

private:
	enum Contents { Accessories = 1, Equipment };

	void showLord();
	void showSlots();
	void showEquip(Widget& slot, const EquipPtr& equip);

	Tabs pages;
	Tabs contents;
};

void showWear(Widget& slot, const WearPtr& wear)
{
	if (wear) {
		showAccessoryIcon(engine::control(slot, "T_Panel_Item"), *wear, false);
		ScreenBase::onRelease(slot, [wear] { openWindow("WearDetail", wear); });
	}
}

} // namespace

RoleLayer::RoleLayer()
{
	addLayout("RoleUI");
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(EMFunction::role), .guideKey = "RoleUI+T_Btn_Back"});
	showLord();
	const auto bag = engine::make<RolePackage>();
	control("Panel_Package").addChild(bag);
	const auto showProperties = [this] { Unit::showIn(control("Panel_Description"), createScreen("RoleProperty")); };
	pages.init(*this, {{.button = "T_btnPackage", .panel = "Panel_Package"},
	                   {.button = "T_btnDescription", .panel = "Panel_Description", .show = showProperties}});
	// The bag shows what could replace the contents of the slots.
	const auto show = [this, &bag = *bag](RolePackage::Page page) {
		return [this, &bag, page] {
			bag.switchView(page);
			showSlots();
		};
	};
	contents.init(*this, {{.button = "T_Btn_Accessory", .show = show(RolePackage::Wears)},
	                      {.button = "T_Btn_Equipment",
	                       .show = show(RolePackage::Items),
	                       .guideKey = "PackageUI+T_btnEquip",
	                       .em_function = EMFunction::equip}});
	follow({&User::usedWears, &User::usedEquips}, [this] { showSlots(); });
	onRelease("T_btnSkill", {ClickSound::Button, "RoleUI+T_btnSkill"}, [] { openWindow("RoleSkillLayer"); });
	RedDots::mark(control("T_btnSkill"), dots::skills);
}

void RoleLayer::showLord()
{
	follow({&User::name, &User::vip, &User::level}, [this] {
		const User& lord = InteractUser::getInstance().record();
		control("T_textUserName").setText(lord.name.text());
		control("textVip").setText(Utils::textOf(lord.vip));
		control("T_textLevel").setText(Utils::textOf(lord.level));
	});
	constexpr double size = 1.6;
	Widget& panel = control("T_Panel_RoleMod");
	const auto figure = ZKCreatureDisplayAPI::createWithName(Utils::getRoleSkeleton());
	figure->setPosition({panel.contentSize().width / 2, 0});
	figure->setScale(size);
	panel.addChild(figure);
}

void RoleLayer::showSlots()
{
	// The order of the slots is not that of the kinds.
	constexpr int equips[] = {EMEquip::WU_QI_ADD_ATTACK_PHYSICS, EMEquip::SHOU_TAO_ADD_ATTACK_MAGIC,
	                          EMEquip::HU_TUI_ADD_DEFENCE_MAGIC, EMEquip::TOU_KUI_ADD_HP,
	                          EMEquip::HU_JIA_ADD_DEFENCE_PHYSICS};
	const InteractUser& player = InteractUser::getInstance();
	const bool showsWears = contents.selected() == Accessories;
	for (const int number : EMWear::ems()) {
		Widget& slot = control("T_btnEquip_" + std::to_string(number));
		slot.setTouchEnabled(false);
		engine::control(slot, "T_Panel_Item").removeAllChildren();
		engine::control(slot, "wordsHeadwear").setVisible(showsWears && !player.getUsedWear(number));
		if (showsWears) {
			showWear(slot, player.getUsedWear(number));
		} else {
			showEquip(slot, player.getUsedEquip(equips[number - 1]));
		}
	}
}

void RoleLayer::showEquip(Widget& slot, const EquipPtr& equip)
{
	fillEquipSlot(engine::control(slot, "T_Panel_Item"), equip);
	if (equip) {
		const auto leave = whileHere([this] { removeFromParent(); });
		onRelease(slot, [equip, leave] { openWindow("EquipDetail", equip, 0, leave); });
	}
}

static const ScreenEntry<RoleLayer> entry("RoleLayer");
