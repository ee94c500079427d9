#pragma once

#include "kq/dm/LevelColumns.h"

// A stage of a chapter.
class LevelDM : public LevelColumns {
public:
	using LevelColumns::LevelColumns;

	// The drops to show for the stage. Of each kind of accessory only the best is included, and of the gems only one
	// for each kind of equipment.
	Rows<DropDM> getSortedDrops() const;
};
