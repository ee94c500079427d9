#pragma once

#include "kq/dm/EquipStonesColumns.h"

// A gem, which fits one kind of equipment.
class EquipStonesDM : public EquipStonesColumns {
public:
	using EquipStonesColumns::EquipStonesColumns;

	// If the row has no description, returns the general one for gems of this kind of equipment.
	std::string getDescription() const;
};
