/*
 * Holds the two pages of the bag and redraws them when the user record changes. The page of
 * accessories is built at once, the other on its first visit, and a shared flag tells that the bag
 * is open.
 */
#include "kq/layer/role/RolePackage.h"

#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/hub/SharedValues.h"

using engine::ScrollView;

RolePackage::RolePackage()
{
	setContentSize(addLayout("PackageUI").contentSize());
	SharedValues::getInstance().package_opened = true;
	// This must come before the follow below, whose handler reads the optional without a test.
	wears.emplace(control<ScrollView>("EquipContainer"));
	follow({&User::wears, &User::usedWears, &User::level}, [this] { wears->refresh(); });
	onRelease("T_Btn_AutoSell", [] { openWindow("SellWearrLayer"); });
	tabs.init(*this, {{.button = "T_btnEquip", .panel = "Panel_Wears", .guideKey = "PackageUI+T_btnEquip"},
	                  {.button = "T_btnItems",
	                   .panel = "Panel_Items",
	                   .show = [this] { showItems(); },
	                   .guideKey = "PackageUI+T_btnProp"}});
}

void RolePackage::dtor()
{
	SharedValues::getInstance().package_opened = false;
}

void RolePackage::showItems()
{
	// Later visits skip this, so the page keeps its cells and is followed only once.
	if (!items) {
		items.emplace(control<ScrollView>("AllContainer"));
		follow({&User::items, &User::usedEquips, &User::level}, [this] { items->refresh(); });
	}
}
