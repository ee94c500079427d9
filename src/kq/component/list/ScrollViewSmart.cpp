/*
 * Builds a table whose rows hold several cells each and are reused while the player scrolls. The
 * table asks for the number of rows, their height and the content of a row, and a free row that it
 * hands over is filled again instead of a new one being made. These functions hold their own copy
 * of the cells, so the number of entries is fixed once the table exists.
 */
#include "kq/component/list/ScrollViewSmart.h"

#include "engine/Controls.h"

using engine::NodePtr;
using engine::Widget;

namespace {

// Every cell is made with key 1, since a row shows changing entries. What depends on the entry
// must be set by the update.
NodePtr newRow(const ListCells& cells, int columns)
{
	const auto row = engine::make<engine::Panel>();
	for (int column = 0; column < columns; ++column) {
		const auto cell = cells.create(1);
		const engine::Size size = cell->contentSize();
		engine::placeCorner(*cell, {column * size.width, 0});
		row->addChild(cell);
		row->setContentSize({columns * size.width, size.height});
	}
	return row;
}

void showRow(int row, const NodePtr& shown, const ListCells& cells)
{
	// With 2 columns, row 3 starts from 6 and shows the keys 7 and 8. If there are only 7 entries,
	// the second cell is hidden but stays for reuse.
	int key = row * static_cast<int>(shown->children().size());
	for (const NodePtr& cell : shown->children()) {
		cell->setVisible(++key <= cells.count);
		if (cell->isVisible()) {
			cells.update(dynamic_cast<Widget&>(*cell), key);
		}
	}
}

} // namespace

std::shared_ptr<engine::TableView> ScrollViewSmart::create(Widget& container, const ListCells& cells, int columns)
{
	const auto table = engine::make<engine::TableView>();
	table->setContentSize(container.contentSize());
	// The number of rows is rounded up. One row made in advance gives the height for all.
	table->setSource({.count = [=] { return (cells.count + columns - 1) / columns; },
	                  .height = [height = newRow(cells, columns)->contentSize().height](int) { return height; },
	                  .cell =
	                      [=](int row, const NodePtr& free) {
		                      const NodePtr shown = free ? free : newRow(cells, columns);
		                      showRow(row, shown, cells);
		                      return shown;
	                      }});
	container.addChild(table);
	return table;
}
