#pragma once

#include "kq/dm/LevelEquipDM.h"

#include <string>

namespace engine {
class Widget;
}

// Shows a piece of equipment that a lord wears: its icon and level, the best of its gems, and the glow of its stage.
// Without a piece, the slot is empty.
void fillEquipSlot(engine::Widget& slot, const EquipPtr& equip);

// What stands at one of its four holes for gems while there is none in it: that the hole is free, or which quality
// opens it.
std::string describeEmptyHole(const LevelEquipDM& equip, int hole);
