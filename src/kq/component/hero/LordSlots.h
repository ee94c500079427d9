#pragma once

#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/WashedWearDM.h"

#include <functional>
#include <map>
#include <vector>

namespace engine {
class Node;
}

// What a lord wears, in the five slots around his figure. The screen has panels "T_btnEquip_1" to "T_btnEquip_5" of the
// style "lordSlot". A tap on a slot opens the card of the piece, which compares it with the level of its owner; 0
// stands for the player's level.

// Empty slots name the missing accessory if they have a text "wordsHeadwear".
void showWornAccessories(engine::Node& screen, const std::map<int, WearPtr>& wears, int ownerLevel = 0);
// With a function that closes the screen, the cards have buttons that lead to the smithy.
void showWornEquipment(engine::Node& screen, const std::vector<EquipPtr>& equips, int ownerLevel = 0,
                       const std::function<void()>& leave = nullptr);
