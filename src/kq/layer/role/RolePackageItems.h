#pragma once

#include "kq/component/list/ScrollViewAsync.h"
#include "vtk/packed/Slot.h"

#include <vector>

// Everything in the bag except for accessories. Items stay where they are while others come and go.
class RolePackageItems {
public:
	explicit RolePackageItems(engine::ScrollView& view);
	void refresh();

private:
	using Slot = packed::Entry<packed::Slot>;

	// What the cells show. The number of an empty cell is 0.
	std::vector<Slot> cells;
	ScrollViewAsync grid;
};
