#pragma once

#include "kq/dm/EquipStonesColumns.h"

// A gem for one kind of equipment.
class EquipStonesDM : public EquipStonesColumns {
public:
	using EquipStonesColumns::EquipStonesColumns;

	// Without a text of its own, that of all gems for this kind of equipment.
	engine::Value getDescription() const;
};
