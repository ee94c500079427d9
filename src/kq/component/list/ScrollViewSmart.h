#pragma once

#include "kq/component/list/ScrollViewAsync.h"

// A grid for very long lists. It has cells only for its visible rows and updates them for other entries while the
// player scrolls.
class ScrollViewSmart {
public:
	// Fills the container with the grid. `reload` of the returned control updates the cells.
	static std::shared_ptr<engine::TableView> create(engine::Widget& container, const ListCells& cells,
	                                                 int columns = 2);
};
