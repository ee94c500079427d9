#pragma once

#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/WashedWearDM.h"

#include <vector>

// The accessories in the bag, the best first. A corner of each tells what it is good for.
class RolePackageWears {
public:
	explicit RolePackageWears(engine::ScrollView& view);
	void refresh();

private:
	void show(engine::Widget& cell, int place) const;

	std::vector<WearPtr> wears;
	ScrollViewAsync grid;
};
