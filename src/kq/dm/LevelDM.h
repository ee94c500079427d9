#pragma once

#include "kq/dm/LevelColumns.h"

// A stage.
class LevelDM : public LevelColumns {
public:
	using LevelColumns::LevelColumns;

	// The drops as the stage's window shows them: of each kind of accessory only the best, then one gem for each
	// kind of equipment.
	Rows<DropDM> getSortedDrops() const;
};
