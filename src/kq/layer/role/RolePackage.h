#pragma once

#include "kq/component/frame/Tabs.h"
#include "kq/layer/Layout.h"
#include "kq/layer/role/RolePackageItems.h"
#include "kq/layer/role/RolePackageWears.h"

#include <optional>

// The player's bag, with a page for accessories and one for everything else.
class RolePackage : public Layout {
public:
	enum Page { Wears = 1, Items };

	RolePackage();
	void switchView(Page page) { tabs.select(page); }

private:
	void dtor() override;
	void showItems();

	Tabs tabs;
	std::optional<RolePackageWears> wears;
	// Nothing until the player looks at this page for the first time.
	std::optional<RolePackageItems> items;
};
