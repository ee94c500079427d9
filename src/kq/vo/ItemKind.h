#pragma once

#include <string>
#include <string_view>

class ItemVO;

// A cell of a layout that shows an item: the control for the item's picture, and the frame that fits the cell.
struct ItemCell {
	const char* layout;
	const char* panel;
	const char* icon;
	std::string (*frame)(int quality);
};

// How the items of a kind are described, counted, drawn and framed. Every difference between the kinds is in the table
// of these rows; screens read them through ItemVO.
struct ItemKind {
	// Returns a row for unknown items, whose kind is 0, if there is no such kind.
	static const ItemKind& of(int em_properties);

	int em_properties;
	// The picture below texture/icon/, where "*" stands for the item's id. Empty if it follows from the item's design
	// row.
	std::string_view icon;
	// Adds what the texts and the design data say about the item.
	void (*describe)(ItemVO& item);
	// The number of such items that the player has. Null for items that are always single, such as heroes.
	int (*owned)(int id);
	const ItemCell& cell;
	// For screens that show levels.
	const ItemCell& levelCell = cell;
};
