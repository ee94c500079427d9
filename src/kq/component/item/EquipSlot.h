#pragma once

#include "kq/dm/LevelEquipDM.h"

namespace engine {
class Widget;
}

// Shows a piece of equipment that a lord wears: its icon and level, the best of its gems, and the glow of its stage.
// Without a piece, the slot is empty.
void fillEquipSlot(engine::Widget& slot, const EquipPtr& equip);
